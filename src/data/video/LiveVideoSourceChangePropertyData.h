#pragma once

#include "data/wire.h"

namespace aulivo {

/// A mode of the presenter has changed; the event's name says which.
class LiveVideoSourceChangePropertyData final : public Object {
public:
    static std::shared_ptr<LiveVideoSourceChangePropertyData> create(const Value& list)  ///< of [pid, mode]
    {
        auto change = make<LiveVideoSourceChangePropertyData>();
        change->pid = wire::text(list[0]);
        change->newMode = list[1].truth();
        return change;
    }

    QString pid;
    bool newMode = false;
};

}  // namespace aulivo
