#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class SkinnableComponent;

/// Dims what lies below it and takes its touches while the account is busy.
class QidHideSpinner final : public QZContainer {
public:
    void show() { setVisible(true); }
    void hide() { setVisible(false); }

    void layout() override;

protected:
    void initialize() override;

private:
    std::shared_ptr<SkinnableComponent> _spinner;
};

}  // namespace aulivo
