/*
 * Holds one entry about a user and the chat ban, read from a record by create, together with the
 * mode texts it can be compared with.
 */
#pragma once

#include "data/wire.h"

namespace aulivo {

/// Somebody is barred from the chat, or no longer.
class ProhibitChatData final : public Object {
public:
    // Modes
    static inline const QString ADD = u"add"_s;
    static inline const QString INSERT = u"insert"_s;
    static inline const QString REMOVE = u"remove"_s;
    static inline const QString EJECT = u"eject"_s;

    static std::shared_ptr<ProhibitChatData> create(const Value& data)  ///< none without a record
    {
        if (!data.isRecord())
            return nullptr;
        auto entry = make<ProhibitChatData>();
        // The mode is kept as sent and not checked against the four constants, so code that
        // branches on it must expect other texts, too.
        entry->mode = wire::text(data["mode"]);
        entry->targetUserName = wire::text(data["uid"]);
        entry->publishId = wire::text(data["pid"]);
        entry->seminarUserId = wire::text(data["sid"]);
        return entry;
    }

    QString mode;
    QString targetUserName;
    QString publishId;
    QString seminarUserId;
};

}  // namespace aulivo
