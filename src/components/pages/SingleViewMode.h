/*
 * Wraps a single view as a page: the view is added as the only child here, gets the page's full
 * size at each layout and is destroyed with the page. A function given by the creator decides
 * whether the page counts as having something to see.
 */
#pragma once

#include "components/pages/ModeChangeableBaseMode.h"

namespace aulivo {

/// A page that one view fills.
class SingleViewMode : public ModeChangeableBaseMode {
public:
    /// `hasSomething`: whether there is anything to see; none: always.
    explicit SingleViewMode(std::shared_ptr<QZContainer> view, std::function<bool()> hasSomething = {})
        : _view(std::move(view)), _hasSomething(std::move(hasSomething))
    {
    }

    // Asked anew at each call, so the answer may change while the page exists; without a function
    // the page always counts.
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
    [[nodiscard]] const std::shared_ptr<QZContainer>& view() const { return _view; }

    void initialize() override
    {
        ModeChangeableBaseMode::initialize();
        _view->containment = Containment::Uncontained;
        addChild(_view);
    }

private:
    std::shared_ptr<QZContainer> _view;
    std::function<bool()> _hasSomething;
};

}  // namespace aulivo
