#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Somebody was banned from the chat, or may chat again. The value is the pid.
class TextChatProhibitUserEvent final : public EventClass<TextChatProhibitUserEvent> {
public:
    static inline const QString ADD_PROHIBIT_USER = u"addProhibitUser"_s;
    static inline const QString REMOVE_PROHIBIT_USER = u"removeProhibitUser"_s;

    using EventClass::EventClass;

    [[nodiscard]] QString pid() const { return value().toText(); }
};

}  // namespace aulivo
