/*
 * Gives each property of LiveRoomDataManager the event type under which its changes are announced.
 * The room hands one of these constants to every Property it builds, and listeners register with
 * the same constant. LiveRoomUpdater listens to many of them and passes those events on to the
 * LiveCore, so a new type reaches the core's listeners only when it is added to that list too.
 */
#pragma once

#include "data/PropertyChangeEvent.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// Something about the live room has changed; the type says what.
class LiveRoomDataPropertyChangeEvent final : public EventClass<LiveRoomDataPropertyChangeEvent, PropertyChangeEvent> {
public:
    static inline const QString DID_CHANGE_LOGINED = QStringLiteral("didChangeLogined");
    static inline const QString DID_CHANGE_PUBLISHING = QStringLiteral("didChangePublishing");
    static inline const QString DID_CHANGE_RECORDING = QStringLiteral("didChangeRecording");
    static inline const QString DID_CHANGE_KEEP_ALIVE = QStringLiteral("didChangeKeepAlive");
    static inline const QString DID_CHANGE_RECEIVING = QStringLiteral("didChangeReceiving");
    // Sent on every set, even when the number stays the same, so a listener must cope with
    // repeats.
    static inline const QString DID_CHANGE_ASSIGNED_INTERFACE = QStringLiteral("didChangeAssignedInterface");
    static inline const QString DID_CHANGE_AUDIENCE_REMARK_PERMISSION =
        QStringLiteral("didChangeAudienceRemarkPermission");
    // The spelling is part of the value; a listener that writes the text by hand must match it
    // exactly.
    static inline const QString DID_CHANGE_PERTICIPANTS_LENGTH_OPENED =
        QStringLiteral("didChangePerticipantsLengthOpened");
    static inline const QString DID_CHANGE_QUICK_ENQUETE_OPENED = QStringLiteral("didChangeQuickEnqueteOpened");
    static inline const QString DID_CHANGE_LINK_PERMISSION = QStringLiteral("didChangeLinkPermission");
    static inline const QString DID_CHANGE_PRINT_PERMISSION = QStringLiteral("didChangePrintPermission");
    static inline const QString DID_CHANGE_SELECTED_RESEARCH_KEY = QStringLiteral("didChangeSelectedResearchKey");
    static inline const QString DID_CHANGE_SOCIAL_STREAM_PERMISSION = QStringLiteral("didChangeSocialStreamPermission");
    static inline const QString DID_CHANGE_FMLE_ORIGIN_KEY = QStringLiteral("didChangeFMLEOriginKey");
    static inline const QString DID_CHANGE_AUDIENCE_LENGTH = QStringLiteral("didChangeAudienceLength");
    static inline const QString DID_CHANGE_REQUESTING_REMARK_AUDIENCE_LENGTH =
        QStringLiteral("didChangeRequestingRemarkAudienceLength");
    // Not among the types that LiveRoomUpdater passes on; who needs it must listen to the room
    // itself.
    static inline const QString DID_CHANGE_EDGE_INFO = QStringLiteral("didChangeEdgeInfo");
    static inline const QString DID_CHANGE_DISABLE_PRESENTER_AUDIO_VIDEO =
        QStringLiteral("didChangeDisablePresenterAudioVideo");
    static inline const QString DID_CHANGE_RECONVERTING_PRESENTER_VIDEO =
        QStringLiteral("didChangeReconvertingPresenterVideo");
    // The time that `initialize` puts in is set silently, so this type doesn't report it.
    static inline const QString DID_CHANGE_STANDARD_TIME = QStringLiteral("didChangeStandardTime");
    static inline const QString DID_CHANGE_AUDIO_SEMINAR_MODE = QStringLiteral("didChangeAudioSeminarMode");
    // Sound alone; picture and sound together have their own type, so the two flags change
    // independently.
    static inline const QString DID_CHANGE_DISABLE_PRESENTER_AUDIO = QStringLiteral("didChangeDisablePresenterAudio");

    using EventClass::EventClass;
};

}  // namespace aulivo
