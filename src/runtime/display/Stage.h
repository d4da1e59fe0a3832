#pragma once

#include <QImage>
#include <QSizeF>

#include "runtime/display/Node.h"

class QWidget;

namespace aulivo {

class StageWindow;

/// The top of the display tree: as large as its window, origin at the top left, one unit a pixel of the design.
/// Dispatches "resize", "orientationChanging" and, on the focused node, key and focus events.
class Stage final : public Node {
public:
    Stage(double width, double height);
    ~Stage() override;

    [[nodiscard]] double width() const override;
    [[nodiscard]] double height() const override;
    void resize(double width, double height);  ///< dispatches "resize"

    [[nodiscard]] std::shared_ptr<Node> focus() const;
    void setFocus(const std::shared_ptr<Node>& node);  ///< none: nobody hears the keys

    // How input gets in, from the window or from a test; positions in stage units
    void pointerMoved(QPointF position, bool buttonHeld);
    void pointerPressed(QPointF position);
    void pointerReleased(QPointF position);
    void pointerLeft();
    void wheelTurned(QPointF position, int steps);  ///< positive toward the top
    bool keyPressed(int keyCode);                   ///< false when a listener prevented the default
    bool keyReleased(int keyCode);

    // How the picture gets out
    [[nodiscard]] QRegion takeDirtyRegion();  ///< what has to be painted anew since the last call
    void paint(QPainter& painter, const QRegion& region);
    [[nodiscard]] QImage picture();              ///< the whole stage, for tests and screenshots
    void onDirty(std::function<void()> notify);  ///< called once when a clean stage gets something to paint

private:
    struct StageState;
    std::unique_ptr<StageState> _stageState;
};

/// Draws a subtree, on stage or not, without its own outer transform.
struct DrawOptions {
    double scaleX = 1;
    double scaleY = 1;
    bool smooth = true;
    QColor ground = Qt::transparent;
};
[[nodiscard]] QImage drawToPicture(const Node& node, QSize size, const DrawOptions& options = {});

}  // namespace aulivo
