#pragma once

#include "runtime/event/ErrorEvent.h"

namespace aulivo {

/// The sharing tool should have been told something, but that couldn't be sent.
class Skiro3ControlProxySendMessageErrorEvent final
    : public EventClass<Skiro3ControlProxySendMessageErrorEvent, ErrorEvent> {
public:
    static inline const QString DID_FAILED_SENDING_MESSAGE = u"didFailedSendingMessage"_s;

    explicit Skiro3ControlProxySendMessageErrorEvent(QString sentMethodName)
        : EventClass(DID_FAILED_SENDING_MESSAGE, {}), _sentMethodName(std::move(sentMethodName))
    {
    }

    [[nodiscard]] const QString& sentMethodName() const { return _sentMethodName; }

private:
    QString _sentMethodName;
};

}  // namespace aulivo
