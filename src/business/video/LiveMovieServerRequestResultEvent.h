/*
 * Gives each outcome of a host's movie command an event type of its own, so that listeners can
 * pick the outcomes they handle. LiveMovieControlModel chooses the type from the center's number,
 * 1 for success and negative ones for refusals.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What the center has made of a host's movie command.
class LiveMovieServerRequestResultEvent final : public EventClass<LiveMovieServerRequestResultEvent> {
public:
    // The seven play results also answer startSeminarAndMovie.
    static inline const QString PLAY_SUCCESS = u"playSuccess"_s;
    static inline const QString PLAY_ERROR_INVALID_HASH = u"playErrorInvalidHash"_s;  ///< there is no such movie
    static inline const QString PLAY_ERROR_ALREADY_PLAYED = u"playErrorAlreadyPlayed"_s;
    static inline const QString PLAY_ERROR_INVALID_DURATION = u"playErrorInvalidDuration"_s;
    static inline const QString PLAY_ERROR_EXISTS_SPEAKER = u"playErrorExistsSpeaker"_s;
    static inline const QString PLAY_ERROR_DURING_SHARING = u"playErrorDuringSharing"_s;
    static inline const QString PLAY_ERROR_NOT_PUBLISHING = u"playErrorNotPublishing"_s;
    // Pausing and stopping know a single refusal each, number -1.
    static inline const QString PAUSE_SUCCESS = u"pauseSuccess"_s;
    static inline const QString PAUSE_ERROR_NOT_PLAYING = u"pauseErrorNotPlaying"_s;
    static inline const QString STOP_SUCCESS = u"stopSuccess"_s;
    static inline const QString STOP_ERROR_ALREADY_STOPPED = u"stopErrorAlreadyStopped"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
