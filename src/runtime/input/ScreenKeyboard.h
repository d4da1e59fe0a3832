#pragma once

#include <QObject>
#include <QRectF>
#include <functional>
#include <optional>

#include "runtime/platform/BusService.h"

class QWidget;

namespace aulivo {

/// The keyboard on the screen. Desktops tell of it in two ways: by the input method, or by taking its room from the
/// window. Some do neither.
class ScreenKeyboard final : public QObject {
public:
    explicit ScreenKeyboard(const QWidget& window);

    /// Also as it moves. What it covers is empty if nobody says where it is, and in the window's units.
    std::function<void(const QRectF& covered)> onRaised;
    /// While the window is in front: whoever comes back to it goes on typing.
    std::function<void()> onLowered;

    void ask(bool isWanted);
    /// Phones' desktops have one that Qt can't ask for. It listens on the session's bus, and is meant for fingers only:
    /// beside a mouse there is a real one. Newer desktops raise it for both by themselves, and Qt doesn't lower it.
    void followPhone(const QDBusConnection& session);
    void askPhone(bool isWanted, bool isForFinger = true);

    void windowCameToFront(bool isTypedOnScreen);
    void takeRoom(const QRect& room);  ///< which the window would have without it; empty: it has all

private:
    void look();
    void lowered();

    const QWidget& _window;
    std::optional<BusService> _phone;
    bool _isPhoneWanted = false;
    QRectF _roomTaken;
    std::optional<QRectF> _covered;  // none: it is down
    int _lowerings = 0;              // that may have been none
};

}  // namespace aulivo
