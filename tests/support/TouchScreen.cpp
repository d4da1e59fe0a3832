/*
 * Plays touches through the interface by which platform plugins report them to Qt. The places of
 * all fingers that are down are kept in _fingers, and send() makes an event of them. Delivery is
 * synchronous, so the window has been given the touch once a call returns.
 */
#include "support/TouchScreen.h"

#include <qpa/qwindowsysteminterface.h>

#include <QPointingDevice>
#include <QWidget>

namespace aulivo::testing {
namespace {

using System = QWindowSystemInterface;
using State = QEventPoint::State;

}  // namespace

TouchScreen::TouchScreen(QWidget& window)
    : _glass(std::make_unique<QPointingDevice>(u"glass"_s, 1, QInputDevice::DeviceType::TouchScreen,
                                               QPointingDevice::PointerType::Finger, QInputDevice::Capability::Position,
                                               10, 0)),
      _window(window)
{
    System::registerInputDevice(_glass.get());
}

TouchScreen::~TouchScreen() = default;

void TouchScreen::send(int finger, int state)
{
    QList<System::TouchPoint> points;
    for (const auto& [id, place] : _fingers) {
        System::TouchPoint point;
        point.id = id;
        // A touch event tells of all fingers, not just the one that changed: with 0 and 1 down,
        // moving 1 sends 0 as Stationary and 1 as Updated.
        point.state = id == finger ? static_cast<State>(state) : State::Stationary;
        point.area = QRectF(_window.mapToGlobal(place), QSizeF());
        points.append(point);
    }
    System::handleTouchEvent<System::SynchronousDelivery>(_window.windowHandle(), _glass.get(), points);
}

void TouchScreen::press(int finger, QPointF place)
{
    _fingers[finger] = place;
    send(finger, State::Pressed);
}

void TouchScreen::move(int finger, QPointF place)
{
    _fingers[finger] = place;
    send(finger, State::Updated);
}

void TouchScreen::lift(int finger)
{
    // Sent before erasing, since the release must still carry the finger and its last place.
    send(finger, State::Released);
    _fingers.erase(finger);
}

void TouchScreen::takeAway()
{
    System::handleTouchCancelEvent<System::SynchronousDelivery>(_window.windowHandle(), _glass.get());
    _fingers.clear();
}

void TouchScreen::tap(QPointF place)
{
    press(0, place);
    lift(0);
}

}  // namespace aulivo::testing
