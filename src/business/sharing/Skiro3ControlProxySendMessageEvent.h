#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The sharing tool was told to do something.
class Skiro3ControlProxySendMessageEvent final : public EventClass<Skiro3ControlProxySendMessageEvent> {
public:
    static inline const QString DID_SEND_MESSAGE = u"didSendMessage"_s;

    explicit Skiro3ControlProxySendMessageEvent(const QString& sentMethodName)
        : EventClass(DID_SEND_MESSAGE, sentMethodName)
    {
    }

    [[nodiscard]] QString sentMethodName() const { return value().toText(); }
};

}  // namespace aulivo
