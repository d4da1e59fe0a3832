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
    /// Whole units; throws Error unless there are four. No view has margins yet.
    void setMargins(const std::vector<double>& leftTopRightBottom);

    void setSize(double width, double height) override;
    /// Puts all children into their places. Who gives the container a size need not call it: that lays it out, unless
    /// nothing has changed. An override that goes by more than what lies below has this or `insideChanged` called when
    /// that changes.
    virtual void layout();
    static inline std::int64_t layoutCount = 0;  ///< of all containers so far, to see what a change costs
    void drawNow() override;                     ///< of its children
    // Nobody holds layouts back yet
    void stopLayout() { _layoutStopped = true; }
    void startLayout();

protected:
    void insideChanged() override;
    void layoutIfChanged();
    /// Whether the last layout was for another stage, or for another size of it.
    [[nodiscard]] virtual bool isStageNew() const { return false; }

private:
    struct Pass;
    enum Margin { Left, Top, Right, Bottom };

    [[nodiscard]] bool needsLayout() const { return !_layoutStopped && (!_isSettled || isStageNew()); }
    [[nodiscard]] bool takesGivenSize() const;
    void settle();
    [[nodiscard]] static bool isInFlow(const Node& child);
    [[nodiscard]] QSizeF lengthsInFlow() const;
    [[nodiscard]] std::vector<std::shared_ptr<Node>> prepareChildren();
    void measure(Pass& pass) const;
    void place(const Pass& pass) const;
    void drawDebugFrame();

    std::array<double, 4> _margins{};
    double _padding = 0;
    bool _layoutStopped = false;
    bool _isSettled = false;  // another layout would change nothing
    bool _isWrapped = false;  // the size is what the children needed
    QSizeF _placedLengths;    // of what takes part in the flow, when it got its places
};

}  // namespace aulivo
