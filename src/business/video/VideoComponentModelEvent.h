#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What the model behind a seat tells of its stream and of the user who is seen there.
class VideoComponentModelEvent final : public EventClass<VideoComponentModelEvent> {
public:
    // The value is the record, or none
    static inline const QString WILL_UPDATE_NET_STREAM = u"willUpdateNetStream"_s;  ///< the stream that goes
    static inline const QString DID_UPDATE_NET_STREAM = u"didUpdateNetStream"_s;    ///< the new one
    static inline const QString WILL_UPDATE_USER_DATA = u"willUpdateUserData"_s;
    static inline const QString DID_UPDATE_USER_DATA = u"didUpdateUserData"_s;

    // The value is the stream
    static inline const QString WILL_PLAY_STREAM = u"willPlayStream"_s;
    static inline const QString DID_PLAY_STREAM = u"didPlayStream"_s;
    static inline const QString DID_USE_READY_STREAM = u"didUseReadyStream"_s;  ///< it was prepared and plays already
    static inline const QString WILL_STOP_STREAM = u"willStopStream"_s;

    static inline const QString DID_ERROR_PLAY_STREAM = u"didErrorPlayStream"_s;  ///< the value is its StatusEvent

    // The value is {bitRate, resolution, manualMode}
    static inline const QString WILL_CHANGE_BIT_RATE = u"willChangeBitRate"_s;
    static inline const QString DID_CHANGE_BIT_RATE = u"didChangeBitRate"_s;

    // Without a value
    static inline const QString DID_STOP_STREAM = u"didStopStream"_s;
    static inline const QString DID_PLAY_COMPLETE = u"didPlayComplete"_s;  ///< a recording or movie is over
    static inline const QString DID_RECEIVE_VIDEO = u"didReceiveVideo"_s;
    static inline const QString DID_UNRECEIVE_VIDEO = u"didUnreceiveVideo"_s;
    static inline const QString DID_RECEIVE_AUDIO = u"didReceiveAudio"_s;
    static inline const QString DID_UNRECEIVE_AUDIO = u"didUnreceiveAudio"_s;
    static inline const QString DID_ERROR_INVALID_ARGUMENTS_TO_PLAY_STREAM =
        u"didErrorInvalidArgumentsToPlayStream"_s;  ///< there is no stream, or no user
    static inline const QString DID_ERROR_INVALID_ARGUMENTS_TO_STOP_STREAM =
        u"didErrorInvalidArgumentsToStopStream"_s;  ///< there is no stream

    using EventClass::EventClass;
};

}  // namespace aulivo
