#pragma once

#include "business/video/FMLEProfile.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// The external encoder that was asked for publishes into the seminar.
class FMLECompletePublishEvent final : public EventClass<FMLECompletePublishEvent> {
public:
    static inline const QString DID_COMPLETE_PUBLISH_FMLE = u"didCompletePublishFMLE"_s;

    explicit FMLECompletePublishEvent(const std::shared_ptr<FMLEProfile>& profile)
        : EventClass(DID_COMPLETE_PUBLISH_FMLE, profile)
    {
    }

    [[nodiscard]] std::shared_ptr<FMLEProfile> fmleProfile() const  ///< none for one that the list doesn't have
    {
        return value().toObject<FMLEProfile>();
    }
};

}  // namespace aulivo
