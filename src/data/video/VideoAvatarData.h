#pragma once

#include "data/wire.h"

namespace aulivo {

/// The picture shown in place of a participant's video.
class VideoAvatarData final : public Object {
public:
    enum Type : int { HUMANOID = 1, BLACK = 2, CUSTOM_IMAGE = 3 };

    static std::shared_ptr<VideoAvatarData> create(const Value& value)  ///< the default one unless both keys are there
    {
        auto avatar = make<VideoAvatarData>();
        if (value.has("type") && value.has("image")) {
            avatar->type = value["type"].toInt32();
            avatar->image = wire::text(value["image"]);
        }
        return avatar;
    }

    [[nodiscard]] Value toValue() const { return Value::record({{u"type"_s, type}, {u"image"_s, image}}); }
    [[nodiscard]] bool equal(const VideoAvatarData& other) const { return type == other.type && image == other.image; }

    int type = HUMANOID;
    QString image;  ///< of CUSTOM_IMAGE
};

}  // namespace aulivo
