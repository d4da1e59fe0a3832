#pragma once

#include "components/layout/LayoutPlayModeManager.h"
#include "components/layout/ModeChangeableBaseMode.h"

namespace aulivo {

/// A page that one view fills.
class SingleViewMode : public ModeChangeableBaseMode {
public:
    /// `hasSomething`: whether there is anything to see; none: always.
    SingleViewMode(std::shared_ptr<QZContainer> view, LayoutPlayModeManager::Layout layout,
                   std::function<bool()> hasSomething = {})
        : _view(std::move(view)), _layout(layout), _hasSomething(std::move(hasSomething))
    {
    }

    void activate() override { LayoutPlayModeManager::getInstance()->setCurrentLayout(_layout); }
    [[nodiscard]] bool isShowTarget() const override { return !_hasSomething || _hasSomething(); }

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

private:
    std::shared_ptr<QZContainer> _view;
    LayoutPlayModeManager::Layout _layout;
    std::function<bool()> _hasSomething;
};

}  // namespace aulivo
