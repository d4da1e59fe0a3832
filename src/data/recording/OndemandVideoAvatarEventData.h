#pragma once

#include "data/recording/OndemandEventData.h"
#include "data/video/VideoAvatarData.h"

namespace aulivo {

/// Another picture stands in for the presenter's video.
class OndemandVideoAvatarEventData final : public OndemandEventData {
public:
    explicit OndemandVideoAvatarEventData(const Value& args) : OndemandEventData(args)
    {
        // A missing type leaves the one that a new VideoAvatarData has.
        if (!args[2].isNothing())
            data->type = args[2].toInt32();
        data->image = wire::text(args[3]);
    }

    // Made before the constructor body runs, which then fills it; only the pointer is const.
    const std::shared_ptr<VideoAvatarData> data = make<VideoAvatarData>();
};

}  // namespace aulivo
