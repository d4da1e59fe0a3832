/*
 * Turns records into layers on the viewport, in two ways. Live records go through the tool kept
 * for their author: the start of a line or a shape replaces that tool, and later points are added
 * to it if it is still of the right kind. The stored content of a page is instead handed over as
 * functions that build the layers later, with long lines cut into parts. Pointers are likewise
 * kept by author, and loading events of the background image are passed on to this object's
 * listeners.
 */
#include "whiteboard/drawing/RemoteWhitebordToolManager.h"

#include <cmath>

#include "data/whiteboard/LineDrawData.h"
#include "data/whiteboard/LineDrawsData.h"
#include "runtime/value/Numbers.h"
#include "whiteboard/drawing/BlinkerLayer.h"
#include "whiteboard/drawing/DrawTool.h"
#include "whiteboard/drawing/DrawnMarks.h"
#include "whiteboard/drawing/ShapeTool.h"
#include "whiteboard/drawing/TextLayer.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/pages/ImageLayer.h"
#include "whiteboard/pages/ImageLoadResultEvent.h"

namespace aulivo {
namespace {

// Records may come from anybody who can write to the whiteboard: the numbers of each are checked here, and only here.

double within(double number)
{
    constexpr double furthest = 100'000;
    // NaN is caught first because clamping would let it through: all comparisons with it are
    // false. Infinite numbers end at the limit.
    return std::isnan(number) ? 0 : std::clamp(number, -furthest, furthest);
}

/// None when it is no place at all.
std::optional<QPointF> checked(QPointF point)
{
    if (!std::isfinite(point.x()) || !std::isfinite(point.y()))
        return std::nullopt;
    return QPointF(within(point.x()), within(point.y()));
}

// checked() refuses this point, so draw() skips a value that can't be read as one.
constexpr QPointF nowhere(std::numeric_limits<double>::quiet_NaN(), 0);

QRgb colorOf(double number)
{
    // Keeps the lower 24 bits: 0xFF123456 becomes 0x123456.
    return numbers::toUInt32(number) & 0xFFFFFF;
}

std::shared_ptr<DrawTool> penOf(const LineInitData& start)
{
    // The limit on the line weight also keeps the cast within the range of int, outside of which
    // its result would be undefined.
    return make<DrawTool>(static_cast<int>(within(start.lineweight())), colorOf(start.color()), within(start.alpha()));
}

std::shared_ptr<TextLayer> layerOf(const TextDrawData& record)
{
    auto text = make<TextLayer>(record.text, colorOf(record.color), record.size);
    // A text with an unusable place is still shown, at the origin.
    const QPointF place = checked(record.point).value_or(QPointF());
    text->setPosition(place.x(), place.y());
    return text;
}

void size(AbstractWhitebordTool& tool, const ShapeDrawData& record)
{
    // Size and place are checked separately, so one that is unusable doesn't keep the other from
    // being set.
    if (const auto size = checked({record.width, record.height}))
        tool.setCurrentPoint(*size);
    if (const auto place = checked(record.point))
        tool.setInitialPoint(*place);
}

std::shared_ptr<ShapeTool> shapeOf(const ShapeDrawData& record)
{
    return make<ShapeTool>(record.type, colorOf(record.color));
}

void draw(DrawTool& pen, const Value& point)
{
    if (const auto place = checked(wire::point(point).value_or(nowhere)))
        pen.setCurrentPoint(*place);
}

/// Of the part that begins there: where the line shines through as many as when somebody draws it, else about so many.
/// `line` is one as a PageData has it: its style and its points.
int stepsOfPart(const Value& line, int from)
{
    constexpr int ofCoveringLine = 30;
    constexpr int shortLine = 500;
    const LineInitData start(0, line[0], {});
    if (start.alpha() >= 1)
        return ofCoveringLine;
    // Enough for the whole line, so a short one stays in one part and no pen has to try it out.
    if (line.size() <= shortLine)
        return shortLine;
    const auto pen = penOf(start);
    // Draws on a trial pen until that asks for a new part. If it does so after points 1 to 41,
    // `next` is 42 and the part has 40 steps.
    int next = from;
    for (; next < line.size() && !pen->needsNewPart(); ++next)
        draw(*pen, line[next]);
    // At least 1, or partsOf() would never get past this point.
    return std::max(next - from - 1, 1);
}

std::vector<DrawnMarks::Make> partsOf(const Value& line)
{
    std::vector<DrawnMarks::Make> parts;
    // The first round runs even for a line without points, so there is at least one part. A
    // covering line with 61 points has 62 items: parts begin at 1 and 31, and at 61 the loop ends.
    for (int from = 1; from == 1 || from + 1 < line.size();) {
        const int steps = stepsOfPart(line, from);
        // Captures by value, as this runs only when the layer is needed, long after the loop.
        parts.emplace_back([line, from, steps] {
            const auto pen = penOf(LineInitData(0, line[0], {}));
            // One point more than steps: the part from 1 with 30 steps draws points 1 to 31, and
            // the next begins at 31 again, so that no gap opens between them.
            const int count = std::clamp(line.size() - from, 0, steps + 1);
            for (const Value& point : line.items().subspan(from, count))
                draw(*pen, point);
            return pen->getLayer();
        });
        from += steps;
    }
    return parts;
}

std::shared_ptr<Node> makeIcon()
{
    auto icon = make<Node>();
    icon->graphics().beginFill(0x000000);
    icon->graphics().drawCircle(0, 0, 5);
    return icon;
}

}  // namespace

RemoteWhitebordToolManager::RemoteWhitebordToolManager(std::shared_ptr<WhiteboardViewport> viewport)
    : pointerIconCreateFunction(makeIcon), _viewport(std::move(viewport))
{
}

RemoteWhitebordToolManager::~RemoteWhitebordToolManager() = default;

// Lines, texts and shapes

void RemoteWhitebordToolManager::restoreDraw(const WhiteboardEventData& record)
{
    if (const auto* start = dynamic_cast<const LineInitData*>(&record)) {
        // The pen has to be registered first, because continueLine() looks it up by author. The
        // start record also brings the first point.
        take(record, penOf(*start));
        continueLine(record, {start->point});
    } else if (const auto* step = dynamic_cast<const LineDrawData*>(&record)) {
        continueLine(record, {step->point});
    } else if (const auto* steps = dynamic_cast<const LineDrawsData*>(&record)) {
        continueLine(record, steps->points);
    }
}

void RemoteWhitebordToolManager::continueLine(const WhiteboardEventData& record, const std::vector<QPointF>& points)
{
    // Null when the author has no tool yet or when it is a shape; the points are then dropped.
    const auto pen = std::dynamic_pointer_cast<DrawTool>(toolOf(record));
    if (!pen)
        return;  // its author has drawn something else since
    for (const QPointF& point : points) {
        const auto place = checked(point);
        if (!place)
            continue;
        if (pen->needsNewPart()) {
            // Fetched before beginPart(), since addPart() needs both the old layer and the new one
            // to join them.
            const auto before = pen->getLayer();
            pen->beginPart();
            _viewport->marks()->addPart(before, pen->getLayer());
        }
        pen->setCurrentPoint(*place);
    }
}

void RemoteWhitebordToolManager::restore(const WhiteboardEventData& record)
{
    if (const auto* text = dynamic_cast<const TextDrawData*>(&record))
        restoreText(*text);
    else if (const auto* shape = dynamic_cast<const ShapeDrawData*>(&record))
        restoreQuickShape(*shape);
    else
        restoreDraw(record);
}

void RemoteWhitebordToolManager::createCurrentLineView(const Value& drawData)
{
    constexpr double ofAStep = 1.5;
    constexpr double ofAnother = 100;
    const auto& marks = _viewport->marks();
    for (const Value& thing : drawData.items()) {
        // A line is a list that begins with another list, its style. Any other list is a shape
        // with its data at index 1, and what is no list is a text. Things that can't be read as
        // either are left out.
        if (thing[0].isList()) {
            auto parts = partsOf(thing);
            // Has to be worked out before the parts are moved away. For 62 items in 2 parts it is
            // 31, which gives an effort of 46.5 for each.
            const double steps = static_cast<double>(thing.size()) / static_cast<double>(parts.size());
            marks->addLater(std::move(parts), ofAStep * steps);
        } else if (const auto shape = thing.isList() ? ShapeDrawData::create(thing[1]) : nullptr) {
            marks->addLater({[shape] {
                                const auto tool = shapeOf(*shape);
                                size(*tool, *shape);
                                return tool->getLayer();
                            }},
                            ofAnother);
        } else if (const auto text = thing.isList() ? nullptr : TextDrawData::create(thing)) {
            marks->addLater({[text] { return layerOf(*text); }}, ofAnother);
        }
    }
}

void RemoteWhitebordToolManager::restoreText(const TextDrawData& record)
{
    // Leaves the author's tool as it is, so a line begun before the text can still be continued.
    _viewport->addDrawLayer(layerOf(record));
}

void RemoteWhitebordToolManager::restoreQuickShape(const ShapeDrawData& record)
{
    const auto tool = shapeOf(record);
    // From here on the shape is the author's tool, and further points for an earlier line of
    // theirs are ignored.
    take(record, tool);
    size(*tool, record);
}

void RemoteWhitebordToolManager::restoreShape(const ShapeDrawData& record)
{
    // Only the first record makes a shape. Later ones resize it, and do nothing if the author's
    // tool has become another kind.
    if (record.initType)
        take(record, shapeOf(record));
    else if (const auto tool = std::dynamic_pointer_cast<ShapeTool>(toolOf(record)))
        size(*tool, record);
}

void RemoteWhitebordToolManager::take(const WhiteboardEventData& record,
                                      const std::shared_ptr<AbstractWhitebordTool>& tool)
{
    // The former tool is only dropped from the table; its layer stays on the viewport.
    _tools[authorOf(record)] = tool;
    _viewport->addDrawLayer(tool->getLayer());
}

std::shared_ptr<AbstractWhitebordTool> RemoteWhitebordToolManager::toolOf(const WhiteboardEventData& record) const
{
    // Gives null for an unknown author and, unlike the index operator, adds no entry.
    return _tools.value(authorOf(record));
}

/// A key that also holds for those without a number.
QString RemoteWhitebordToolManager::authorOf(const WhiteboardEventData& record)
{
    return numbers::toText(record.id);
}

// Pointers

void RemoteWhitebordToolManager::changePointerShowStatus(const PointerInitData& record)
{
    pointerOf(record)->setVisible(record.mode);
}

void RemoteWhitebordToolManager::movePointer(const PointerDrawData& record)
{
    // Tested before pointerOf(), so that a record with an unusable place doesn't create a pointer.
    if (const auto place = checked(record.point))
        pointerOf(record)->setPosition(place->x(), place->y());
}

std::shared_ptr<Node> RemoteWhitebordToolManager::pointerOf(const WhiteboardEventData& record)
{
    // The reference is to the table's own entry, new and empty for an unknown author, so the
    // assignment below also stores the pointer.
    auto& pointer = _pointers[authorOf(record)];
    if (!pointer) {
        pointer = make<Node>();
        pointer->addChild(pointerIconCreateFunction());
        _viewport->setPoiner(pointer);
    }
    return pointer;
}

void RemoteWhitebordToolManager::clearAllPointers()
{
    // Both have to be emptied: a pointer left in the table would be found again by pointerOf() and
    // never put back on the viewport.
    _pointers.clear();
    _viewport->clearAllPointers();
}

// The background

void RemoteWhitebordToolManager::changeBackGround(const QString& url)
{
    using Loading = ImageLoadResultEvent;
    // Otherwise a late event of the former image would be passed on as news of the new one.
    if (_image)
        _image->removeEventListenersOf(this);
    _image = ImageLayer::getLayer(url, WhiteboardStatusManager::getInstance()->isAs3(url));
    _viewport->changeBackground(_image);
    // Having no image counts as success too, so whoever waits for the result isn't left waiting.
    if (!_image || _image->isThere()) {
        dispatchEvent(make<Loading>(Loading::DID_SUCCESS_LOAD));
        return;
    }
    _image->addEventListener({Loading::WILL_LOAD, Loading::DID_SUCCESS_LOAD, Loading::DID_ERROR_LOAD},
                             {this, [this](const Loading& event) { dispatchEvent(event.clone()); }});
    // An image that is loaded but not yet there gets no event here; what follows comes through the
    // listener above.
    if (!_image->isLoaded())
        dispatchEvent(make<Loading>(Loading::WILL_LOAD));
}

void RemoteWhitebordToolManager::renewBackGround()
{
    // Concerns the image layers as a whole, not just the one held here.
    ImageLayer::renew();
}

// A highlight

void RemoteWhitebordToolManager::startBlink(double x, double y, double width, double height)
{
    const auto blinker = make<BlinkerLayer>();
    blinker->setPosition(x, y);
    blinker->setSize(width, height);
    _viewport->startBlink(blinker);
}

void RemoteWhitebordToolManager::stopBlink()
{
    _viewport->stopBlink();
}

}  // namespace aulivo
