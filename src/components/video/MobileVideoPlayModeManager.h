#pragma once

#include "business/video/VideoPlayModeManager.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// The user's switches for video and sound. No stream brings video for which the present layout has no place.
class MobileVideoPlayModeManager final : public Singleton<MobileVideoPlayModeManager, VideoPlayModeManager> {
public:
    using Singleton::Singleton;

    [[nodiscard]] bool staticReceiveUserVideo() const override;
    [[nodiscard]] bool staticReceiveSharingVideo() const override;
    [[nodiscard]] bool staticReceiveMovieVideo() const override;

protected:
    void initialize() override;
};

}  // namespace aulivo
