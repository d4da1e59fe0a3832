#pragma once

#include <QByteArray>

class QSize;
class QWindow;

/// What Qt doesn't ask of an X server for us. On other desktops nothing happens.
namespace aulivo::xServer {

/// Its name, for lines beside that of Qt; none on other desktops.
[[nodiscard]] QByteArray display();

/// People may work on several desktops, and see the windows of one.
void moveToPresentDesktop(const QWindow& window);

/// As the user's own wish. What a program wishes for itself, window managers refuse when it was idle for long.
void activate(const QWindow& window);

/// The window's pixel beyond this size, if it has one, becomes as the last one within: to the right, and below.
void stretchEdges(const QWindow& window, QSize painted);

}  // namespace aulivo::xServer
