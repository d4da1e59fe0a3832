#pragma once

#include "components/video/UserSeatComponent.h"

namespace aulivo {

class VideoHideSpinner;

/// A seat of the live room. A picture that is still on its way is covered for as long as its buffer fills; a stream
/// that can't be played is asked for again.
class LiveUserSeatComponent : public UserSeatComponent {
public:
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

    [[nodiscard]] bool enableShowVideo() const override;
    [[nodiscard]] bool isShowVideoDisablePanel() const override;
    [[nodiscard]] bool isShowVideoMutePanel() const override;
    void willPlayStreamHandler() override;
    void didPlayStreamHandler() override;
    void didReceiveVideoHandler() override;
    void didErrorPlayStreamHandler() override;
    virtual void didChangePublishingHandler();

    [[nodiscard]] static bool isOnAir();
    [[nodiscard]] virtual int loadingDuration() const;  ///< milliseconds
    virtual void startLoadingStatus();
    void finishLoadingStatus();
    std::shared_ptr<VideoHideSpinner> spinner;

private:
    std::shared_ptr<Timer> _loadingDelayTimer = make<Timer>(1000, 1);
};

}  // namespace aulivo
