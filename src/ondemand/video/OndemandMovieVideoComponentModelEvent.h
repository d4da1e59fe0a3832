#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Whether a movie is shown in the recording.
class OndemandMovieVideoComponentModelEvent final : public EventClass<OndemandMovieVideoComponentModelEvent> {
public:
    static inline const QString DID_START_MOVIE = u"didStartMovie"_s;
    static inline const QString DID_TERMINATE_MOVIE = u"didTerminateMovie"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
