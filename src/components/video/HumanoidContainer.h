#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class SkinnableComponent;

/// The figure of a person, in place of a picture.
class HumanoidContainer final : public QZContainer {
public:
    void layout() override;

protected:
    void initialize() override;

private:
    std::shared_ptr<QZContainer> _box;
    std::shared_ptr<SkinnableComponent> _figure;
    QSizeF _naturalSize;
};

}  // namespace aulivo
