/*
 * Hands the list of encoders to listeners after each answer about their state.
 */
#pragma once

#include "business/video/FMLEProfile.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// The list of external encoders is new.
class FMLEControlModelEvent final : public EventClass<FMLEControlModelEvent> {
public:
    static inline const QString DID_ACCEPT_FMLE_STATS = u"didAcceptFMLEStats"_s;

    explicit FMLEControlModelEvent(FMLEProfiles profiles)
        : EventClass(DID_ACCEPT_FMLE_STATS), _profiles(std::move(profiles))
    {
    }

    [[nodiscard]] const FMLEProfiles& fmleProfiles() const { return _profiles; }

private:
    // The vector is a copy, but the profiles in it are shared with the model, so a later change of
    // activation shows here too.
    FMLEProfiles _profiles;
};

}  // namespace aulivo
