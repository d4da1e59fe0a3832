/*
 * Turns pointer events on a transparent layer over the board into calls on the tool whose mode the
 * WhiteboardStatusManager reports at that moment. Tools answer through show() for the own board
 * and through request(), which dispatches an event, for the others. A tool that sends repeatedly
 * starts the timer, and onTick() calls its send() when the pointer has moved. showIcon() places
 * the tool's icon and decides about the system's arrow. initialize() has to fill the tools before
 * a pointer event or setTextInputView() comes, since both look them up.
 */
#include "whiteboard/input/PresentationWhiteboardViewPort.h"

#include <cmath>

#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardStatusManagerEvent.h"
#include "whiteboard/input/DragInput.h"
#include "whiteboard/input/ITextToolInput.h"
#include "whiteboard/input/PenInput.h"
#include "whiteboard/input/PointerInput.h"
#include "whiteboard/input/PresentationWhiteboardViewPortEvent.h"
#include "whiteboard/input/ShapeInput.h"
#include "whiteboard/input/WritingInput.h"

namespace aulivo {
namespace {

using Status = WhiteboardStatusManager;

/// Where an icon lies when it points to (0, 0).
QPointF cornerOf(int tool, const Node& icon)
{
    // An icon 32 high with the pointer at (100, 200) is put at (100, 168) for the pen, so that its
    // lower left corner is the tip. A shape icon is centred on the pointer.
    switch (tool) {
    case Status::TOOL_MODE_PEN:
    case Status::TOOL_MODE_FELT: return {0, -icon.height()};
    case Status::TOOL_MODE_SHAPE: return {-icon.width() / 2, -icon.height() / 2};
    default: return {};
    }
}

}  // namespace

PresentationWhiteboardViewPort::PresentationWhiteboardViewPort() : _statusManager(Status::getInstance()) {}

void PresentationWhiteboardViewPort::initialize()
{
    PagedBoard::initialize();
    // With alpha 0 the rectangle can't be seen, but it gives the layer the extent of the whole
    // work area.
    graphics().beginFill(0xFFFFFF, 0);
    graphics().drawRect(0, 0, DEFAULT_WORKAREA_WIDTH, DEFAULT_WORKAREA_HEIGHT);

    _tools[Status::TOOL_MODE_NONE] = make<InputTool>(*this);
    // Pen and felt share one PenInput, so state kept in it is common to both modes.
    _tools[Status::TOOL_MODE_PEN] = _tools[Status::TOOL_MODE_FELT] = make<PenInput>(*this);
    _tools[Status::TOOL_MODE_TEXT] = make<WritingInput>(*this);
    _tools[Status::TOOL_MODE_SHAPE] = make<ShapeInput>(*this);
    _tools[Status::TOOL_MODE_FINGER] = make<PointerInput>(*this);
    _tools[Status::TOOL_MODE_DRAG] = make<DragInput>(*this);

    using Self = PresentationWhiteboardViewPort;
    addEventListener(PointerEvent::press, {this, &Self::onPress});
    addEventListener(PointerEvent::move, {this, &Self::onMove});
    addEventListener(PointerEvent::release, {this, &Self::onRelease});
    addEventListener(PointerEvent::click, {this, &Self::onClick});
    addEventListener(PointerEvent::rollOver, {this, &Self::onRollOver});
    addEventListener(PointerEvent::rollOut, {this, &Self::onRollOut});
    _sendTimer->addEventListener(Timer::timer, {this, &Self::onTick});
    _statusManager->addEventListener(WhiteboardStatusManagerEvent::WILL_CHANGE_SELECTED_TOOL,
                                     {this, &Self::onWillChangeTool});
}

void PresentationWhiteboardViewPort::destroy()
{
    // Listeners go first: with the tools cleared, a late pointer event would make tool() throw.
    stopListening();
    _sendTimer->stop();
    _tools.clear();
    showIcon(false);
}

// The pointer

InputTool& PresentationWhiteboardViewPort::tool() const
{
    // at() throws for a mode that has no entry in the map.
    return *_tools.at(_statusManager->toolMode());
}

void PresentationWhiteboardViewPort::onPress()
{
    tool().press();
}

void PresentationWhiteboardViewPort::onMove(PointerEvent& event)
{
    showIcon(true);
    tool().move(event.isButtonHeld());
}

void PresentationWhiteboardViewPort::onRelease()
{
    tool().release();
}

void PresentationWhiteboardViewPort::onClick(PointerEvent& event)
{
    // The tool acts before the icon is updated, because a click can open or close a text field and
    // so change wantsIcon().
    tool().click(dynamic_cast<const Node*>(event.target().get()));
    showIcon(true);
}

void PresentationWhiteboardViewPort::onRollOver(PointerEvent& event)
{
    showIcon(true);
    tool().enter(event.isButtonHeld());
}

void PresentationWhiteboardViewPort::onRollOut()
{
    showIcon(false);
    tool().leave();
}

void PresentationWhiteboardViewPort::onWillChangeTool(WhiteboardStatusManagerEvent& event)
{
    showIcon(false);
    tool().putAway(event.value() == Status::TOOL_MODE_NONE);
}

// Icons

void PresentationWhiteboardViewPort::setMouseIcon(int tool, const std::shared_ptr<Node>& icon)
{
    icon->setVisible(false);
    // The icon lies at the pointer and would otherwise become the target of the clicks meant for
    // what is below.
    icon->setPointerEnabled(false);
    icon->setPointerChildrenEnabled(false);
    keepSize(*icon);
    addChild(icon);
    _icons[tool] = icon;
}

void PresentationWhiteboardViewPort::showIcon(bool isOver)
{
    const int chosen = isOver ? _statusManager->toolMode() : Status::TOOL_MODE_NONE;
    // The finger mode hides the arrow even without an icon. In other modes the arrow goes only
    // when an icon is shown, so it comes back over an open text field, where wantsIcon() is false.
    bool showsArrow = chosen != Status::TOOL_MODE_FINGER;
    for (const auto& [mode, icon] : _icons) {
        const bool isShown = mode == chosen && tool().wantsIcon();
        icon->setVisible(isShown);
        if (!isShown)
            continue;
        const QPointF place = pointerPosition() + cornerOf(mode, *icon);
        icon->setPosition(place.x(), place.y());
        showsArrow = false;
    }
    if (stage())
        stage()->showPointer(showsArrow);
}

void PresentationWhiteboardViewPort::fitted()
{
    for (const auto& [mode, icon] : _icons)
        keepSize(*icon);
}

void PresentationWhiteboardViewPort::setTextInputView(const std::shared_ptr<ITextToolInput>& view)
{
    page()->addChild(view);
    // The cast holds because initialize() puts nothing but a WritingInput under this mode.
    std::static_pointer_cast<WritingInput>(_tools.at(Status::TOOL_MODE_TEXT))->setView(view);
}

// What the tools tell

QPointF PresentationWhiteboardViewPort::rounded(QPointF point)
{
    // Rounds down to thousandths, also below zero: 12.3456 becomes 12.345, and -0.0004 becomes
    // -0.001.
    return {std::floor(point.x() * 1000) / 1000, std::floor(point.y() * 1000) / 1000};
}

Value PresentationWhiteboardViewPort::sent(QPointF point)
{
    point = rounded(point);
    return Value::list({point.x(), point.y()});
}

void PresentationWhiteboardViewPort::show(const std::shared_ptr<WhiteboardEventData>& record) const
{
    _statusManager->dispathLocalToolEvent(record);
}

void PresentationWhiteboardViewPort::request(const QString& methodName, const Value& arg)
{
    dispatchEvent(make<PresentationWhiteboardViewPortEvent>(methodName, arg));
}

void PresentationWhiteboardViewPort::requestWithId(const QString& methodName, const Value& data)
{
    request(methodName, Value::record({{u"uid"_s, _statusManager->id}, {u"data"_s, data}}));
}

void PresentationWhiteboardViewPort::startSending(double leastMs, bool isNews)
{
    // An empty _sentFrom differs from every place, so the first tick sends even if the pointer
    // rests. A leastMs of 50 is raised to 200 by default, one of 500 stays.
    _sentFrom = isNews ? std::nullopt : std::optional(pointerPlace());
    _sendTimer->reset();
    _sendTimer->setDelay(std::max(leastMs, CUSTOM_TOOL_SEND_DURATION));
    _sendTimer->start();
}

void PresentationWhiteboardViewPort::onTick()
{
    // Both positions count: if the page moves beneath a resting pointer, its place on the page
    // changes and the tool sends.
    const Place place = pointerPlace();
    if (std::exchange(_sentFrom, place) != place)
        tool().send();
}

}  // namespace aulivo
