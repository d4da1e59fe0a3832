#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Where playback of a recording is.
struct OndemandTimelineManagerData {
    int time = 0;   ///< milliseconds into the scene, never beyond its end
    int scene = 0;  ///< as recorded
};

/// What the clock of a recording tells. Whoever follows the recording advances on DID_CHANGE_TIMELINE from where it is
/// to that time. On DID_CHANGE_SCENE and DID_SEEK_PREV_TIMELINE it begins anew and replays the scene up to there; on
/// DID_SEEK_NEXT_TIMELINE it may do either.
class OndemandTimelineManagerEvent final : public EventClass<OndemandTimelineManagerEvent> {
public:
    static inline const QString DID_CHANGE_TIMELINE = u"didChangeTimeline"_s;
    static inline const QString WILL_CHANGE_SCENE = u"willChangeScene"_s;  ///< from there
    static inline const QString DID_CHANGE_SCENE = u"didChangeScene"_s;
    static inline const QString WILL_SEEK_TIMELINE = u"willSeekTimeline"_s;  ///< from there
    static inline const QString DID_SEEK_NEXT_TIMELINE = u"didSeekNextTimeline"_s;
    static inline const QString DID_SEEK_PREV_TIMELINE = u"didSeekPrevTimeline"_s;
    static inline const QString DID_START_TIMELINE = u"didStartTimeline"_s;
    static inline const QString DID_PAUSE_TIMELINE = u"didPauseTimeline"_s;  ///< `isPlaying` tells still how it was
    static inline const QString DID_CHANGE_SPEED_PLAYBACK = u"didChangeSpeedPlayback"_s;
    static inline const QString DID_COMPLETE_PLAY_SCENE = u"didCompletePlayScene"_s;
    static inline const QString DID_ERROR_CHANGE_SCENE = u"didErrorChangeScene"_s;
    static inline const QString DID_ERROR_SEEK_TIMELINE = u"didErrorSeekTimeline"_s;

    OndemandTimelineManagerEvent(const QString& type, OndemandTimelineManagerData position)
        : EventClass(type), _position(position)
    {
    }

    [[nodiscard]] int time() const { return _position.time; }
    [[nodiscard]] int scene() const { return _position.scene; }

private:
    OndemandTimelineManagerData _position;
};

}  // namespace aulivo
