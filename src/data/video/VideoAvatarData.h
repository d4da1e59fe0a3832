#pragma once

#include "data/wire.h"

namespace aulivo {

/// The picture shown in place of a participant's video.
class VideoAvatarData final : public Object {
public:
    static std::shared_ptr<VideoAvatarData> create(const Value& value)  ///< the default one unless both keys are there
    {
        auto avatar = make<VideoAvatarData>();
        if (value.has("type") && value.has("image")) {
            avatar->type = value["type"].toInt32();
            avatar->image = wire::text(value["image"]);
        }
        return avatar;
    }

    int type = 1;
    QString image;
};

}  // namespace aulivo
