/*
 * Maps a value between minimum and maximum to the place of a thumb, and a dragged thumb back to a
 * value. Presses on track or thumb go through startDragging, after which PointerDrag calls follow
 * for each move and finishDragging at the end. drawFill lays out the parts from the value. Calls
 * to setValue are dropped during a drag, so follow writes the value itself.
 */
#include "runtime/kit/Slider.h"

#include <cmath>

#include "runtime/kit/FaceSkin.h"

namespace aulivo {

void Slider::initialize()
{
    Control::initialize();
    // The parts must exist before updateSkins and fit, which read them.
    drawChildren();
    updateSkins();
    fit();
}

void Slider::drawChildren()
{
    _track = make<SkinnableComponent>();
    _fill = make<SkinnableComponent>();
    _thumb = make<SkinnableComponent>();
    _track->setSkin(make<FaceSkin>(FaceSkin::Look::Track));
    _fill->setSkin(make<FaceSkin>(FaceSkin::Look::Fill));
    _thumb->setSkin(make<FaceSkin>(FaceSkin::Look::Thumb));
    for (const auto& part : {_track, _fill, _thumb}) {
        part->setPointerChildrenEnabled(false);
        addChild(part);
    }
    _fill->setPointerEnabled(false);  // the track below takes its presses
    _track->addEventListener(PointerEvent::press, {this, &Slider::trackPressed});
    _thumb->addEventListener(PointerEvent::press, {this, &Slider::thumbPressed});
}

void Slider::setMinimum(double minimum)
{
    _minimum = minimum;
    // Brings the value into the new range. During a drag setValue returns early, hence the
    // separate drawFill.
    setValue(_value);
    drawFill();
}

void Slider::setMaximum(double maximum)
{
    _maximum = maximum;
    setValue(_value);
    drawFill();
}

void Slider::setValue(double value)
{
    if (isDragged() || std::isnan(value))
        return;
    // In this order an inverted range yields the minimum, where std::clamp would be undefined. No
    // moved event is sent from here; that one is for the user's drags.
    _value = std::max(_minimum, std::min(value, _maximum));
    drawFill();
}

void Slider::setTrackSkin(const std::shared_ptr<Skin>& skin)
{
    changeSkin(_track, skin);
}

void Slider::setFillSkin(const std::shared_ptr<Skin>& skin)
{
    changeSkin(_fill, skin);
}

void Slider::setThumbSkin(const std::shared_ptr<Skin>& skin)
{
    changeSkin(_thumb, skin);
}

void Slider::changeSkin(const std::shared_ptr<SkinnableComponent>& part, const std::shared_ptr<Skin>& skin)
{
    part->setSkin(skin);
    updateSkins();
    fit();
}

void Slider::setEnabled(bool enabled)
{
    // The drag ends before the control is disabled, so that the finger cannot go on changing the
    // value.
    if (!enabled && _drag)
        _drag->end();
    Control::setEnabled(enabled);
}

void Slider::destroy()
{
    if (_drag)
        _drag->end();
    Control::destroy();
}

void Slider::updateSkins()
{
    const QString state = isEnabled() ? ControlState::up : ControlState::disabled;
    for (const auto& part : {_track, _fill, _thumb}) {
        if (const auto& skin = part->skin())
            skin->setState(part == _thumb && isDragged() ? ControlState::down : state);
    }
}

QSizeF Slider::naturalSize() const
{
    return {_track->width(), std::max(_track->height(), _thumb->height())};
}

void Slider::drawFill()
{
    // Nothing can be placed until drawChildren has made the parts.
    if (!_thumb)
        return;
    const double range = _maximum - _minimum;
    // At value 25 of 0 to 100, a slider 220 wide with a thumb of 20 puts the thumb at 0.25 * 200 =
    // 50, and the fill reaches its middle at 60. An empty range counts as share 0.
    const double share = range > 0 ? (_value - _minimum) / range : 0;
    _thumb->setPosition(share * (width() - _thumb->width()), (height() - _thumb->height()) / 2);
    _track->setSize(width(), _track->height());
    _track->setY((height() - _track->height()) / 2);
    _fill->setSize(_thumb->x() + _thumb->width() / 2, _fill->height());
    _fill->setY((height() - _fill->height()) / 2);
}

void Slider::trackPressed()
{
    // Acts as if the thumb had been grabbed in its middle, so that follow centres it under the
    // pointer at once.
    startDragging(_thumb->width() / 2);
    follow(pointerPosition());
}

void Slider::thumbPressed()
{
    startDragging(pointerPosition().x() - _thumb->x());
}

void Slider::startDragging(double grabbedAt)
{
    if (isDragged())
        return;
    _grabbedAt = grabbedAt;
    _valueBefore = _value;
    _drag = make<PointerDrag>(share(this), PointerDrag::Handler(this, &Slider::follow),
                              PointerDrag::Handler(this, &Slider::finishDragging));
    // Must come after _drag is set, because the thumb's down state depends on isDragged().
    updateSkins();
    dispatchEvent(dragStarted);
}

void Slider::follow(QPointF pointer)
{
    const double way = width() - _thumb->width();
    if (way <= 0)
        return;
    // With 200 pixels of way and the thumb grabbed at 10, a pointer at 110 gives (110 - 10) / 200
    // = 0.5. Beyond the track the share stays at 0 or 1.
    const double share = std::clamp((pointer.x() - _grabbedAt) / way, 0.0, 1.0);
    const double value = _minimum + share * (_maximum - _minimum);
    if (value == _value)
        return;
    _value = value;
    drawFill();
    dispatchEvent(moved);
}

void Slider::finishDragging(QPointF)
{
    updateSkins();
    // setValue accepts the old value only once the drag counts as over, and holds it to the range,
    // which may have changed meanwhile.
    if (_drag->wasTaken())
        setValue(_valueBefore);
    dispatchEvent(_drag->wasTaken() ? dragTaken : dragEnded);
}

}  // namespace aulivo
