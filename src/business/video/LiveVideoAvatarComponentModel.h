#pragma once

#include "business/video/VideoAvatarComponentModel.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// As the hosts of the live seminar choose it.
class LiveVideoAvatarComponentModel final : public Singleton<LiveVideoAvatarComponentModel, VideoAvatarComponentModel> {
public:
    using Singleton::Singleton;

    void destroy() override;

protected:
    void initialize() override;
};

}  // namespace aulivo
