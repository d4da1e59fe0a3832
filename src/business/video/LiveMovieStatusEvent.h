#pragma once

#include "data/video/MoviePlayData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// The movie in the live seminar has begun, was paused, and so on. The value is its present MoviePlayData.
class LiveMovieStatusEvent final : public EventClass<LiveMovieStatusEvent> {
public:
    static inline const QString DID_START_MOVIE = u"didStartMovie"_s;
    static inline const QString DID_PAUSE_MOVIE = u"didPauseMovie"_s;
    static inline const QString DID_FINISH_MOVIE = u"didFinishMovie"_s;             ///< it has been played to its end
    static inline const QString DID_TERMINATE_MOVIE = u"didTerminateMovie"_s;       ///< there is none any more
    static inline const QString DID_SUCCESS_GET_STATUS = u"didSuccessGetStatus"_s;  ///< as was asked for

    using EventClass::EventClass;

    [[nodiscard]] std::shared_ptr<MoviePlayData> movieData() const { return value().toObject<MoviePlayData>(); }
};

}  // namespace aulivo
