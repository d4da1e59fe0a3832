#pragma once

#include "components/pages/OndemandRoomPages.h"

namespace aulivo {

class SuiteViews;

/// On tablets everything is seen at once. While the presenter is small, its stream need not be large: the page tells
/// how far that may go with ResolutionLimitEvents.
class OndemandSuiteMode final : public OndemandRoomPages {
public:
    OndemandSuiteMode() : OndemandRoomPages(Device::Tablet) {}

    void enter(int playerLayout, bool isProtected) override;

protected:
    void initialize() override;
    void showLayout(int layout) override;

private:
    void limitResolution();

    std::shared_ptr<SuiteViews> _views;
};

}  // namespace aulivo
