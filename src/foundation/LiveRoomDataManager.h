#pragma once

#include "data/ObservableRecord.h"
#include "foundation/LiveRoomDataPropertyChangeEvent.h"
#include "net/relay/LiveCdnTroubleInfo.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// The state of the live room that the user is in. Keeps its values after the seminar, until `initialize`.
class LiveRoomDataManager final
    : public Singleton<LiveRoomDataManager, ObservableRecord<LiveRoomDataPropertyChangeEvent>> {
    using Changed = LiveRoomDataPropertyChangeEvent;

public:
    using Singleton::Singleton;

    void initialize() override;  ///< for the next seminar; tells nobody

    // Where the session stands
    Property<bool> logined{*this, "logined", Changed::DID_CHANGE_LOGINED};           ///< the join is over
    Property<bool> keepAlive{*this, "keepAlive", Changed::DID_CHANGE_KEEP_ALIVE};    ///< all that is vital speaks
    Property<bool> receiving{*this, "receiving", Changed::DID_CHANGE_RECEIVING};     ///< streams can come
    Property<bool> publishing{*this, "publishing", Changed::DID_CHANGE_PUBLISHING};  ///< the presenter is on air
    Property<bool> recording{*this, "recording", Changed::DID_CHANGE_RECORDING};     ///< the seminar is recorded
    Property<std::optional<Date>> standardTime{*this, "standardTime", Changed::DID_CHANGE_STANDARD_TIME};
    /// What the server last said about edges, or none.
    Property<std::shared_ptr<LiveCdnTroubleInfo>> edgeInfo{*this, "edgeInfo", Changed::DID_CHANGE_EDGE_INFO};
    Property<std::uint32_t> audienceLength{*this, "audienceLength", Changed::DID_CHANGE_AUDIENCE_LENGTH};
    /// How many wait to speak.
    Property<std::uint32_t> requestingRemarkAudienceLength{*this, "requestingRemarkAudienceLength",
                                                           Changed::DID_CHANGE_REQUESTING_REMARK_AUDIENCE_LENGTH};

    // What the hosts show to the audience and allow it
    /// The number of the layout; 0: none. Announced each time, also when it stays.
    Property<std::int32_t> assignedInterface{*this, "assignedInterface", Changed::DID_CHANGE_ASSIGNED_INTERFACE,
                                             Announce::EverySet};
    Property<bool> isPerticipantsLengthOpened{*this, "isPerticipantsLengthOpened",
                                              Changed::DID_CHANGE_PERTICIPANTS_LENGTH_OPENED};
    Property<bool> isQuickEnqueteOpened{*this, "isQuickEnqueteOpened", Changed::DID_CHANGE_QUICK_ENQUETE_OPENED};
    /// The key of the running questionnaire; empty or none without one.
    Property<std::optional<QString>> selectedResearchKey{
        *this, "selectedResearchKey", Changed::DID_CHANGE_SELECTED_RESEARCH_KEY, Announce::Changes, QString()};
    /// To ask for the floor.
    Property<bool> audienceRemarkPermission{*this, "audienceRemarkPermission",
                                            Changed::DID_CHANGE_AUDIENCE_REMARK_PERMISSION};
    /// To leave the presenter's whiteboard page.
    Property<bool> linkPermission{*this, "linkPermission", Changed::DID_CHANGE_LINK_PERMISSION};
    Property<bool> printPermission{*this, "printPermission", Changed::DID_CHANGE_PRINT_PERMISSION};
    Property<bool> socialStreamPermission{*this, "socialStreamPermission",
                                          Changed::DID_CHANGE_SOCIAL_STREAM_PERMISSION};

    // The presenter's picture and sound
    Property<bool> disabledPresenterAV{*this, "disabledPresenterAV", Changed::DID_CHANGE_DISABLE_PRESENTER_AUDIO_VIDEO};
    Property<bool> audioSeminarMode{*this, "audioSeminarMode", Changed::DID_CHANGE_AUDIO_SEMINAR_MODE};  ///< no picture
    Property<bool> disabledPresenterAudio{*this, "disabledPresenterAudio", Changed::DID_CHANGE_DISABLE_PRESENTER_AUDIO};
    Property<bool> reconvertingPresenterVideo{*this, "reconvertingPresenterVideo",
                                              Changed::DID_CHANGE_RECONVERTING_PRESENTER_VIDEO};
    /// The key of the external encoder's stream.
    Property<QString> fmleOriginKey{*this, "fmleOriginKey", Changed::DID_CHANGE_FMLE_ORIGIN_KEY};

private:
    bool _isNew = true;
};

}  // namespace aulivo
