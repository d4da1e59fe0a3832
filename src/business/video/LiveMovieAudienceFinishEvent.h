#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// How many of the audience have seen the whole movie.
class LiveMovieAudienceFinishEvent final : public EventClass<LiveMovieAudienceFinishEvent> {
public:
    static inline const QString NOTICE_FINISH_PLAYING_MOVIE = u"noticeFinishPlayingMovie"_s;

    LiveMovieAudienceFinishEvent(const QString& type, int finished, int total)
        : EventClass(type), finishAudienceCount(finished), totalAudienceCount(total)
    {
    }

    const int finishAudienceCount;
    const int totalAudienceCount;
};

}  // namespace aulivo
