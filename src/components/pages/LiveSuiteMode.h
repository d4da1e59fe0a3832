/*
 * Declares the tablet form of the live room, whose layout overrides pass through to a SuiteViews
 * that initialize makes, so they must not run before it.
 */
#pragma once

#include "components/pages/LiveRoomPages.h"

namespace aulivo {

class SuiteViews;

/// On tablets everything is seen at once.
class LiveSuiteMode final : public LiveRoomPages {
public:
    LiveSuiteMode() : LiveRoomPages(Device::Tablet) {}

protected:
    void initialize() override;
    void requestLayout(std::uint32_t request) override;
    void showLayout(int layout) override;
    void removeLayoutManagerEvent() override;

private:
    std::shared_ptr<SuiteViews> _views;
};

}  // namespace aulivo
