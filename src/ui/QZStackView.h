#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

/// A stack of views inside one container. Views slide in from the right and are cut at the container's edges; a narrow
/// stack slides as fast as one that fills the stage.
class QZStackView : public QZContainer {
public:
    static constexpr double STACK_TRANSITION_TIME = 0.3;  ///< seconds, as wide as the stage
    static constexpr double MIN_STACK_TRANSITION_TIME = 0.15;

    [[nodiscard]] std::vector<std::shared_ptr<QZContainer>> viewStack() const { return _viewStack; }  ///< bottom first
    [[nodiscard]] std::shared_ptr<QZContainer> currentView() const;  ///< none when the stack is empty

    void pushView(const std::shared_ptr<QZContainer>& view, bool useTransition = true);
    std::shared_ptr<QZContainer> popView(bool useTransition = true);
    void popAllView();
    void destroy() override;  ///< takes all views out, without telling them

protected:
    void initialize() override;
    void draw() override;

private:
    void slide(const std::shared_ptr<QZContainer>& view, double to, std::function<void()> atEnd) const;
    void announce(const QString& eventType);

    std::vector<std::shared_ptr<QZContainer>> _viewStack;
    double _slideSeconds = STACK_TRANSITION_TIME;
};

}  // namespace aulivo
