#pragma once

#include "runtime/display/Node.h"

namespace aulivo {

class Bitmap;
class BlinkerLayer;
class IWhitebordDataRender;

/// The board with one page on it: the background, what is drawn, and the pointers of others. The page can be zoomed and
/// moved, the board stays. Whatever size it is shown at, a board has 524 × 393 units.
class WhiteboardViewport final : public Node {
public:
    static constexpr double DEFAULT_WORKAREA_WIDTH = 524;
    static constexpr double DEFAULT_WORKAREA_HEIGHT = 393;

    WhiteboardViewport();

    // The room that it was given; the board fits into it from the top left
    [[nodiscard]] double width() const override { return _given.width(); }
    [[nodiscard]] double height() const override { return _given.height(); }
    void setWidth(double width) override;
    void setHeight(double height) override;
    [[nodiscard]] double fitScale() const { return scaleX(); }

    // The page on the board
    void changeScale(double percent);  ///< the middle stays; 100: the whole page; ignored outside 1 to 10,000
    void scrollView(QPointF point);    ///< where the page's top left corner lies
    [[nodiscard]] QPointF getViewPosition() const;

    // What is on the page
    /// One or two pictures, the first below; each is stretched to the page, an ImageLayer fits its picture.
    void changeBackground(const std::shared_ptr<Node>& first, const std::shared_ptr<Node>& second = {});
    void addDrawLayer(const std::shared_ptr<IWhitebordDataRender>& layer);
    void undo();                            ///< takes away the latest drawn thing
    void clear(bool protectImage = false);  ///< all that is drawn; with the image go zoom and place
    void startBlink(const std::shared_ptr<BlinkerLayer>& blinker);
    void stopBlink();

    // Pointers lie on the board, not on the page, and keep their own size
    void setPoiner(const std::shared_ptr<Node>& pointer);
    void clearAllPointers();

    // Pictures
    void useSnapshot();    ///< freezes what is seen, without pointers; what happens until `clearSnapshot` stays hidden
    void clearSnapshot();  ///< shows what happened
    [[nodiscard]] std::shared_ptr<Bitmap> getSnapshotForThumbnail();    ///< 120 × 90, without pointers
    [[nodiscard]] std::shared_ptr<Bitmap> getDrawToolSnapShot() const;  ///< 1200 × 900, only what is drawn

protected:
    void initialize() override;

private:
    void fit();
    void keepSize(Node& pointer) const;
    void place(double zoom, QPointF position);

    QSizeF _given{DEFAULT_WORKAREA_WIDTH, DEFAULT_WORKAREA_HEIGHT};

    // From the bottom up; the first three lie on the page
    std::shared_ptr<Node> _images = make<Node>();
    std::shared_ptr<Node> _drawings = make<Node>();
    std::shared_ptr<Node> _highlight = make<Node>();
    std::shared_ptr<Node> _page = make<Node>();
    std::shared_ptr<Node> _pointers = make<Node>();
    std::shared_ptr<Bitmap> _snapshot;
};

}  // namespace aulivo
