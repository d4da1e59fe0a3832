#pragma once

#include <array>

#include "runtime/kit/Component.h"

namespace aulivo {

/// Arranges its children one after the other. Without a size of its own it takes the size that they need, once.
/// Children tell by their layout properties how they want to be treated.
class QZContainerBase : public Component {
public:
    enum class Flow { Vertical, Horizontal };
    enum class Align { Mid, Near, Far };  ///< across the flow

    explicit QZContainerBase(double size = 0, SizeUnit unit = SizeUnit::Percent);

    Property<Flow> flow{this, Flow::Vertical};
    Property<Align> align{this, Align::Mid};
    Property<QRgb> debugColor{this, 0};  ///< other than 0: frames the container and marks its margins

    [[nodiscard]] double padding() const { return _padding; }
    void setPadding(double padding);  ///< between neighbours; whole units
    [[nodiscard]] const std::array<double, 4>& margins() const { return _margins; }
    void setMargins(
        const std::vector<double>& leftTopRightBottom);  ///< whole units; throws Error unless there are four

    void setSize(double width, double height) override;
    /// Passes over child containers in which nothing has changed since their last layout. An override that goes by more
    /// than sizes, places and texts of what lies below calls `insideChanged` when that changes.
    virtual void layout();
    void stopLayout() { _layoutStopped = true; }
    void startLayout();
    void drawNow() override;  ///< of its children

protected:
    void insideChanged() override;

private:
    struct Pass;
    enum Margin { Left, Top, Right, Bottom };

    [[nodiscard]] bool needsLayout() const { return !_isSettled && !_layoutStopped; }
    [[nodiscard]] bool takesGivenSize() const;
    [[nodiscard]] bool areChildrenSettled() const;
    [[nodiscard]] std::vector<std::shared_ptr<Node>> prepareChildren();
    void measure(Pass& pass) const;
    void place(const Pass& pass) const;
    static void fit(Component& child, double width, double height);
    void drawDebugFrame();

    std::array<double, 4> _margins{};
    double _padding = 0;
    bool _layoutStopped = false;
    bool _isSettled = false;  // another layout would change nothing
};

}  // namespace aulivo
