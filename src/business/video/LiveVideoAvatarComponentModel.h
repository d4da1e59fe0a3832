#pragma once

#include "business/LiveRoomModel.h"
#include "business/video/VideoAvatarComponentModel.h"

namespace aulivo {

/// As the hosts of the live seminar choose it.
class LiveVideoAvatarComponentModel final
    : public LiveRoomModel<LiveVideoAvatarComponentModel, VideoAvatarComponentModel> {
public:
    using LiveRoomModel::LiveRoomModel;

protected:
    void initialize() override;
};

}  // namespace aulivo
