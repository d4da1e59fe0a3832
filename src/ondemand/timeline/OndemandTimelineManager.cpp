/*
 * Counts the time within one scene by adding up what passes between frames, scaled by the play
 * speed, and tells of it in events. Playing begins in run(), which hooks tick() to the frames, and
 * ends in rest(), which unhooks it. Jumps keep to one order: pause, announce the move, set the new
 * place, tell followers, and then run again unless the clock is to wait. At the end of a scene
 * update() pauses the clock, which then stays there until someone moves it.
 */
#include "ondemand/timeline/OndemandTimelineManager.h"

#include "data/recording/OndemandStartPositionData.h"
#include "ondemand/join/OndemandViewingLogger.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/timeline/SceneOrderManager.h"
#include "runtime/time/Clock.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

void OndemandTimelineManager::init()
{
    Schedule::instance().removeEventListenersOf(this);
    _time = 0;
    _scene = 0;
    _isPlaying = _isWaiting = _isHeld = false;
    _playScale = 1;
}

// Time goes by

void OndemandTimelineManager::run()
{
    _hasRun = true;
    _isPlaying = true;
    _isWaiting = false;
    // Without this, the whole time at rest would count as passed at the next tick.
    _lastTick = clock::uptimeMs();
    Schedule::instance().addEventListener(Schedule::enterFrame, {this, &OndemandTimelineManager::tick});
}

/// A device that was asleep has shown nothing meanwhile.
void OndemandTimelineManager::tick()
{
    constexpr std::int64_t longestHitchMs = 2000;
    const std::int64_t now = clock::uptimeMs();
    // At double speed, 16 ms between frames add 32. The last tick moves on even while time is held
    // or after a gap of 2000 ms or more, so that time is dropped and not caught up later.
    const std::int64_t passedMs = now - std::exchange(_lastTick, now);
    if (passedMs < longestHitchMs && !_isHeld)
        _time += passedMs * _playScale;
    update();
}

void OndemandTimelineManager::update()
{
    // The end is told first, then the pause, and last the time, cut to the scene's length. _time
    // itself stays beyond the end, so a plain start() from there completes the scene again at
    // once.
    if (_time > sceneLength()) {
        tell(Event::DID_COMPLETE_PLAY_SCENE);
        pause();
    }
    tell(Event::DID_CHANGE_TIMELINE);
}

// What others ask for

void OndemandTimelineManager::start(const OndemandStartPositionData& startPosition)
{
    if (_isPlaying)
        return;
    const auto order = SceneOrderManager::getInstance();
    _scene = startPosition.isInvalidMode() ? order->firstScene() : order->getOriginIndex(startPosition.sceneIndex());
    _time = startPosition.isInvalidMode() ? 0 : startPosition.msecTime();
    start();
}

void OndemandTimelineManager::start()
{
    if (_isPlaying)
        return;
    submitStartLog();
    run();
    update();
    if (_isPlaying)  // the scene isn't over
        tell(Event::DID_START_TIMELINE);
}

void OndemandTimelineManager::pause()
{
    rest(false);
}

void OndemandTimelineManager::rest(bool isWaiting)
{
    _isWaiting = isWaiting;
    // A pause is silent until the clock has first run. Afterwards even a pause at rest sends the
    // event, but only one that ends playing is logged.
    if (_hasRun) {
        Schedule::instance().removeEventListenersOf(this);
        tell(Event::DID_PAUSE_TIMELINE);
    }
    if (std::exchange(_isPlaying, false))
        OndemandViewingLogger::getInstance()->submitPauseLog();
}

void OndemandTimelineManager::seek(int seekTime)
{
    pause();
    // The clock is already paused here, so a refused seek leaves it at rest, even one to the
    // present time.
    if (seekTime == currentTime() || seekTime < 0 || seekTime > sceneLength()) {
        tell(Event::DID_ERROR_SEEK_TIMELINE);
        return;
    }
    tell(Event::WILL_SEEK_TIMELINE);
    const bool isForward = currentTime() < seekTime;
    _time = seekTime;
    submitStartLog();
    run();
    tell(isForward ? Event::DID_SEEK_NEXT_TIMELINE : Event::DID_SEEK_PREV_TIMELINE);
    tell(Event::DID_START_TIMELINE);
}

void OndemandTimelineManager::changeScene(int sceneIndex, int seekTime)
{
    pause();
    if (sceneIndex < 0 || static_cast<std::size_t>(sceneIndex) >= OndemandData::getInstance()->recTimes.size()) {
        tell(Event::DID_ERROR_CHANGE_SCENE);
        return;
    }
    tell(Event::WILL_CHANGE_SCENE);
    _scene = sceneIndex;
    _time = seekTime;
    // Must come before start(), whose update() sends the first time in the new scene: followers
    // have to begin anew before they advance to it.
    tell(Event::DID_CHANGE_SCENE);
    start();
}

void OndemandTimelineManager::waitAt(int time)
{
    rest(true);
    tell(Event::WILL_SEEK_TIMELINE);
    _time = time;
    tell(Event::DID_SEEK_PREV_TIMELINE);
}

void OndemandTimelineManager::goOn()
{
    // Both run() and pause() clear the waiting flag, so this does nothing once somebody else has
    // started or paused the clock.
    if (_isWaiting)
        start();
}

void OndemandTimelineManager::setPlayScale(double scale)
{
    _playScale = scale;
    tell(Event::DID_CHANGE_SPEED_PLAYBACK);
    if (!_isPlaying)
        return;
    // The start log carries the speed and the time that remains, so a change of speed while
    // playing closes one stretch and opens another.
    OndemandViewingLogger::getInstance()->submitPauseLog();
    submitStartLog();
}

// What others learn

double OndemandTimelineManager::sceneLength() const
{
    return OndemandData::getInstance()->lengthOf(_scene);
}

void OndemandTimelineManager::submitStartLog() const
{
    OndemandViewingLogger::getInstance()->submitStartLog(sceneLength() - currentTime(), _playScale);
}

void OndemandTimelineManager::tell(const QString& type)
{
    const int time = _time > sceneLength() ? static_cast<int>(sceneLength()) : currentTime();
    dispatchEvent(make<Event>(type, OndemandTimelineManagerData{.time = time, .scene = _scene}));
}

}  // namespace aulivo
