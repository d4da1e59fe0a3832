#pragma once

#include "runtime/display/Node.h"

namespace aulivo {

/// A board with a page on it. The page can be zoomed and moved, the board stays. Whatever size it is shown at, a board
/// has 524 × 393 units.
class PagedBoard : public Node {
public:
    static constexpr double DEFAULT_WORKAREA_WIDTH = 524;
    static constexpr double DEFAULT_WORKAREA_HEIGHT = 393;

    // The room that it was given; the board fits into it from the top left
    [[nodiscard]] double width() const override { return _given.width(); }
    [[nodiscard]] double height() const override { return _given.height(); }
    void setWidth(double width) override;
    void setHeight(double height) override;
    [[nodiscard]] double fitScale() const { return scaleX(); }

    // The page on the board
    [[nodiscard]] static bool isZoom(double percent) { return percent >= 1 && percent <= 10'000; }
    void changeScale(double percent);  ///< the middle stays; 100: the whole page; ignored when it `isZoom` not
    void scrollView(QPointF point);    ///< where the page's top left corner lies
    [[nodiscard]] QPointF getViewPosition() const { return _page->position(); }

protected:
    void initialize() override;
    [[nodiscard]] const std::shared_ptr<Node>& page() const { return _page; }
    void showWholePage() { place(1, {0, 0}); }
    virtual void fitted() {}          ///< the board has another size
    void keepSize(Node& node) const;  ///< of something on the board, whatever size that has

private:
    void fit();
    void place(double zoom, QPointF position);

    QSizeF _given{DEFAULT_WORKAREA_WIDTH, DEFAULT_WORKAREA_HEIGHT};
    std::shared_ptr<Node> _page = make<Node>();
};

}  // namespace aulivo
