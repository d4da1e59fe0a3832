#pragma once

#include "ondemand/timeline/OndemandTimelineManagerEvent.h"
#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class OndemandStartPositionData;

/// The one clock of a recording: streams, board, chat and chapters follow its events; it follows nobody. It counts the
/// time within one scene and stops at the end of that; who moves on to the next scene is the session. Scenes are
/// counted as they were recorded.
class OndemandTimelineManager final : public Singleton<OndemandTimelineManager, EventSource> {
public:
    using Singleton::Singleton;

    void init();  ///< at the start of everything, paused, at normal speed; tells nobody

    /// In milliseconds; beyond the end of a scene that is over.
    [[nodiscard]] int currentTime() const { return static_cast<int>(_time); }
    [[nodiscard]] int currentScene() const { return _scene; }
    [[nodiscard]] bool isPlaying() const { return _isPlaying; }

    void start();                                                ///< goes on from where it is
    void start(const OndemandStartPositionData& startPosition);  ///< an invalid one: the first scene that is played
    void pause();
    // These always leave the clock playing, unless there is no such time or scene
    void seek(int seekTime);
    void changeScene(int sceneIndex, int seekTime = 0);

    /// Goes back to that time and rests there until `goOn`: the streams lag behind. Whoever starts, pauses or moves it
    /// meanwhile knows better.
    void waitAt(int time);
    void goOn();
    [[nodiscard]] bool isWaiting() const { return _isWaiting; }
    void setHeld(bool isHeld) { _isHeld = isHeld; }  ///< time stands still for a moment, and nobody need hear of it

    [[nodiscard]] double playScale() const { return _playScale; }  ///< 2: twice as fast
    void setPlayScale(double scale);

private:
    using Event = OndemandTimelineManagerEvent;

    void tick();
    void update();
    void run();
    void rest(bool isWaiting);
    [[nodiscard]] double sceneLength() const;
    void submitStartLog() const;
    void tell(const QString& type);

    double _time = 0;
    int _scene = 0;
    bool _isPlaying = false;
    bool _isWaiting = false;
    bool _isHeld = false;
    bool _hasRun = false;
    double _playScale = 1;
    std::int64_t _lastTick = 0;
};

}  // namespace aulivo
