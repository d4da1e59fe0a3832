#pragma once

#include <QImage>
#include <QRegion>
#include <set>

#include "runtime/display/Node.h"
#include "runtime/input/SteadyPointer.h"

namespace aulivo {

class Composing;
class HastyInput;

/// The top of the display tree: as large as its window, origin at the top left.
/// Hears the pointer wherever it is, and the keys when nobody has the focus.
class Stage final : public Node {
public:
    static inline const QString resized = QStringLiteral("resize");

    Stage(double width, double height);
    ~Stage() override;

    [[nodiscard]] double width() const override { return _size.width(); }
    [[nodiscard]] double height() const override { return _size.height(); }
    void resize(double width, double height);  ///< dispatches "resize"

    [[nodiscard]] std::shared_ptr<Node> focus() const { return _focus.lock(); }
    void setFocus(const std::shared_ptr<Node>& node);  ///< none: nobody hears the keys
    /// What an input method composes in the focused field stands there as text from now on, and the next word begins.
    void endComposing();
    [[nodiscard]] QPointF pointer() const { return _pointer.place(); }
    /// Where the pointer holds what it drags, in a node's own units. That never jumps; outside any stage it is (0, 0).
    [[nodiscard]] static QPointF dragPosition(const Node& node);
    void drawWithPointer() { _pointer.drawFromNowOn(); }  ///< from a press to its release each little move counts
    std::function<void(bool isShown)> showPointer = [](bool) {};  ///< the system's arrow; set by the window

    // The keyboard on the screen, if there is one: it is asked for while a text has the focus, and the text hears with
    // "softKeyboardActivate" what it covers. A tap beside the text ends the typing, as does who lowers the keyboard.
    std::function<void(bool isWanted)> askForKeyboard = [](bool) {};  ///< set by the window
    void keyboardRaised(const QRectF& covered);                       ///< told by the window, in stage units
    void keyboardLowered();
    [[nodiscard]] bool isTypedOnScreen() const;  ///< as far as can be known: some desktops don't tell of their keyboard

    // Whoever shows or closes something above the rest says so. If it isn't the user's input that does it, taps and
    // keys that were meant for what could be seen before reach neither it nor what it has covered.
    static void windowOpened(const std::shared_ptr<Node>& window);
    static void windowCloses(const Node& window);  ///< from now on, though it may still slide or fade

    // How input gets in, from the window or from a test; positions in stage units
    void pointerMoved(QPointF position);
    void pointerPressed(QPointF position, SteadyPointer::Kind kind = SteadyPointer::Kind::Finger);
    void pointerReleased(QPointF position);
    void pointerTaken();  ///< away by the system: it has tapped nothing, and what it dragged goes back
    [[nodiscard]] bool isPointerDragging() const { return _pointer.isDragging(); }
    void pointerLeft();
    void wheelTurned(QPointF position, int steps);  ///< positive toward the top
    bool keyPressed(int keyCode);                   ///< false when a listener prevented the default
    bool keyReleased(int keyCode);                  ///< heard only if its press was
    bool inputGiven(QEvent& event);                 ///< for the focused node; true when it took it

    // How the picture gets out
    std::function<void()> onDirty;  ///< called once when a clean stage gets something to paint
    [[nodiscard]] QRegion takeDirtyRegion();
    void paint(QPainter& painter, const QRegion& region, const QColor& ground = Qt::transparent);
    [[nodiscard]] double density() const { return _density; }  ///< pixels per unit, when it was painted last
    [[nodiscard]] QImage picture();                            ///< the whole stage, for tests and screenshots

protected:
    [[nodiscard]] bool contentContains(QPointF) const override { return true; }

private:
    friend class Node;

    void markDirty(const Node& node, Change change, const std::optional<QRectF>& area);
    void forget(const Node* node);
    void startDrag(const std::shared_ptr<Node>& node, std::optional<QRectF> bounds);
    void stopDrag(const Node* node);

    void bringPointer(QPointF position);
    void press(const std::shared_ptr<Node>& target);
    void dispatchPointer(const std::shared_ptr<Node>& target, const QString& type, int wheelSteps = 0);
    void rollTo(const std::shared_ptr<Node>& target);
    void drag();
    [[nodiscard]] bool isTextFocused() const;
    void tellOfKeyboard();
    bool dispatchKey(const QString& type, int keyCode);

    QSizeF _size;
    std::vector<QRect> _dirty;
    double _density = 1;
    std::weak_ptr<Node> _focus;
    const std::unique_ptr<Composing> _composing;
    std::set<int> _keysDown;
    bool _isFocusChosen = false;      // by the tap at this moment
    std::optional<QRectF> _keyboard;  // what it covers; none: it is down, or nobody tells
    bool _hasRealKeys = true;         // as far as is known since the last tap: a finger may type on the screen

    enum class Input { None, Pointer, Key, Back };
    Input _given = Input::None;  // at this moment
    const std::unique_ptr<HastyInput> _haste;
    std::optional<QPointF> _hastyPress;  // no tap, but it may begin a drag
    SteadyPointer _pointer;
    bool _buttonHeld = false;
    std::weak_ptr<Node> _pressed;
    std::vector<std::weak_ptr<Node>> _rolledOver;  // the node under the pointer and all around it, innermost first
    std::weak_ptr<Node> _dragged;
    QPointF _draggedFrom;
    QPointF _grabbedAt;  // in the units of the dragged node's parent, from its origin
    std::optional<QRectF> _dragBounds;
};

/// How a subtree is drawn into a picture.
struct DrawOptions {
    double scaleX = 1;
    double scaleY = 1;
    QColor ground = Qt::transparent;
};

/// Draws a subtree, on stage or not, without its own place, scale and alpha.
[[nodiscard]] QImage drawToPicture(const Node& node, QSize size, const DrawOptions& options = {});

}  // namespace aulivo
