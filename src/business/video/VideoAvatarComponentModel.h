#pragma once

#include "business/video/VideoAvatarComponentModelEvent.h"
#include "data/ComponentModel.h"

namespace aulivo {

/// What is shown while the presenter's video is off. Dispatches VideoAvatarComponentModelEvents.
class VideoAvatarComponentModel : public ComponentModel {
public:
    /// Never none.
    [[nodiscard]] const std::shared_ptr<VideoAvatarData>& presenterAvatarData() const { return _avatar; }
    void setPresenterAvatarData(const std::shared_ptr<VideoAvatarData>& avatar)  ///< none: as before
    {
        if (!avatar || avatar->equal(*_avatar))
            return;
        _avatar = avatar;
        dispatchEvent(make<VideoAvatarComponentModelEvent>(
            VideoAvatarComponentModelEvent::DID_CHANGE_PRESENTER_VIDEO_AVATAR, avatar));
    }

private:
    std::shared_ptr<VideoAvatarData> _avatar = make<VideoAvatarData>();
};

}  // namespace aulivo
