#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class SkinnableComponent;

/// Covers a picture that is still on its way.
class VideoHideSpinner final : public QZContainer {
public:
    void layout() override;

protected:
    void initialize() override;

private:
    std::shared_ptr<QZContainer> _box;
    std::shared_ptr<SkinnableComponent> _spinner;
};

}  // namespace aulivo
