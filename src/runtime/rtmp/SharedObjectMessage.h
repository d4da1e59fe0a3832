#pragma once

#include <vector>

#include "runtime/amf/AmfVersion.h"
#include "runtime/rtmp/RtmpMessage.h"
#include "runtime/value/Value.h"

namespace aulivo {

/// What client and server tell each other about one shared object.
struct SharedObjectMessage {
    enum class EventType : std::uint8_t {
        Use = 1,
        Release = 2,
        Change = 4,
        Success = 5,
        Status = 7,
        Clear = 8,
        Remove = 9,
        UseSuccess = 11,
    };

    struct Event {
        EventType type = EventType::Use;
        std::vector<Value::Entry> changes;  ///< of Change
        QString text;                       ///< the key of Success and Remove, the code of Status
    };

    QString name;
    std::uint32_t version = 0;
    bool isPersistent = false;
    std::vector<Event> events;

    [[nodiscard]] static SharedObjectMessage decode(const RtmpMessage& message);  ///< throws Error on broken ones
    [[nodiscard]] static QString nameIn(const RtmpMessage& message);              ///< likewise
    [[nodiscard]] RtmpMessage encode(AmfVersion amf) const;  ///< what clients say, which has no content
};

}  // namespace aulivo
