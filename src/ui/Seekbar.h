#pragma once

#include "ui/QZContainer.h"
#include "ui/QZSlider.h"

namespace aulivo {

/// The seek bar of recordings: a thin track, a square thumb as high as the bar, and a larger area around the thumb that
/// takes its touches.
class Seekbar final : public QZSlider {
public:
    explicit Seekbar(double barHeightRatio, double hitAreaRatio = 2);

    void setSize(double width, double height) override;

protected:
    void drawChildren() override;
    void drawFill() override;

private:
    double _barHeightRatio;
    double _hitAreaRatio;
    std::shared_ptr<QZContainer> _thumbHitArea;
};

}  // namespace aulivo
