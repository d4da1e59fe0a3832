#pragma once

#include "data/video/VideoAvatarData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// Another picture takes the place of the presenter's video. The value is its VideoAvatarData.
class VideoAvatarComponentModelEvent final : public EventClass<VideoAvatarComponentModelEvent> {
public:
    static inline const QString DID_CHANGE_PRESENTER_VIDEO_AVATAR = u"didChangePresenterVideoAvatar"_s;

    using EventClass::EventClass;

    [[nodiscard]] std::shared_ptr<VideoAvatarData> data() const { return value().toObject<VideoAvatarData>(); }
};

}  // namespace aulivo
