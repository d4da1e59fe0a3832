#pragma once

#include "components/video/LiveUserSeatComponent.h"

namespace aulivo {

class LiveRoomDataPropertyChangeEvent;

/// The presenter. Makes room for a shared desktop and for movies, and says so.
class LivePresenterSeatComponent final : public LiveUserSeatComponent {
protected:
    [[nodiscard]] std::shared_ptr<VideoComponentModel> createModel() const override;
    [[nodiscard]] std::shared_ptr<QZContainer> createVideoDisablePanel() const override;
    void modelAddEventListener() override;

    [[nodiscard]] bool enableShowVideo() const override;
    [[nodiscard]] QString terminatedVideoAnnounce() const override;

    void willPlayStreamHandler() override { startLoadingStatus(); }
    void didUpdateUserDataHandler() override;

private:
    void didSwitchBitrate();
    void didChangeReconverting(LiveRoomDataPropertyChangeEvent& event);
    [[nodiscard]] bool isReplaced() const;
};

}  // namespace aulivo
