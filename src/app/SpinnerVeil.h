#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class SkinnableComponent;

/// Dims what lies below it and takes its touches, with a spinner in its middle.
class SpinnerVeil : public QZContainer {
public:
    explicit SpinnerVeil(double darkness) : _darkness(darkness) {}

    void layout() override;

protected:
    void initialize() override;
    [[nodiscard]] const std::shared_ptr<SkinnableComponent>& spinner() const { return _spinner; }

private:
    const double _darkness;  // of 1
    std::shared_ptr<SkinnableComponent> _spinner;
};

}  // namespace aulivo
