#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Which recorded streams are to be seen now. Where in their files they stand then, the OndemandVideoDataManager knows.
class OndemandVideoDataManagerEvent final : public EventClass<OndemandVideoDataManagerEvent> {
public:
    // Another stream begins, or there is none any more
    static inline const QString DID_UPDATE_PRESENTER_STREAM = u"didUpdatePresenterStream"_s;
    static inline const QString DID_UPDATE_SPEAKER_STREAM = u"didUpdateSpeakerStream"_s;
    static inline const QString DID_UPDATE_SHARING_STREAM = u"didUpdateSharingStream"_s;
    static inline const QString DID_UPDATE_MOVIE_STREAM = u"didUpdateMovieStream"_s;

    // The same stream goes on elsewhere
    static inline const QString DID_SEEK_PRESENTER_STREAM = u"didSeekPresenterStream"_s;
    static inline const QString DID_SEEK_SPEAKER_STREAM = u"didSeekSpeakerStream"_s;
    static inline const QString DID_SEEK_SHARING_STREAM = u"didSeekSharingStream"_s;
    static inline const QString DID_SEEK_MOVIE_STREAM = u"didSeekMovieStream"_s;

    static inline const QString DID_PAUSE_MOVIE_STREAM = u"didPauseMovieStream"_s;  ///< follows update or seek

    // The same stream has somebody else on it
    static inline const QString DID_UPDATE_PRESENTER_UID = u"didUpdatePresenterUid"_s;
    static inline const QString DID_UPDATE_SPEAKER_UID = u"didUpdateSpeakerUid"_s;

    // The clock
    static inline const QString DID_START_STREAM = u"didStartStream"_s;
    static inline const QString DID_PAUSE_STREAM = u"didPauseStream"_s;

    // From the stream models
    static inline const QString DID_COMPLETE_PLAY_PRESENTER_STREAM = u"didCompletePlayPresenterStream"_s;  ///< it began
    static inline const QString WILL_SEEK_STREAM = u"willSeekStream"_s;  ///< its video was switched on

    using EventClass::EventClass;
};

}  // namespace aulivo
