#pragma once

#include <functional>

#include "runtime/display/ScrollWindow.h"
#include "runtime/kit/Component.h"
#include "runtime/kit/PointerDrag.h"
#include "runtime/kit/TouchScroller.h"
#include "runtime/time/Timer.h"
#include "ui/IQZScrollContent.h"

namespace aulivo {

/// Shows a content larger than itself through a window, and lets the finger move it. Thin bars tell where one is while
/// it moves; markers at the upper and lower edge, if wanted, that there is more.
class QZScrollPanel final : public Component, public ScrollWindow {
public:
    enum class Direction { None, Vertical, Horizontal, Both };

    // Once for the whole movement, whatever the number of axes
    static inline const QString scrollBegin = TouchScroller::begun;
    static inline const QString scrollMove = TouchScroller::moved;
    static inline const QString scrollEnd = TouchScroller::ended;

    std::shared_ptr<Node> setScrollContent(const std::shared_ptr<Node>& content);  ///< in place of the present one
    [[nodiscard]] const std::shared_ptr<Node>& getScrollContent() const { return _content; }
    std::shared_ptr<Node> removeScrollContent();
    void update();  ///< after the content has changed its size

    [[nodiscard]] Direction scrollDirection() const { return _direction; }
    void setScrollDirection(Direction direction);
    [[nodiscard]] int scrollX() const { return _horizontal.position; }
    void setScrollX(int x);
    [[nodiscard]] int scrollY() const { return _vertical.position; }
    void setScrollY(int y);

    void setScrollMarker(bool on);
    QRgb scrollMarkerMaskColor = 0x000000;
    bool enableOverLeft = true;  ///< whether the finger may pull the content's left edge into the panel
    bool enableOverRight = true;

    [[nodiscard]] bool useMouseWheel() const { return _useMouseWheel; }
    void setUseMouseWheel(bool use) { _useMouseWheel = use; }
    [[nodiscard]] QRgb borderColor() const { return _borderColor; }
    void setBorderColor(QRgb colour);  ///< 0: no border

    void setEnabled(bool enabled) override;
    void destroy() override;

protected:
    void initialize() override;
    void draw() override;

private:
    /// What there is once for each direction.
    struct Axis {
        TouchScroller::Axis direction;
        std::shared_ptr<TouchScroller> scroller;  // none while the content fits
        std::shared_ptr<Node> bar = make<Node>();
        int position = 0;  // how far the content is scrolled
        QString reported;  // the scroller's last step that the panel has not passed on yet
    };
    struct Marker {
        std::shared_ptr<Node> node = make<Node>();
        bool isShown = false;

        void show(bool show, bool fade);
    };

    [[nodiscard]] const Axis& other(const Axis& axis) const { return &axis == &_vertical ? _horizontal : _vertical; }
    [[nodiscard]] bool includes(const Axis& axis) const;
    [[nodiscard]] bool canScroll(const Axis& axis) const { return includes(axis) && extent(axis) > length(axis); }
    [[nodiscard]] double length(const Axis& axis) const;  // of the panel
    [[nodiscard]] double extent(const Axis& axis) const;  // of the content
    [[nodiscard]] double offset(const Axis& axis) const;  // of the holder
    [[nodiscard]] double overPull(const Axis& axis) const;
    void setOffset(const Axis& axis, double offset);
    void readPosition(Axis& axis);

    [[nodiscard]] const std::shared_ptr<Node>& content() const override { return _content; }
    void scrollBy(double way) override;

    void fitPanel();
    void drawGround();
    void placeContent();
    void fitScroller(Axis& axis);
    static void dispose(Axis& axis);

    [[nodiscard]] bool isPressed() const { return _drag && !_drag->isOver(); }
    void press();
    void follow(QPointF pointer);
    void release(QPointF pointer);
    void report(Axis& axis, Event& event);
    void holdEdges();
    void turnWheel(const PointerEvent& event);

    void adjustBars();
    void drawBar(const Axis& axis);
    void fadeBars(double alpha);
    void drawMarkers();
    void showMarkers(bool fade);

    std::shared_ptr<Node> _window = make<Node>();  // clips the holder
    std::shared_ptr<Node> _holder = make<Node>();  // holds the content, and is what moves
    std::shared_ptr<Node> _content;
    Marker _topMarker;
    Marker _bottomMarker;
    Axis _vertical{TouchScroller::Axis::Vertical};
    Axis _horizontal{TouchScroller::Axis::Horizontal};
    Direction _direction = Direction::Both;

    std::shared_ptr<PointerDrag> _drag;

    bool _useMouseWheel = false;
    std::shared_ptr<Timer> _wheelHideTimer = make<Timer>(500, 1);
    QRgb _borderColor = 0;
};

}  // namespace aulivo
