/*
 * Moves a live stream up or down its playlist according to how its buffer and backlog behave.
 * Status events start and stop a timer; its ticks, together with the events for an empty buffer,
 * gather dry times in _ranDryAt. Too many of them lead to switchDown(), a quiet minute to
 * switchUp(), and both end in switchStream(), which plays the new entry and announces it. What
 * limits later climbs is kept in Experience, shared by the switchers of the process.
 */
#include "net/video/DynamicStreamSwitcher.h"

#include <algorithm>

#include "data/LiveClientEventNames.h"
#include "net/LiveSession.h"
#include "net/video/DynamicStreamEvent.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/object/Singletons.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

// Serves twice: as the age at which a dry time is forgotten, and as the quiet needed after a move
// before the next climb.
constexpr double observedMs = 60'000;
constexpr double settlingMs = 10'000;  // what was underway before may still let it run dry
constexpr std::size_t dryTimesTooMany = 3;

/// What the process has learned of its line. It outlives the streams, as each refresh makes new ones.
struct Experience final : Object {
    // The initial 10 lets a climb reach index 9 at most: from 9, limitIndex <= _index + 1 holds
    // and switchUp() returns.
    std::uint32_t limitIndex = 10;  // the lowest entry that is too high
    // Both flags are shared, so a move down by one stream and a climb by another count as one
    // history.
    bool downed = false;
    bool upped = false;

    static Experience& instance()
    {
        return *Singletons::get<Experience>([] { return make<Experience>(); });
    }
};

}  // namespace

std::uint32_t DynamicStreamSwitcher::highestIndex() const
{
    return playlist().empty() ? 0 : static_cast<std::uint32_t>(playlist().size() - 1);
}

// When to look

void DynamicStreamSwitcher::setSwitchable(bool switchable)
{
    const bool isReleased = switchable && !_switchable;
    _switchable = switchable;
    // Dry times are gathered even while switching is off. Without clearing them here, old ones
    // could cause a move down right after the release.
    if (isReleased)
        ignoreDrynessForNow();
    if (switchable)
        startChecks();
    else
        _checks->stop();
}

void DynamicStreamSwitcher::watchStream()
{
    // A second call must not add the listeners again, or a single empty buffer would count twice.
    if (std::exchange(_isWatching, true))
        return;
    _stream.addEventListener(StatusEvent::netStatus, {this, &DynamicStreamSwitcher::statusReceived});
    _checks->addEventListener(Timer::timer, {this, &DynamicStreamSwitcher::check});
    startChecks();
}

void DynamicStreamSwitcher::leaveStream()
{
    _isWatching = false;
    _stream.removeEventListenersOf(this);
    _checks->stop();
    _ignoresDrynessUntil = longAgo;
}

void DynamicStreamSwitcher::startChecks()
{
    if (!_isWatching || !_switchable)
        return;
    _checks->restart();
}

void DynamicStreamSwitcher::statusReceived(StatusEvent& event)
{
    const QString code = event.code();
    // The backlog is measured afresh for each start, as the figures of the previous play do not
    // compare with the new ones.
    if (code == u"NetStream.Play.Start")
        _backlog.restart();
    if (code == u"NetStream.Play.Start" || code == u"NetStream.Unpause.Notify")
        startChecks();
    else if (code == u"NetStream.Play.Stop" || code == u"NetStream.Pause.Notify" ||
             code == u"NetConnection.Connect.Closed")
        _checks->stop();
    else if (code == u"NetStream.Buffer.Empty")
        ranDry();
}

// When to change

void DynamicStreamSwitcher::ranDry()
{
    // Within the settling time dryness is not just skipped: what was gathered before is dropped
    // too.
    if (clock::uptimeMs() < _ignoresDrynessUntil) {
        _ranDryAt.clear();
        return;
    }
    _ranDryAt.push_back(clock::uptimeMs());
    forgetOldDryness();
    if (_ranDryAt.size() >= dryTimesTooMany)
        switchDown();
}

void DynamicStreamSwitcher::forgetOldDryness()
{
    std::erase_if(_ranDryAt, [now = clock::uptimeMs()](double time) { return now - time > observedMs; });
}

