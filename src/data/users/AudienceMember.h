#pragma once

#include "data/wire.h"

namespace aulivo {

/// One member of the audience in the lists that hosts get.
struct AudienceMember {
    QString uid;  ///< the shown name
    QString pid;  ///< the publish stream id
    QString sid;  ///< the seminar user id; null: unknown
    // Only of those who were searched for
    Value mobile;
    Value playerVersion;

    static AudienceMember create(const Value& row)  ///< of [uid, pid, sid, mobile, playerVersion]
    {
        return {wire::text(row[0]), wire::text(row[1]), wire::text(row[2]), row[3], row[4]};
    }

    [[nodiscard]] bool isSame(const AudienceMember& other) const
    {
        return uid == other.uid && pid == other.pid && sid == other.sid;
    }
};

}  // namespace aulivo
