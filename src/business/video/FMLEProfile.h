#pragma once

#include "data/wire.h"

namespace aulivo {

/// An external encoder of the seminar.
class FMLEProfile final : public Object {
public:
    explicit FMLEProfile(const Value& status)
        : fmleId(wire::text(status["id"])),
          streamLength(status["streamLength"].toUInt32()),
          activation(status["activation"].truth())
    {
    }

    const QString fmleId;
    const std::uint32_t streamLength;  ///< how many streams it publishes
    bool activation;                   ///< it publishes into the seminar
};

using FMLEProfiles = std::vector<std::shared_ptr<FMLEProfile>>;

}  // namespace aulivo
