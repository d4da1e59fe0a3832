#pragma once

#include <QPointF>

namespace aulivo {

/// Where the pointer is for all who hear of it. A finger moves a millimetre or more while it taps: pressed, it stands
/// still until it has gone further, and then is where it is, as on phones. A mouse is held steadier.
class SteadyPointer {
public:
    enum class Kind { Finger, Mouse };

    [[nodiscard]] QPointF place() const { return _place; }
    /// Where the pointer holds what it drags. That sets off without a jump, and soon has caught up.
    [[nodiscard]] QPointF dragPlace() const;

    [[nodiscard]] Kind kind() const { return _kind; }            ///< of the last press
    [[nodiscard]] bool isResting() const { return _isResting; }  ///< pressed, and still where it came down
    /// Pressed, and has gone so far that it drags. A thumb that only rests there wanders a little.
    [[nodiscard]] bool isDragging() const { return _isPressed && _lag == 0; }

    void press(QPointF place, Kind kind);
    bool moveTo(QPointF place);  ///< false: it stands still
    void release() { _isPressed = _isResting = false; }
    void drawFromNowOn();  ///< as a pen, of which every move counts

private:
    QPointF _place;
    QPointF _pressedAt;
    Kind _kind = Kind::Mouse;
    bool _isPressed = false;
    double _reach = 0;  // within which it stands still
    bool _isResting = false;
    double _lag = 0;  // of what it drags
};

}  // namespace aulivo
