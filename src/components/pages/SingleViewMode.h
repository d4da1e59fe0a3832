#pragma once

#include "components/layout/LayoutPlayModeManager.h"
#include "components/layout/ModeChangeableBaseMode.h"

namespace aulivo {

/// A page that one view fills.
class SingleViewMode : public ModeChangeableBaseMode {
public:
    SingleViewMode(std::shared_ptr<QZContainer> view, LayoutPlayModeManager::Layout layout)
        : _view(std::move(view)), _layout(layout)
    {
    }

    void activate() override { LayoutPlayModeManager::getInstance()->setCurrentLayout(_layout); }

    void layout() override
    {
        ModeChangeableBaseMode::layout();
        _view->setSize(width(), height());
    }

    void destroy() override
    {
        _view->destroy();
        ModeChangeableBaseMode::destroy();
    }

protected:
    void initialize() override
    {
        ModeChangeableBaseMode::initialize();
        _view->containment = Containment::Uncontained;
        addChild(_view);
    }

    [[nodiscard]] const std::shared_ptr<QZContainer>& view() const { return _view; }

private:
    std::shared_ptr<QZContainer> _view;
    LayoutPlayModeManager::Layout _layout;
};

}  // namespace aulivo
