#pragma once

#include "runtime/kit/PointerDrag.h"
#include "runtime/kit/SkinnableComponent.h"

namespace aulivo {

/// A thumb on a track, which a fill covers up to the thumb. A press on track or fill brings the thumb there and drags
/// it on; a mere touch of the thumb changes nothing. While the user drags, the value is the user's alone: what the
/// owner sets meanwhile is dropped.
class Slider : public Control {
public:
    static inline const QString dragStarted = QStringLiteral("slider_drag_started");
    static inline const QString moved = QStringLiteral("slider_move");
    static inline const QString dragEnded = QStringLiteral("slider_drag_ended");
    /// In place of the end: the system has taken the finger away, and the value is again what it was before.
    static inline const QString dragTaken = QStringLiteral("slider_drag_taken");

    [[nodiscard]] double minimum() const { return _minimum; }
    [[nodiscard]] double maximum() const { return _maximum; }
    [[nodiscard]] double value() const { return _value; }
    void setMinimum(double minimum);  ///< nobody moves it from 0 yet
    void setMaximum(double maximum);
    void setValue(double value);  ///< held between minimum and maximum
    [[nodiscard]] bool isDragged() const { return _drag && !_drag->isOver(); }

    void setTrackSkin(const std::shared_ptr<Skin>& skin);
    void setFillSkin(const std::shared_ptr<Skin>& skin);
    void setThumbSkin(const std::shared_ptr<Skin>& skin);

    void setEnabled(bool enabled) override;
    void destroy() override;

protected:
    void initialize() override;
    [[nodiscard]] QSizeF naturalSize() const override;
    void arrange() override { drawFill(); }
    void showState() override { updateSkins(); }

    // Steps that derived sliders extend
    virtual void drawChildren();  ///< makes track, fill and thumb
    virtual void drawFill();      ///< puts all three in their places, at every change of size, range or value

    [[nodiscard]] const std::shared_ptr<SkinnableComponent>& track() const { return _track; }
    [[nodiscard]] const std::shared_ptr<SkinnableComponent>& fill() const { return _fill; }
    [[nodiscard]] const std::shared_ptr<SkinnableComponent>& thumb() const { return _thumb; }

private:
    void updateSkins();
    void trackPressed();
    void thumbPressed();
    void startDragging(double grabbedAt);
    void follow(QPointF pointer);
    void finishDragging(QPointF pointer);
    void changeSkin(const std::shared_ptr<SkinnableComponent>& part, const std::shared_ptr<Skin>& skin);

    double _minimum = 0;
    double _maximum = 100;
    double _value = 0;
    std::shared_ptr<SkinnableComponent> _track;
    std::shared_ptr<SkinnableComponent> _fill;
    std::shared_ptr<SkinnableComponent> _thumb;
    std::shared_ptr<PointerDrag> _drag;
    double _valueBefore = 0;
    double _grabbedAt = 0;  // from the thumb's left edge
};

}  // namespace aulivo
