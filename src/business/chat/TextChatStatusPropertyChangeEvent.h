/*
 * Names the changes in chat rights that the status manager reports and its models pass on.
 */
#pragma once

#include "data/PropertyChangeEvent.h"

namespace aulivo {

/// Who may chat has changed.
class TextChatStatusPropertyChangeEvent final
    : public EventClass<TextChatStatusPropertyChangeEvent, PropertyChangeEvent> {
public:
    static inline const QString DID_UPDATE_PERMITTED = u"didUpdatePermitted"_s;
    static inline const QString DID_UPDATE_CLOSED_MODE = u"didUpdateClosedMode"_s;
    static inline const QString DID_UPDATE_PROHIBITED = u"didUpdateProhibited"_s;
    // Carries the whole list before and after the change, where the others concern a single flag.
    static inline const QString DID_UPDATE_PROHIBITED_CHAT_LIST = u"didUpdateProhibitedChatList"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
