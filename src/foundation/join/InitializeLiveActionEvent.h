/*
 * Names the stages in which a room's state arrives: one event type for the start, one for the end,
 * and between them one for each part that has been received. The types are plain texts, and a
 * listener tells the stages apart by them. The constructors are the inherited ones, so an event of
 * this class carries what its base gives it and has no fields of its own.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// How much of the room's state has arrived.
class InitializeLiveActionEvent final : public EventClass<InitializeLiveActionEvent> {
public:
    static inline const QString WILL_START_INITIALIZE_SEMINAR_ACTION = u"wllStartInitializeSeminarAction"_s;
    static inline const QString DID_RECEIVE_PROHIBIT_CHAT_LIST = u"didReceiveProhibitChatList"_s;
    static inline const QString DID_RECEIVE_RANDOMPLAY_LIST = u"didReceiveRandomPlayList"_s;
    static inline const QString DID_RECEIVE_QUICK_ENQUETE_STATUS = u"didReceiveQuickEnqueteStatus"_s;
    static inline const QString DID_RECEIVE_ROOM_STATUS = u"didReceiveRoomStatus"_s;
    static inline const QString DID_RECEIVE_AUDIENCE_LENGTH = u"didReceiveAudienceLength"_s;
    static inline const QString DID_RECEIVE_REQUESTING_REMARK_LENGTH = u"didReceiveRequestingRemarkLength"_s;
    static inline const QString DID_RECEIVE_CURRENTSPEAKER = u"didReceiveCurrentSpeaker"_s;
    static inline const QString DID_RECEIVE_CURRENT_PRESENTER = u"didReceiveCurrentPresenter"_s;
    static inline const QString DID_END_INITIALIZE_SEMINAR_ACTION = u"didEndInitializeSeminarAction"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
