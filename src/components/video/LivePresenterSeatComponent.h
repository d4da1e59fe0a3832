#pragma once

#include "components/video/LiveUserSeatComponent.h"

namespace aulivo {

class LiveRoomDataPropertyChangeEvent;

/// The presenter. Makes room for a shared desktop and for movies, and says so.
class LivePresenterSeatComponent final : public LiveUserSeatComponent {
public:
    void destroy() override;

protected:
    void initialize() override;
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
    void wipeFormerPicture();
    [[nodiscard]] bool isReplaced() const;

    std::shared_ptr<Timer> _showsFormer = make<Timer>(3000);  // runs while the one before may still be seen
};

}  // namespace aulivo
