#pragma once

#include "components/video/UserSeatComponent.h"
#include "ondemand/video/OndemandVideoComponentModel.h"

namespace aulivo {

/// A seat in the room of a recording.
class OndemandUserSeatComponent : public UserSeatComponent {
public:
    /// The recording is about to be played at another speed, which has files of its own.
    void switchSpeedStream(const std::vector<OndemandStreamData>& current, const std::vector<OndemandStreamData>& next)
    {
        std::static_pointer_cast<OndemandVideoComponentModel>(model)->switchSpeedStream(current, next);
    }

protected:
    /// The picture goes on when only the person changes.
    void didUpdateUserDataHandler() override
    {
        followUser();
        update();
    }
};

}  // namespace aulivo
