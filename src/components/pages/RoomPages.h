#pragma once

#include "components/pages/Whereabouts.h"
#include "ui/QZContainer.h"

namespace aulivo {

/// What a room shows, and where. Movies come into view by themselves, in a live room shared desktops as well. Derived
/// classes bring the view that fills it: a PageRing on phones, SuiteViews on tablets.
class RoomPages : public QZContainer {
public:
    /// Where the room's buttons lie over the pages: strips at the top and at the right that texts keep clear of.
    virtual void setCoveredStrips(double /*top*/, double /*right*/) {}

    void layout() override
    {
        QZContainer::layout();
        if (_view)
            _view->setSize(width(), height());
    }

    void destroy() override
    {
        stopListening();
        _view->destroy();
        removeAllChildren();
        QZContainer::destroy();
    }

protected:
    using Device = Whereabouts::Device;
    using Show = Whereabouts::Show;

    explicit RoomPages(Device device) : whereabouts(device) {}

    void initialize() override
    {
        QZContainer::initialize();
        containment = Containment::Uncontained;
    }

    void fillWith(const std::shared_ptr<QZContainer>& view)
    {
        _view = view;
        addChild(view);
    }

    void showWhereabouts() { showLayout(whereabouts.layout()); }
    virtual void showLayout(int layout) = 0;

    Whereabouts whereabouts;

private:
    std::shared_ptr<QZContainer> _view;
};

}  // namespace aulivo
