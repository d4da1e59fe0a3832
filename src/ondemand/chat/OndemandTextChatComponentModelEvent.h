#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The chat of a recording begins anew; what follows has not been told before.
class OndemandTextChatComponentModelEvent final : public EventClass<OndemandTextChatComponentModelEvent> {
public:
    static inline const QString DID_INIT_CHAT_MESSAGE = u"didInitChatMessage"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
