#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What the user does in the window for a chat message.
class LiveInputTextChatModalViewContentEvent final : public EventClass<LiveInputTextChatModalViewContentEvent> {
public:
    static inline const QString WILL_SEND_CHAT_MESSAGE = u"willSendChatMessage"_s;  ///< the text
    static inline const QString CLOSE_WINDOW = u"closeWindow"_s;

    using EventClass::EventClass;

    [[nodiscard]] QString text() const { return value().toText(); }
};

}  // namespace aulivo
