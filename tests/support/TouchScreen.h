#pragma once

#include <QPointF>
#include <map>
#include <memory>

class QPointingDevice;
class QWidget;

namespace aulivo::testing {

/// Fingers on the glass above a window. What they do comes as from the system, in the window's own units.
class TouchScreen {
public:
    explicit TouchScreen(QWidget& window);
    ~TouchScreen();
    TouchScreen(const TouchScreen&) = delete;
    TouchScreen& operator=(const TouchScreen&) = delete;

    void press(int finger, QPointF place);
    void move(int finger, QPointF place);
    void lift(int finger);
    void takeAway();  ///< by the system: all fingers, as for a gesture of its own
    void tap(QPointF place);

private:
    void send(int finger, int state);

    const std::unique_ptr<QPointingDevice> _glass;
    QWidget& _window;
    std::map<int, QPointF> _fingers;
};

}  // namespace aulivo::testing
