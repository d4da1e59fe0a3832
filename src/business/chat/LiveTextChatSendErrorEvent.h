#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Somebody who only observes the seminar has tried to chat.
class LiveTextChatSendErrorEvent final : public EventClass<LiveTextChatSendErrorEvent> {
public:
    static inline const QString IS_OBSERVER = u"isObserver"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
