/*
 * Keeps the shared state of the whiteboard and announces its changes as events. Setters for mode,
 * pages and tools compare with the present value, store the new one and then dispatch, so a
 * listener that asks back already sees it; only a change of tool is also announced beforehand. The
 * picture paths are worked out by swapping endings in the text, without a look at whether such a
 * file exists. The last two methods merely pass on what other parts report.
 */
#include "whiteboard/drawing/WhiteboardStatusManager.h"

#include "whiteboard/drawing/WhiteboardLocalToolEvent.h"
#include "whiteboard/drawing/WhiteboardRemoteScaleChangeEvent.h"
#include "whiteboard/drawing/WhiteboardStatusManagerEvent.h"
#include "whiteboard/drawing/WhiteboardViewport.h"

namespace aulivo {
namespace {

const QString slide = u".swf"_s;
const QString stillSlide = u"_mobile.jpg"_s;
const QString picture = u".jpg"_s;
const QString smallPicture = u"_s.jpg"_s;

/// The path up to the first ending with another one in its place; as it is without such an ending.
QString withEnding(const QString& path, const QString& ending, const QString& other)
{
    // What follows the ending is dropped as well: `a/b.swf?x` becomes `a/b_mobile.jpg`.
    const qsizetype at = path.indexOf(ending);
    return at < 0 ? path : path.first(at) + other;
}

}  // namespace

void WhiteboardStatusManager::initMainViewPort()
{
    // Whoever still holds the former viewport keeps that one; no event tells of the exchange.
    _mainViewPort = make<WhiteboardViewport>();
}

void WhiteboardStatusManager::tell(const QString& type, int value)
{
    dispatchEvent(make<WhiteboardStatusManagerEvent>(type, value));
}

void WhiteboardStatusManager::setSyncMode(SyncMode mode)
{
    if (std::exchange(_syncMode, mode) != mode)
        tell(WhiteboardStatusManagerEvent::DID_CHANGE_SYNC_MODE, mode);
}

void WhiteboardStatusManager::setCurrentPageIndex(int index)
{
    if (std::exchange(_currentPageIndex, index) != index)
        tell(WhiteboardStatusManagerEvent::DID_CHANGE_PAGE_INDEX, index);
}

void WhiteboardStatusManager::setTotalPageLength(int length)
{
    if (std::exchange(_totalPageLength, length) != length)
        tell(WhiteboardStatusManagerEvent::DID_CHANGE_TOTAL_PAGE_LENGTH, length);
}

// Pictures

QString WhiteboardStatusManager::addressOf(const QString& path) const
{
    // An empty path stays empty instead of turning into the bare server address. No slash is put
    // in between, so `storeServer` or the path has to bring it.
    const bool isWhole = path.isEmpty() || path.startsWith(u"http://"_s) || path.startsWith(u"https://"_s);
    return isWhole ? path : storeServer + path;
}

QString WhiteboardStatusManager::getIimagePath(const QString& path, bool forceJpgPath) const
{
    const QString address = addressOf(path);
    return forceJpgPath ? withEnding(address, slide, stillSlide) : address;
}

QString WhiteboardStatusManager::getThumbnailPath(const QString& path) const
{
    const QString address = addressOf(path);
    // `a/b.swf` gives `a/b_s.jpg`, or `a/b_mobile.jpg` when small pictures are off.
    if (address.contains(slide))
        return withEnding(address, slide, enabledSmallImage ? smallPicture : stillSlide);
    if (!enabledSmallImage)
        return address;
    // The still ending must be looked for first, as it also ends in `.jpg`: `a/b_mobile.jpg` would
    // otherwise become `a/b_mobile_s.jpg` rather than `a/b_s.jpg`.
    return withEnding(address, address.contains(stillSlide) ? stillSlide : picture, smallPicture);
}

QString WhiteboardStatusManager::getIimagePathFromThumbanilPath(const QString& path, bool existSwfPath)
{
    // `a/b_s.jpg` doesn't show whether it came from a slide or a picture, so the caller has to
    // say: `a/b_mobile.jpg` for a slide, else `a/b.jpg`.
    return withEnding(path, smallPicture, existSwfPath ? stillSlide : picture);
}

QString WhiteboardStatusManager::getOriginalIimagePathFromThumbanilPath(const QString& path, bool existSwfPath)
{
    return withEnding(path, smallPicture, existSwfPath ? slide : picture);
}

void WhiteboardStatusManager::requestInitData(const Value& files)
{
    // Adds to the list without emptying it; `isAs3` goes by the first entry with the address.
    for (const Value& file : files.items())
        pushPreuploadImageData(ImageData(file));
}

bool WhiteboardStatusManager::isAs3(const QString& url) const
{
    const auto found = std::ranges::find(_preuploadImages, url, &ImageData::imageURL);
    return found != _preuploadImages.end() && found->isAs3;
}

// Tools

void WhiteboardStatusManager::setToolMode(int mode)
{
    if (mode == _toolMode)
        return;
    // Sent while `toolMode` still answers with the old tool. A mode out of range, say 9, is passed
    // on here but stored and announced afterwards as `TOOL_MODE_NONE`.
    tell(WhiteboardStatusManagerEvent::WILL_CHANGE_SELECTED_TOOL, mode);
    _toolMode = mode >= TOOL_MODE_NONE && mode <= TOOL_MODE_DRAG ? mode : TOOL_MODE_NONE;
    tell(WhiteboardStatusManagerEvent::DID_CHANGE_SELECTED_TOOL, _toolMode);
}

void WhiteboardStatusManager::changeColor(QRgb& color, QRgb wanted)
{
    // `color` is the field of one tool, and the event doesn't say which. A colour with a high
    // alpha, such as 0xFF000000, becomes a negative int; casting it back to `QRgb` restores it.
    if (std::exchange(color, wanted) != wanted)
        tell(WhiteboardStatusManagerEvent::DID_CHANGE_TOOL_COLOR, static_cast<int>(wanted));
}

void WhiteboardStatusManager::changeSize(int& size, int wanted)
{
    if (wanted == size)
        return;
    // `textToolScaleSize` relies on this range for its index. The event carries the limited size:
    // 6 for a wish of 9.
    size = std::clamp(wanted, 1, 6);
    tell(WhiteboardStatusManagerEvent::DID_CHANGE_TOOL_SIZE, size);
}

void WhiteboardStatusManager::setShapeMode(int type)
{
    if (type == _shapeMode)
        return;
    // The range check depends on the order of the values in `ShapeDrawData::Type`.
    const bool isKnown = type >= ShapeDrawData::FILL_CIRCLE && type <= ShapeDrawData::LINE_TRIANGLE;
    _shapeMode = isKnown ? type : ShapeDrawData::FILL_CIRCLE;
    tell(WhiteboardStatusManagerEvent::DID_CHANGE_TOOL_TYPE, _shapeMode);
}

int WhiteboardStatusManager::textToolScaleSize() const
{
    constexpr int codes[] = {1, 3, 4, 5, 7, 9};
    // The default size 2 gives code 3. A longer range of sizes needs more codes here.
    return codes[_textToolSize - 1];
}

void WhiteboardStatusManager::changeSelectToolColor(QRgb color)
{
    // Pen and felt pen share one colour and one weight, so a change for one holds for the other.
    // In the remaining modes nothing happens.
    if (_toolMode == TOOL_MODE_PEN || _toolMode == TOOL_MODE_FELT)
        setPenToolColor(color);
    else if (_toolMode == TOOL_MODE_TEXT)
        setTextToolColor(color);
    else if (_toolMode == TOOL_MODE_SHAPE)
        setShapeToolColor(color);
}

void WhiteboardStatusManager::changeSelectToolSize(int size)
{
    if (_toolMode == TOOL_MODE_PEN || _toolMode == TOOL_MODE_FELT)
        setPenToolWeight(size);
    else if (_toolMode == TOOL_MODE_TEXT)
        setTextToolSize(size);
}

void WhiteboardStatusManager::changeSelectToolType(int type)
{
    if (_toolMode == TOOL_MODE_SHAPE)
        setShapeMode(type);
}

// News from one part to the others

void WhiteboardStatusManager::dispathLocalToolEvent(const std::shared_ptr<WhiteboardEventData>& record)
{
    dispatchEvent(make<WhiteboardLocalToolEvent>(record));
}

void WhiteboardStatusManager::dispathRemoteScaleEvent(double scale, double zeroBaseScale)
{
    dispatchEvent(make<WhiteboardRemoteScaleChangeEvent>(scale, zeroBaseScale));
}

}  // namespace aulivo
