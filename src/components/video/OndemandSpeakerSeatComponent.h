/*
 * Gives a recording's seat the speaker's model; listeners, layers and what is seen come from the
 * base classes, whose initialize() calls createModel().
 */
#pragma once

#include "components/video/OndemandUserSeatComponent.h"
#include "ondemand/video/OndemandSpeakerVideoComponentModel.h"

namespace aulivo {

/// The speaker of a recording.
class OndemandSpeakerSeatComponent final : public OndemandUserSeatComponent {
protected:
    [[nodiscard]] std::shared_ptr<VideoComponentModel> createModel() const override
    {
        return make<OndemandSpeakerVideoComponentModel>();
    }
};

}  // namespace aulivo