void DynamicStreamSwitcher::check()
{
    // The backlog is fed before the early return below, so it also has figures from ticks that
    // judge nothing.
    if (const auto sentToMs = _stream.sentToMs())
        _backlog.add(*sentToMs, clock::now());
    const bool isFirst = _checks->currentCount() == 1;  // too early to judge
    if (isFirst || !LiveSession::current()->publishing())
        return;
    // Each tick that finds growth counts as one dry time, so three such ticks within a minute are
    // enough for a move down.
    if (_backlog.isGrowing())  // a buffer that is filled bit by bit never runs dry
        ranDry();
    forgetOldDryness();
    const double now = clock::uptimeMs();
    // If ranDry() has just moved down, the list is empty again, but the fresh _wentDownAt prevents
    // a climb in the same tick. Before any move both times are minus infinity, which passes as
    // quiet.
    if (_ranDryAt.empty() && now - _wentUpAt > observedMs && now - _wentDownAt > observedMs)
        switchUp();
    else if (_ranDryAt.size() >= dryTimesTooMany)
        switchDown();
}

// Changing

void DynamicStreamSwitcher::switchUp()
{
    auto& experience = Experience::instance();
    if (_index >= highestIndex() || experience.limitIndex <= _index + 1)
        return;
    _wentUpAt = clock::uptimeMs();
    // Ends any settling time, so dryness caused by the higher bitrate counts at once.
    _ignoresDrynessUntil = longAgo;
    --_downCount;
    experience.upped = true;
    switchStream(_index + 1, DynamicStreamEvent::DID_SWITCH_UP);
}

void DynamicStreamSwitcher::switchDown()
{
    if (!_isWatching || !_switchable)
        return;
    const double now = clock::uptimeMs();
    // Set even at the lowest entry, where nothing can change, so that the next climb waits another
    // minute.
    _wentDownAt = now;
    if (_index == 0) {
        startChecks();
        return;
    }
    // Must come before switchStream(), as the limit is worked out from the index that is being
    // left.
    limitNextClimb();
    ignoreDrynessForNow();
    switchStream(_index - 1, DynamicStreamEvent::DID_SWITCH_DOWN);
}

void DynamicStreamSwitcher::ignoreDrynessForNow()
{
    _ranDryAt.clear();
    // A running settling time is not extended: calls at 0 s and 4 s both leave it ending at 10 s.
    if (clock::uptimeMs() >= _ignoresDrynessUntil)
        _ignoresDrynessUntil = clock::uptimeMs() + settlingMs;
}

void DynamicStreamSwitcher::limitNextClimb()
{
    auto& experience = Experience::instance();
    // Leaving index 3 makes the count 1 and sets no limit. Leaving 2 next makes it 2, so
    // limitIndex becomes 3 and 2 stays reachable. The count goes back to 1, so leaving 1 after
    // that limits to 2 at once.
    if (++_downCount == 2) {
        experience.limitIndex = _index + 1;  // twice in a row: no higher than now
        _downCount = 1;
    }
    if (experience.downed && experience.upped)
        experience.limitIndex = _index;  // down, up and down again: lower than now
    experience.downed = true;
    experience.upped = false;
}

void DynamicStreamSwitcher::switchStream(std::uint32_t index, const QString& event)
{
    startChecks();
    const auto& line =
        index > _index ? LiveClientEventNames::SWITCH_UP_MULTIBITRATE : LiveClientEventNames::SWITCH_DOWN_MULTIBITRATE;
    // Logged before _index changes, since the line names the entry that is being left.
    LiveSession::current()->submit(line, u"%1 , _index=%2->%3"_s.arg(playlist()[_index].name).arg(_index).arg(index));
    // Set before play and the event, so that listeners asking for streamIndex() already get the
    // new entry.
    _index = index;
    _stream.play(playlist()[index].name, {.takesOver = LiveStreamManager::hasReserve()});
    _stream.dispatchEvent(make<DynamicStreamEvent>(event));
}

}  // namespace aulivo
