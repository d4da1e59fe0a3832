#pragma once

#include "runtime/kit/PushButton.h"
#include "ui/HidableContainer.h"

namespace aulivo {

class QZLabel;
class ScrollLabel;

/// The bar at the lower edge of a player, with a title that runs when it is too long, and the button that ends the
/// playing. It slides out of sight when nobody touches it.
class PlayerBar : public HidableContainer {
public:
    void placeAtBottom(double roomWidth, double roomHeight);
    [[nodiscard]] virtual double barHeight() const;  ///< at its present width

    void show() override;
    void didCompleteContentHideTweenHandler() override;
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

    void setTitle(const QString& title);
    void placeTitle(double x, double y, double width);
    [[nodiscard]] static double gap();  ///< between the parts

    std::shared_ptr<PushButton> endButton;

private:
    std::shared_ptr<Component> _edge;
    std::shared_ptr<ScrollLabel> _title;
};

}  // namespace aulivo
