/*
 * Turns input into events on display nodes, and changes of nodes into areas to paint. Presses,
 * moves, releases, wheel turns and keys set _given while they are handled, so that windowOpened
 * and windowCloses can tell whether the user is behind them. Pointer input goes through _pointer
 * and _haste before nodeAt finds who hears it; keys go to the focused node, else to the stage.
 * Changes climb through markDirty into _dirty, and onDirty tells of the first one. Whoever paints
 * then calls takeDirtyRegion, and paint with what it returned.
 */
#include "runtime/display/Stage.h"

#include <QGuiApplication>
#include <QInputMethod>
#include <QInputMethodEvent>
#include <QPainter>
#include <QScopedValueRollback>
#include <algorithm>

#include "runtime/display/NodeState.h"
#include "runtime/display/Painter.h"
#include "runtime/input/FocusEvent.h"
#include "runtime/input/HastyInput.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/text/Composing.h"

namespace aulivo {
namespace {

// Asks the nodes around this one, not the node itself: a single one that has closed its children
// to the pointer is enough for false. A node off stage counts as closed too.
bool isOpenToPointer(const Node& node)
{
    for (const Node* around = node.parent(); around; around = around->parent()) {
        if (!around->arePointerChildrenEnabled())
            return false;
    }
    return node.stage() != nullptr;
}

constexpr std::size_t mostDirtyAreas = 8;  // more cost more than painting what lies between them

// Keeps the areas free of overlaps. With x 0 to 9 and 20 to 29 in the list, a new 5 to 21 first
// takes in the left one and becomes 0 to 21, then the right one and ends as 0 to 29. An empty area
// adds nothing.
void addArea(std::vector<QRect>& areas, QRect area)
{
    if (area.isEmpty())
        return;
    // What overlaps becomes one, and may then overlap others
    for (auto other = areas.begin(); other != areas.end();) {
        if (!other->intersects(area)) {
            ++other;
            continue;
        }
        area |= *other;
        areas.erase(other);
        // The grown area may now reach one that was already passed, so the search starts over;
        // erasing has also made the old iterator invalid.
        other = areas.begin();
    }
    areas.push_back(area);
    if (areas.size() <= mostDirtyAreas)
        return;
    for (const QRect& other : areas)
        area |= other;
    areas = {area};
}

/// On dense screens Qt's painters count in larger units, and would enlarge what we have drawn for single pixels.
void countPixels(QPainter& painter, double density)
{
    // Viewport over window scales by 1 / density, which cancels the factor Qt applies for the
    // device: at density 2, a window of 2,000,000 on a viewport of 1,000,000 halves what Qt
    // doubles. The large number keeps the rounding of uneven densities negligible.
    constexpr int units = 1'000'000;
    painter.setViewport(0, 0, units, units);
    painter.setWindow(0, 0, qRound(units * density), qRound(units * density));
}

}  // namespace

Stage::Stage(double width, double height)
    : _size(width, height), _composing(std::make_unique<Composing>()), _haste(std::make_unique<HastyInput>())
{
    _state->stage = this;
    // The back key first ends the typing, as it lowers the keyboard of phones, and no screen hears of it
    addEventListener(KeyEvent::down, [this](KeyEvent& event) {
        if (event.code() != KeyEvent::Back || !isTextFocused())
            return;
        event.stopImmediatePropagation();
        event.preventDefault();
        setFocus(nullptr);
    });
}

Stage::~Stage()
{
    _focus.reset();  // nobody is left to hear of its end
    for (const auto& child : _state->children) {
        child->_state->parent = nullptr;  // what they do on leaving no longer bubbles up to here
        child->leaveStage();
    }
}

void Stage::resize(double width, double height)
{
    if (_size == QSizeF(width, height))
        return;
    // Must be set before marking, as markDirty cuts its areas to _size and would lose what a
    // larger stage gains.
    _size = {width, height};
    markDirty(*this, Change::Look, QRectF({0, 0}, _size));
    dispatchEvent(resized);
}

// Focus and keys

void Stage::setFocus(const std::shared_ptr<Node>& node)
{
    _isFocusChosen = node != nullptr;
    if (focus() == node) {
        if (isTextFocused())
            askForKeyboard(true);  // its user may have lowered it
        return;
    }
    // Has to come before the exchange: the composed text goes to whoever has the focus at that
    // time, which must still be the old field.
    endComposing();
    const auto before = std::exchange(_focus, node).lock();
    QGuiApplication::inputMethod()->update(Qt::ImQueryAll);
    if (before)
        before->dispatchEvent(make<FocusEvent>(FocusEvent::focusOut));
    // A listener of focusOut may have moved the focus on. That inner call has then sent its own
    // focusIn, and this node must not hear of a focus it no longer has.
    if (node && focus() == node)
        node->dispatchEvent(make<FocusEvent>(FocusEvent::focusIn));
    tellOfKeyboard();
    askForKeyboard(isTextFocused());
}

bool Stage::isTextFocused() const
{
    // A node counts as text if it takes this query at all; the value it answers with isn't looked
    // at.
    QInputMethodQueryEvent query(Qt::ImEnabled);
    const auto target = focus();
    return target && target->handleInput(query);
}

bool Stage::isTypedOnScreen() const
{
    return (_keyboard || _pointer.kind() == SteadyPointer::Kind::Finger) && isTextFocused();
}

void Stage::keyboardRaised(const QRectF& covered)
{
    // Input methods tell the same of the words to choose from, which come and go while somebody types on real keys
    if (covered.isEmpty() && !_keyboard && _hasRealKeys)
        return;
    // Stores the new area and compares the old one, so that a window telling the same again causes
    // no second event.
    if (std::exchange(_keyboard, covered) != covered)
        tellOfKeyboard();
}

void Stage::tellOfKeyboard()
{
    if (_keyboard && isTextFocused())
        focus()->dispatchEvent(make<FocusEvent>(FocusEvent::keyboardActivate, *_keyboard));
}

void Stage::keyboardLowered()
{
    if (std::exchange(_keyboard, {}) && isTextFocused())
        setFocus(nullptr);
}

void Stage::endComposing()
{
    _composing->end([field = focus()](QInputMethodEvent& typed) {
        if (field)
            field->handleInput(typed);
    });
}

bool Stage::keyPressed(int keyCode)
{
    _keysDown.insert(keyCode);
    if (!_keyboard)
        _hasRealKeys = true;
    return dispatchKey(KeyEvent::down, keyCode);
}

bool Stage::keyReleased(int keyCode)
{
    if (_keysDown.erase(keyCode) == 0) {  // an input method has taken its press, as of the Enter that ends a conversion
        _hasRealKeys = true;
        if (_keyboard && _keyboard->isEmpty())
            _keyboard.reset();  // it was a list of words
        return true;
    }
    return dispatchKey(KeyEvent::up, keyCode);
}

bool Stage::dispatchKey(const QString& type, int keyCode)
{
    const QScopedValueRollback isGiven(_given, keyCode == KeyEvent::Back ? Input::Back : Input::Key);
    const auto target = focus();
    // A refused key returns false like a prevented one, so StageWindow doesn't pass it on as typed
    // text either. Without a focused node nothing is held back, and the stage hears the key.
    if (target && !_haste->acceptKey(*target, keyCode))
        return false;
    return (target ? *target : *this).dispatchEvent(make<KeyEvent>(type, keyCode));
}

bool Stage::inputGiven(QEvent& event)
{
    const QScopedValueRollback isGiven(_given, Input::Key);
    const auto target = focus();
    // When goOn returns false the event ends here, and is reported as taken although the field
    // never sees it.
    if (event.type() == QEvent::InputMethod && !_composing->goOn(static_cast<QInputMethodEvent&>(event)))
        return true;
    return target && target->handleInput(event);
}

// Windows

void Stage::windowOpened(const std::shared_ptr<Node>& window)
{
    Stage* const stage = window->stage();
    // Only the pointer counts as expecting the window. One opened by a key, or with no input at
    // all, is reported as a surprise; windowCloses differs, and lets every kind of input pass.
    if (stage && stage->_given != Input::Pointer)
        stage->_haste->surprisedBy(window, stage->_given == Input::Back);
}

void Stage::windowCloses(const Node& window)
{
    Stage* const stage = window.stage();
    if (!stage)
        return;
    if (const auto typing = stage->focus(); window.contains(typing.get()))
        stage->forget(typing.get());  // it leaves with its window
    if (stage->_given != Input::None)
        return;
    const QRectF covered = window.boundsIn(stage);
    if (window.contains(stage->nodeAt(covered.center()).get()))  // else something lies above it, and stays
        stage->_haste->surprisedBy(covered);
}

// Pointer

void Stage::dispatchPointer(const std::shared_ptr<Node>& target, const QString& type, int wheelSteps)
{
    if (target)
        target->dispatchEvent(make<PointerEvent>(type, _pointer.place(), _buttonHeld, wheelSteps));
}

void Stage::pointerMoved(QPointF position)
{
    const QScopedValueRollback isGiven(_given, Input::Pointer);
    if (!_pointer.moveTo(position))
        return;
    // A press that was held back is made up for once the finger moves off as more than a tap. It
    // goes to the node where the finger came down, not where it is now, and before drag(), so that
    // a drag begun by its listeners follows at once. _pressed stays unset, so the release brings
    // no pressEnd or click.
    if (_haste->leaveTap(position) && _hastyPress)
        press(nodeAt(*std::exchange(_hastyPress, {})));
    // Moves the dragged node first, so that nodeAt finds what lies under the pointer after the
    // move.
    drag();
    const auto target = nodeAt(position);
    rollTo(target);
    dispatchPointer(target, PointerEvent::move);
}

QPointF Stage::dragPosition(const Node& node)
{
    return node.stage() ? node.fromStage(node.stage()->_pointer.dragPlace()) : QPointF();
}

void Stage::bringPointer(QPointF position)
{
    if (position != _pointer.place())
        pointerMoved(position);
}

void Stage::pointerPressed(QPointF position, SteadyPointer::Kind kind)
{
    const QScopedValueRollback isGiven(_given, Input::Pointer);
    _hastyPress.reset();  // its release may never have come
    bringPointer(position);
    _pointer.press(position, kind);
    _hasRealKeys = kind != SteadyPointer::Kind::Finger;
    if (!_haste->acceptTap(*this, position)) {
        _hastyPress = position;
        return;
    }
    const auto target = nodeAt(position);
    rollTo(target);  // a finger may come back to where it was taken away
    _pressed = target;
    press(target);
}

void Stage::press(const std::shared_ptr<Node>& target)
{
    _buttonHeld = true;
    dispatchPointer(target, PointerEvent::press);
}

void Stage::pointerReleased(QPointF position)
{
    const QScopedValueRollback isGiven(_given, Input::Pointer);
    bringPointer(position);
    // Read before release() ends the press that it tells about.
    const bool isTap = _pointer.isResting();
    _pointer.release();
    if (std::exchange(_hastyPress, {}))
        return;
    // Cleared so that only a focus set by the listeners below counts. If they choose none, a tap
    // ends the typing on the screen.
    _isFocusChosen = false;
    _buttonHeld = false;
    const auto target = nodeAt(_pointer.place());
    const auto pressed = _pressed.lock();
    // Emptied before the events go out, so that listeners meet a stage with no press pending; the
    // local pointer keeps the node alive for them.
    _pressed.reset();
    const bool isPressOpen = pressed && isOpenToPointer(*pressed);  // those who scroll give it back with the release
    dispatchPointer(target, PointerEvent::release);
    if (isPressOpen)
        dispatchPointer(pressed, PointerEvent::pressEnd);
    if (target && target == pressed)
        dispatchPointer(target, PointerEvent::click);
    if (isTap && !_isFocusChosen && isTypedOnScreen())
        setFocus(nullptr);
}

void Stage::pointerTaken()
{
    const QScopedValueRollback isGiven(_given, Input::Pointer);
    _pointer.release();
    _hastyPress.reset();
    _buttonHeld = false;
    _pressed.reset();
    if (const auto node = std::exchange(_dragged, {}).lock())
        node->setPosition(_draggedFrom.x(), _draggedFrom.y());
    rollTo(nullptr);
    dispatchPointer(share(this), PointerEvent::taken);
}

void Stage::pointerLeft()
{
    rollTo(nullptr);
}

void Stage::wheelTurned(QPointF position, int steps)
{
    const QScopedValueRollback isGiven(_given, Input::Pointer);
    bringPointer(position);
    dispatchPointer(nodeAt(position), PointerEvent::wheel, steps);
}

void Stage::rollTo(const std::shared_ptr<Node>& target)
{
    std::vector<std::shared_ptr<Node>> now;
    for (Node* node = target.get(); node; node = node->parent())
        now.push_back(share(node));
    std::vector<std::shared_ptr<Node>> before;
    for (const auto& weak : _rolledOver) {
        if (auto node = weak.lock())
            before.push_back(std::move(node));
    }
    if (now == before)
        return;
    // Stored before the events go out, so that a listener that leads back here compares with the
    // new state. Going from one child to its sibling sends rollOut to the first and rollOver to
    // the second, and nothing to the parent they share.
    _rolledOver.assign(now.begin(), now.end());
    const auto isIn = [](const auto& nodes, const auto& node) { return std::ranges::find(nodes, node) != nodes.end(); };
    for (const auto& node : before) {
        if (!isIn(now, node))
            dispatchPointer(node, PointerEvent::rollOut);
    }
    for (const auto& node : now) {
        if (!isIn(before, node))
            dispatchPointer(node, PointerEvent::rollOver);
    }
}

void Stage::startDrag(const std::shared_ptr<Node>& node, std::optional<QRectF> bounds)
{
    _dragged = node;
    _dragBounds = bounds;
    _draggedFrom = node->position();
    // Keeps the distance between pointer and node: grabbed at x 50 with the node at 30 gives 20,
    // and a pointer at 80 later puts the node at 60.
    _grabbedAt = node->parent() ? dragPosition(*node->parent()) - node->position() : QPointF();
}

void Stage::stopDrag(const Node* node)
{
    if (_dragged.lock().get() == node)
        _dragged.reset();
}

void Stage::drag()
{
    const auto node = _dragged.lock();
    if (!node || !node->parent())
        return;
    QPointF position = dragPosition(*node->parent()) - _grabbedAt;
    if (_dragBounds) {
        // The bounds limit the node's position, not its outline. Their width and height must not
        // be negative, as std::clamp needs its lower limit first.
        position.setX(std::clamp(position.x(), _dragBounds->left(), _dragBounds->right()));
        position.setY(std::clamp(position.y(), _dragBounds->top(), _dragBounds->bottom()));
    }
    node->setPosition(position.x(), position.y());
}

void Stage::forget(const Node* node)
{
    if (focus().get() == node) {
        endComposing();
        _focus.reset();
        QGuiApplication::inputMethod()->update(Qt::ImQueryAll);
        askForKeyboard(false);
        if (_keyboard)  // what was moved out of its way goes back; the text has left, and is told nothing
            dispatchEvent(make<FocusEvent>(FocusEvent::keyboardDeactivate));
    }
    stopDrag(node);
}

// Painting

void Stage::markDirty(const Node& node, Change change, const std::optional<QRectF>& area)
{
    // From the node upwards: what is hidden or cut off changes nothing that can be seen
    QRectF rect = area ? *area : State::paintedArea(node);
    const int softEdge = change == Change::Look && area == node.opaqueBounds() ? 0 : 1;
    for (const Node* at = &node; at; at = at->_state->parent) {
        State& state = *at->_state;
        // A node that serves as a mask changes the shape of those it masks, so the change goes on
        // from them and ends here.
        if (!state.masked.empty()) {
            for (const Node* masked : state.masked)
                masked->markDirty(Change::Shape);
            return;
        }
        if (state.clip)
            rect &= *state.clip;
        if (rect.isNull())
            return;
        // Comes before the check for visibility: a hidden node must remember that its shape has
        // changed, or it would come back with an old shadow.
        if (change == Change::Shape && !state.filters.empty())
            state.shadow.shapeChanged(rect);
        if (!state.visible)
            return;
        rect = at->transform().mapRect(rect);
        if (change == Change::Look)
            continue;
        // Reached by every change but Look, which leaves the outline, and so the shadows, as they
        // were. The margins take in what the filters draw beyond the shape.
        rect = rect.marginsAdded(ShadowPicture::reach(state.filters, {state.scaleX, state.scaleY}));
        change = Change::Shape;  // of all around it
    }
    const bool wasClean = _dirty.empty();
    // Rounds outward: 10.2 to 20.7 covers the columns 10 to 20, and with the soft edge 9 to 21.
    // What lies off the stage is cut away, and if nothing is left, onDirty isn't called.
    addArea(_dirty, rect.toAlignedRect().adjusted(-softEdge, -softEdge, softEdge, softEdge) &
                        QRectF({0, 0}, _size).toAlignedRect());
    if (wasClean && !_dirty.empty() && onDirty)
        onDirty();
}

QRegion Stage::takeDirtyRegion()
{
    // Emptying the list is what lets onDirty be called again; until somebody takes the region,
    // further changes only gather in it.
    QRegion region;
    for (const QRect& area : std::exchange(_dirty, {}))
        region += area;
    return region;
}

void Stage::paint(QPainter& painter, const QRegion& region, const QColor& ground)
{
    painter.save();
    const double density = painter.device()->devicePixelRatioF();
    // From stage units to pixels of the device. Only scale and offset go into the space below, so
    // the painter must not come in rotated or sheared.
    const QTransform toPixels = painter.transform() * QTransform::fromScale(density, density);
    const PixelSpace space{toPixels.m11(), toPixels.m22(), toPixels.dx(), toPixels.dy()};
    _density = space.scaleX;
    countPixels(painter, density);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    QRegion rest = region;
    for (const QRect& area : region) {  // a running video hides everything below it
        Painter within(painter, toPixels.mapRect(area));
        if (!within.skipHidden(*this, space))
            continue;
        painter.setTransform(toPixels);
        painter.setClipRect(area);
        within.paintInside(*this, space, 1);
        rest -= area;
    }
    // Only what no video has covered gets the ground and the whole tree; filling the other areas
    // would paint over them.
    if (!rest.isEmpty()) {
        painter.setTransform(toPixels);
        painter.setClipRegion(rest);
        painter.setOpacity(1);  // what lies over a video may shine through
        painter.fillRect(rest.boundingRect(), ground);
        Painter(painter, toPixels.map(rest)).paintInside(*this, space, 1);
    }
    painter.restore();
}

QImage Stage::picture()
{
    return drawToPicture(*this, _size.toSize(), {.ground = Qt::white});
}

QImage drawToPicture(const Node& node, QSize size, const DrawOptions& options)
{
    QImage picture(size, QImage::Format_ARGB32_Premultiplied);
    // A new QImage holds undefined pixels, so it is filled even when the ground is transparent.
    picture.fill(options.ground);
    QPainter painter(&picture);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    Painter(painter, QRect({0, 0}, size)).paintInside(node, {options.scaleX, options.scaleY}, 1);
    return picture;
}

}  // namespace aulivo
