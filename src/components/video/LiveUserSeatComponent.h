#pragma once

#include "components/video/UserSeatComponent.h"
#include "runtime/time/Pulse.h"

namespace aulivo {

class VideoHideSpinner;

/// A seat of the live room. A picture that is still on its way is covered for as long as its buffer fills, unless its
/// stream was made ready ahead. So is one that has run dry. One that can't be played is asked for again.
class LiveUserSeatComponent : public UserSeatComponent {
public:
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    void modelAddEventListener() override;

    [[nodiscard]] bool enableShowVideo() const override;
    [[nodiscard]] bool isShowVideoDisablePanel() const override;
    [[nodiscard]] bool isShowVideoMutePanel() const override;
    void willPlayStreamHandler() override;
    void didPlayStreamHandler() override;
    void didReceiveVideoHandler() override;
    void didErrorPlayStreamHandler() override;

    [[nodiscard]] static bool isOnAir();
    virtual void startLoadingStatus();
    void finishLoadingStatus();
    void coverWhileAwaited();
    std::shared_ptr<VideoHideSpinner> spinner;

private:
    void didChangePublishingHandler();
    [[nodiscard]] int loadingDuration() const;  ///< milliseconds
    void coverFor(int ms);

    bool _isExclusionLoadingClip = false;  // the next stream plays already
    bool _isReceivingPicture = false;
    std::shared_ptr<Timer> _loadingDelayTimer = make<Timer>(1000, 1);
    std::shared_ptr<Pulse> _delayWatch = make<Pulse>(100);
};

}  // namespace aulivo
