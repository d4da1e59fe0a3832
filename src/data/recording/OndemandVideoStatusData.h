#pragma once

#include "data/recording/OndemandEventData.h"
#include "data/wire.h"

namespace aulivo {

/// Somebody's sound, or sound and video, go off or on.
class OndemandVideoStatusData final : public OndemandEventData {
public:
    explicit OndemandVideoStatusData(const Value& args)
        : OndemandEventData(args), userName(wire::text(args[2])), flg(args[3].truth())
    {
    }

    const QString userName;  ///< the uid
    const bool flg;          ///< off
};

}  // namespace aulivo
