#pragma once

#include "components/video/LiveUserSeatComponent.h"
#include "runtime/time/Pulse.h"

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
    void coverWhileDry();
    void didChangeReconverting(LiveRoomDataPropertyChangeEvent& event);
    [[nodiscard]] bool isReplaced() const;

    std::shared_ptr<Pulse> _drynessWatch = make<Pulse>(100);  // from the first change of bitrate on
};

}  // namespace aulivo
