#include "runtime/input/ScreenKeyboard.h"

#include <QGuiApplication>
#include <QInputMethod>
#include <QPointer>
#include <QWidget>

#include "runtime/object/UncaughtErrors.h"
#include "runtime/time/Schedule.h"

namespace aulivo {
namespace {

/// It goes for a moment on the way from field to field, and just before another window comes to the front.
constexpr double settleMs = 200;

}  // namespace

ScreenKeyboard::ScreenKeyboard(const QWidget& window) : _window(window)
{
    const QInputMethod* const method = QGuiApplication::inputMethod();
    const auto look = [this] { UncaughtErrors::guard([this] { this->look(); }); };
    connect(method, &QInputMethod::visibleChanged, this, look);
    connect(method, &QInputMethod::keyboardRectangleChanged, this, look);
}

void ScreenKeyboard::ask(bool isWanted)
{
    if (isWanted)
        QGuiApplication::inputMethod()->show();
    else
        QGuiApplication::inputMethod()->hide();
}

void ScreenKeyboard::followPhone(const QDBusConnection& session)
{
    _phone.emplace(session, u"sm.puri.OSK0"_s, u"/sm/puri/OSK0"_s, u"sm.puri.OSK0"_s);
}

void ScreenKeyboard::askPhone(bool isWanted, bool isForFinger)
{
    const bool wasWanted = std::exchange(_isPhoneWanted, isWanted);
    if (_phone && (isWanted ? isForFinger : wasWanted))  // again, as its user may have lowered it
        _phone->call(u"SetVisible"_s, {isWanted});
}

void ScreenKeyboard::takeRoom(const QRect& room)
{
    const QRectF taken = room.isEmpty() ? QRectF() : QRectF(room);
    if (std::exchange(_roomTaken, taken) != taken)
        look();
}

void ScreenKeyboard::look()
{
    const QInputMethod& method = *QGuiApplication::inputMethod();
    const int lowering = ++_lowerings;
    if (!method.isVisible() && _roomTaken.isEmpty()) {
        if (!_covered)
            return;
        Schedule::instance().after(settleMs, [self = QPointer<ScreenKeyboard>(this), lowering] {
            if (self && self->_lowerings == lowering)
                self->lowered();
        });
        return;
    }
    QRectF covered = _roomTaken;
    if (method.isVisible())  // its place is that on the screen, which for Wayland's windows begins with the window
        covered |= method.keyboardRectangle().translated(_window.mapFromGlobal(QPointF()));
    if (_covered != covered)
        onRaised(*(_covered = covered));
}

void ScreenKeyboard::windowCameToFront(bool isTypedOnScreen)
{
    if (!isTypedOnScreen)
        return look();
    ask(true);
    askPhone(true);
}

void ScreenKeyboard::lowered()
{
    if (_covered && _window.isActiveWindow()) {
        _covered.reset();
        onLowered();
    }
}

}  // namespace aulivo
