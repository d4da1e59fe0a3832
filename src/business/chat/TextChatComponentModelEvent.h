#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What a chat tells its views. Most carry the ChatMessageData that they are about.
class TextChatComponentModelEvent final : public EventClass<TextChatComponentModelEvent> {
public:
    /// Or, when several went, the list of those that are left.
    static inline const QString DID_ACCEPT_CHAT_MESSAGE = u"didAcceptChatMessage"_s;
    static inline const QString DID_UPDATE_MAX_PRESERVED_MESSAGE_LENGTH = u"didUpdateMaxPreservedMessageLength"_s;

    // The own messages
    static inline const QString WILL_SEND_MESSAGE = u"willSendMessage"_s;
    static inline const QString DID_ERROR_PERMISSION_SENDING_MESSAGE = u"didErrorPermissionSendingMessage"_s;
    static inline const QString DID_ERROR_INCLUDE_INVALID_CHARACTER = u"didErrorIncludeInvalidCharacter"_s;
    static inline const QString DID_ERROR_VALIDATION_SENDING_MESSAGE_LENGTH =
        u"didErrorValidationSendingMessageLength"_s;
    static inline const QString DID_ERROR_REPEATED_SENDING_MESSAGE = u"didErrorRepeatedSendingMessage"_s;
    static inline const QString DID_REMOVE_RESTRICTION_REPEATED_SENDING_MESSAGE =
        u"didRemoveRestrictionRepeatedSendingMessage"_s;
    static inline const QString DID_ERROR_SENDING_MESSAGE_WHILE_DISCONNECTING =
        u"didErrorSendingMessageWhileDisconnecting"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
