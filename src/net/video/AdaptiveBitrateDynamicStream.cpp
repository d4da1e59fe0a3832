/*
 * Keeps a recorded video playing while moving between variants of different rate, each known by
 * its index in a list sorted by rate. Status events drive it: play start begins the frequent
 * measuring, a full buffer begins the slower decisions, and an empty one stops those and steps
 * down. Decisions end in switchTo(), which records the new index and has changeOver() ask the
 * server for it. _isSwitching then blocks further changes until the server reports the transition.
 * Owners' wishes come through request(), which can keep one for later.
 */
#include "net/video/AdaptiveBitrateDynamicStream.h"

#include <algorithm>

#include "core/DebugTrace.h"
#include "runtime/object/Error.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

constexpr double preferredSeconds = 8;  // in the buffer
constexpr double startSeconds = 0.3;
// 8 / 2.5 * 1000 gives 3200 ms between decisions, and half of that, 1600 ms, when in haste.
constexpr double decisionMs = preferredSeconds / 2.5 * 1000;
constexpr double hastyDecisionMs = decisionMs / 2;
constexpr double mostDropped = 0.25;  // of all frames

}  // namespace

void AdaptiveBitrateDynamicStream::initialize()
{
    PlayStream::initialize();
    PlayStream::setBufferTime(startSeconds);
    _decisions = make<Timer>(decisionMs);
    _monitor->addEventListener(Timer::timer, {this, &AdaptiveBitrateDynamicStream::monitor});
    _decisions->addEventListener(Timer::timer, {this, &AdaptiveBitrateDynamicStream::decide});
    addEventListener(StatusEvent::netStatus, {this, &AdaptiveBitrateDynamicStream::followStatus});
}

// Playing

void AdaptiveBitrateDynamicStream::startPlay(const Item& item, double fixedResolution)
{
    const auto count = static_cast<int>(item.streams().size());
    if (count == 0)
        return;
    _item = item;
    // Brings 0 and numbers out of range to the full count: 5 of 3 variants becomes 3. From here on
    // streamCount is at least 1, so streamCount - 1 is a valid index for affordable() and climb().
    if (_item.streamCount < 1 || _item.streamCount > count)
        _item.streamCount = count;
    _current = _previous = first(fixedResolution);
    _forcedTarget.reset();
    _chosenMeanwhile.reset();
    _isSwitching = false;
    // Only ever turns manual mode on: a mode set before the start survives a start without a fixed
    // resolution.
    _isManual |= fixedResolution > 0;
    if (_item.reset)
        setBufferTime(startSeconds);
    DebugTrace::sendLog(u"start resolution : %1"_s.arg(variant().resolution));
    DebugTrace::sendLog(u"start streamName : "_s + variant().name);
    PlayStream::play({variant().name, range(), _item.reset ? u"reset"_s : u"append"_s, {}});
    tell(AdaptiveBitrateDynamicStreamEvent::DID_CHANGE_BIT_RATE);
}

// Takes the first criterion that is given: fixed resolution, then start rate, then the bandwidth
// measured so far. If nothing fits, it is the lowest variant. The upper limit comes last and so
// overrides even a fixed resolution: 720 with a limit of 480 begins at 480 or the next lower one.
AdaptiveBitrateDynamicStream::Index AdaptiveBitrateDynamicStream::first(double fixedResolution) const
{
    std::optional<Index> chosen;
    if (fixedResolution > 0)
        chosen = highest([&](const Item::Variant& variant) { return variant.resolution <= fixedResolution; });
    else if (_item.startRate > 0)
        chosen = highest([&](const Item::Variant& variant) { return variant.rate <= _item.startRate; });
    else if (_bandwidth > 0)
        chosen = highest([&](const Item::Variant& variant) { return variant.rate < _bandwidth; });
    const Index index = chosen.value_or(0);
    const bool isTooHigh = _upperLimitResolution > 0 && _item.streams()[index].resolution > _upperLimitResolution;
    return isTooHigh ? upToResolution(_upperLimitResolution).value_or(0) : index;
}

void AdaptiveBitrateDynamicStream::play(const QString& name, PlayRange range, bool reset)
{
    Item item;
    // With rate 0 the line never counts as too slow for this variant, whatever bandwidth is
    // measured.
    item.addStream(name, 0, 0);
    item.start = range.startSeconds;
    item.len = range.lengthSeconds;
    item.reset = reset;
    startPlay(item);
}

void AdaptiveBitrateDynamicStream::play(const PlayTransition& /*transition*/)
{
    throw Error(u"An adaptive stream changes over by itself"_s);
}

/// The server would change over only at the place where the stream was.
void AdaptiveBitrateDynamicStream::seek(double seconds)
{
    // Has to be read before expectNewPosition() clears it. The change is then requested again
    // after the seek, for the new position.
    const bool wasSwitching = _isSwitching;
    expectNewPosition();
    PlayStream::seek(seconds);
    if (wasSwitching)
        changeOver();
}

void AdaptiveBitrateDynamicStream::expectNewPosition()
{
    setBufferTime(startSeconds);
    // Keeps monitor() from measuring until the buffer is reported full. Forgetting the held length
    // as well keeps leaveTrouble() from taking the short buffer after a seek for a collapse.
    _isBuffering = true;
    _hasHeldPreferredLength = false;
    _isSwitching = false;
}

void AdaptiveBitrateDynamicStream::close()
{
    // Comes first, so that whatever is reported during closing no longer reaches followStatus()
    // and starts the timers again.
    removeEventListenersOf(this);
    stopTimers();
    PlayStream::close();
    _item = {};
    _current = _previous = 0;
    _isManual = _isSwitching = false;
    _bandwidth = 0;
}

void AdaptiveBitrateDynamicStream::receiveVideo(bool wanted)
{
    if (_item.streams().empty())
        return;
    if (wanted) {
        // The exchange empties _chosenMeanwhile before request() looks at it; otherwise the wish
        // would just be stored again. In automatic mode the line may have become worse meanwhile:
        // index 2 remembered, but 1 affordable, asks for 1.
        if (const auto chosen = std::exchange(_chosenMeanwhile, {}))
            request(_isManual ? *chosen : std::min(*chosen, affordable()), true);
    } else if (!_chosenMeanwhile) {
        // A change still waiting counts as the choice to come back to. The field is set only after
        // request(0), which would otherwise store the 0 instead of switching. Being set, it also
        // keeps a second call with false from overwriting the choice with the lowest variant.
        const Index chosen = _forcedTarget.value_or(_current);
        request(0, true);
        _chosenMeanwhile = chosen;
    }
    PlayStream::receiveVideo(wanted);
}

/// A long buffer is only asked for when a part of it is there: the stream would stand still until it is full.
void AdaptiveBitrateDynamicStream::setBufferTime(double seconds)
{
    // With 1.5 s held a wish for 8 s is dropped without notice; from 2 s on it goes through.
    // Callers need not repeat it at once, as raiseBuffer() asks again at later decisions.
    if (seconds != preferredSeconds || bufferLength() >= preferredSeconds / 4)
        PlayStream::setBufferTime(seconds);
}

void AdaptiveBitrateDynamicStream::setReserve(double seconds)
{
    PlayStream::setReserve(_item.streams().size() > 1 ? 0 : seconds);
}

// What the server and the buffer tell

void AdaptiveBitrateDynamicStream::followStatus(StatusEvent& event)
{
    const QString code = event.code();
    if (code == u"NetStream.Play.Start") {
        restartMeasurement();
        _monitor->start();
    } else if (code == u"NetStream.Buffer.Full") {
        // Measured first, so that climb() judges by the present bandwidth and not by the one
        // before buffering.
        measureBandwidth();
        climb();
        _isBuffering = false;
        _decisions->start();
    } else if (code == u"NetStream.Buffer.Empty") {
        emptied();
    } else if (code == u"NetStream.Seek.Notify") {
        expectNewPosition();
    } else if (code == u"NetStream.Unpause.Notify") {
        _monitor->start();
        _decisions->start();
    } else if (code == u"NetStream.Play.Transition") {
        changedOver();
    } else if (code == u"NetStream.Pause.Notify" || code == u"NetStream.Play.Stop") {
        stopTimers();
    } else if (code == u"NetConnection.Connect.Closed") {
        // No transition will be reported over a closed connection, so the flag would block every
        // later change.
        _isSwitching = false;
        stopTimers();
    }
}

void AdaptiveBitrateDynamicStream::callClient(const std::vector<Value>& message)
{
    PlayStream::callClient(message);
    if (message.size() < 2 || message[0] != u"onPlayStatus"_s)
        return;
    const QString code = message[1]["code"].toText();
    if (code == u"NetStream.Play.TransitionComplete") {
        // Drops count again now that the new variant is there; leaveTrouble() had stopped minding
        // them.
        _mindsDroppedFrames = true;
    } else if (code == u"NetStream.Play.Failed") {
        // switchTo() has already moved _current to the variant that failed, so it goes back to the
        // one that was playing.
        _current = _previous;
        _isSwitching = false;
    }
}

// Asks for the short buffer so that playing resumes soon, and goes down one step, not straight to
// the lowest. Decisions rest until the buffer is full or the stream is unpaused.
void AdaptiveBitrateDynamicStream::emptied()
{
    setBufferTime(startSeconds);
    _decisions->stop();
    restartMeasurement();
    if (!_isManual)
        switchTo(nextLower());
}

void AdaptiveBitrateDynamicStream::changedOver()
{
    DebugTrace::sendLog(u"switch to %1p is end. "_s.arg(variant().resolution));
    _isSwitching = false;
    // The waiting wish is taken out before it is carried out, so it runs once. If it starts
    // another change, _isSwitching is true again and the event waits for the end of that one.
    if (const auto target = std::exchange(_forcedTarget, {}))
        switchTo(*target);
    if (!_isSwitching)
        tell(AdaptiveBitrateDynamicStreamEvent::DID_CHANGE_BIT_RATE);
}

void AdaptiveBitrateDynamicStream::restartMeasurement()
{
    const auto measured = statistics();
    if (!measured)
        return;
    // Baseline for droppedPerSecond(): frames dropped before this moment no longer count.
    _lastDropped = {measured->droppedFrames, static_cast<double>(clock::uptimeMs())};
    _isBuffering = true;
    _hasHeldPreferredLength = false;
    _mindsDroppedFrames = true;
}

void AdaptiveBitrateDynamicStream::stopTimers()
{
    _monitor->stop();
    _decisions->stop();
}

// Measuring and deciding

void AdaptiveBitrateDynamicStream::monitor()
{
    if (time() == 0 || _isBuffering)
        return;
    // Once 8 s have been held this stays true until the next start, seek or empty buffer, even if
    // the buffer shrinks.
    _hasHeldPreferredLength |= bufferLength() >= preferredSeconds;
    measureBandwidth();
}

void AdaptiveBitrateDynamicStream::measureBandwidth()
{
    const auto measured = statistics();
    if (!measured) {
        _monitor->stop();
        return;
    }
    // Bytes per second to kbit/s: 256000 * 8 / 1024 is 2000. A limit of 0 does count, since only
    // negative values mean none.
    _bandwidth = measured->maxBytesPerSecond * 8 / 1024;
    if (_bandwidthLimit >= 0)
        _bandwidth = std::min<double>(_bandwidth, _bandwidthLimit);
}

void AdaptiveBitrateDynamicStream::decide()
{
    const auto measured = statistics();
    if (!measured) {
        _decisions->stop();
        return;
    }
    // The owner chooses the variant in manual mode, but the buffer still has to grow.
    if (_isManual) {
        raiseBuffer();
        return;
    }
    const double dropped = droppedPerSecond(measured->droppedFrames);
    const double shown = framesPerSecond();
    // Share of dropped frames in all frames: 10 dropped and 25 shown per second give 10 / 35,
    // about 0.29, which is too many. While no frames are shown the share says nothing.
    const bool dropsTooMany = _mindsDroppedFrames && shown > 0 && dropped / (dropped + shown) > mostDropped;
    const bool isShort = bufferLength() < preferredSeconds;
    const bool isLineTooSlow = _bandwidth < variant().rate;  // or not measured yet
    // A bandwidth of 0 means not measured, which alone is no reason to go down.
    if (isShort || (isLineTooSlow && _bandwidth > 0) || dropsTooMany) {
        leaveTrouble(isShort || isLineTooSlow, dropped);
    } else {
        climb();
        _decisions->setDelay(decisionMs);
    }
    _lastDropped = {measured->droppedFrames, static_cast<double>(clock::uptimeMs())};
}

double AdaptiveBitrateDynamicStream::droppedPerSecond(int droppedFrames) const
{
    // 16 more dropped frames after 3200 ms make 5 per second.
    return (droppedFrames - _lastDropped.count) * 1000 / (clock::uptimeMs() - _lastDropped.atMs);
}

void AdaptiveBitrateDynamicStream::leaveTrouble(bool isLineTooSlow, double dropped)
{
    Index target = 0;
    if (isLineTooSlow) {
        // With a short buffer but a fast line this may lie above the present variant. switchTo()
        // doesn't climb automatically below 8 s, so nothing goes up here.
        target = affordable();
        raiseBuffer();
    } else {
        DebugTrace::sendLog(
            u"Switching down because of dropped fps %1 is greather than 0.25 of fps: %2"_s.arg(dropped).arg(
                framesPerSecond() * mostDropped));
        // The line is good enough, so one step is tried. Further drops are ignored until the
        // change is complete, or they would cause another step before this one could help.
        target = nextLower();
        _mindsDroppedFrames = false;
    }
    // The buffer had reached 8 s and is now below 4 s: it is draining fast, so the lowest variant
    // replaces the target found above. The shorter delay lasts until a decision finds no trouble.
    if (_hasHeldPreferredLength && bufferLength() < preferredSeconds / 2) {
        target = 0;
        _decisions->setDelay(hastyDecisionMs);
    }
    switchTo(target);
}

void AdaptiveBitrateDynamicStream::climb()
{
    if (!statistics())
        return;
    const bool isSeen = !_chosenMeanwhile;
    if (!_isManual && isSeen) {
        // The maximum keeps this from going down for want of bandwidth. The cap below can still do
        // so: after manual mode left index 3 with a streamCount of 2, the target is 1.
        const Index target = bufferLength() < bufferTime() ? _current : std::max(_current, affordable());
        switchTo(std::min(target, static_cast<Index>(_item.streamCount) - 1));
    }
    raiseBuffer();
}

void AdaptiveBitrateDynamicStream::raiseBuffer()
{
    if (bufferLength() > bufferTime())
        setBufferTime(preferredSeconds);
}

// Which variant

template <class Predicate>
std::optional<AdaptiveBitrateDynamicStream::Index> AdaptiveBitrateDynamicStream::highest(Predicate fits) const
{
    const auto& variants = _item.streams();
    const auto found = std::find_if(variants.rbegin(), variants.rend(), fits);
    // Searches from the highest rate down. For three variants with a match in the last, rend -
    // found is 3, which gives index 2.
    return found == variants.rend() ? std::nullopt : std::optional<Index>(variants.rend() - found - 1);
}

std::optional<AdaptiveBitrateDynamicStream::Index> AdaptiveBitrateDynamicStream::upToResolution(double resolution) const
{
    // An exact match goes first because the list is sorted by rate, not by resolution. With 360,
    // 720 and 540 in that order, 720 finds index 1, where a plain search for at most 720 would
    // find index 2.
    const auto exact = highest([&](const Item::Variant& variant) { return variant.resolution == resolution; });
    return exact ? exact : highest([&](const Item::Variant& variant) { return variant.resolution < resolution; });
}

std::optional<AdaptiveBitrateDynamicStream::Index> AdaptiveBitrateDynamicStream::upToRate(double rate) const
{
    return highest([&](const Item::Variant& variant) { return variant.rate <= rate; });
}

/// Of those that may be chosen automatically.
AdaptiveBitrateDynamicStream::Index AdaptiveBitrateDynamicStream::affordable() const
{
    // The rate must be below the bandwidth, not equal to it. Before any measurement nothing fits,
    // which gives the lowest variant.
    const Index found = highest([&](const Item::Variant& variant) { return variant.rate < _bandwidth; }).value_or(0);
    return std::min(found, static_cast<Index>(_item.streamCount) - 1);
}

const AdaptiveBitrateDynamicStream::Item::Variant& AdaptiveBitrateDynamicStream::variant() const
{
    static const Item::Variant none;
    return _item.streams().empty() ? none : _item.streams()[_current];
}

// Changing over

void AdaptiveBitrateDynamicStream::switchToStreamResolution(double resolution, bool forceMode)
{
    const auto index = upToResolution(resolution);
    if (!index) {
        DebugTrace::sendLog(u"Not found the resolution, I will pick the resolution of lowest."_s);
        switchToLowest(forceMode);
        return;
    }
    const double found = _item.streams()[*index].resolution;
    if (found != resolution)
        DebugTrace::sendLog(
            u"Not found the resolution, I will pick the resolution of less than or equal to the "
            "specified. selected resolution is %1p"_s.arg(found));
    request(*index, forceMode);
}

void AdaptiveBitrateDynamicStream::switchToStreamRate(double rate, bool forceMode)
{
    _forcedTarget.reset();
    if (const auto index = upToRate(rate))
        request(*index, forceMode);
    else
        DebugTrace::sendLog(u"do not switch stream because no match rate : %1"_s.arg(rate));
}

void AdaptiveBitrateDynamicStream::switchToLowest(bool forceMode)
{
    if (!_item.streams().empty())
        request(0, forceMode);
}

// While the video is off a wish is only noted for its return. Otherwise it replaces one that
// waits, and is tried at once; if a change is under way, it waits with forceMode and is lost
// without.
void AdaptiveBitrateDynamicStream::request(Index index, bool forceMode)
{
    if (_chosenMeanwhile) {
        _chosenMeanwhile = index;
        return;
    }
    _forcedTarget.reset();
    if (switchTo(index) || !forceMode)
        return;
    _forcedTarget = index;
    DebugTrace::sendLog(u"switch later ... to %1p"_s.arg(_item.streams()[index].resolution));
}

/// False while the stream is still changing over.
bool AdaptiveBitrateDynamicStream::switchTo(Index index)
{
    // True means there is nothing to wait for, not that a change has begun. This test precedes the
    // one for a running change, as _current is already the variant being changed to.
    if (index == _current)
        return true;
    if (_isSwitching)
        return false;
    const bool isUp = index > _current;
    if (!_isManual && isUp && bufferLength() < preferredSeconds)
        return true;
    if (_upperLimitResolution > 0 && _item.streams()[index].resolution > _upperLimitResolution) {
        // If even the lowest variant exceeds the limit, allowed is 0. The nested call then finds
        // allowed equal to index, goes on with 0, and the recursion ends.
        const Index allowed = upToResolution(_upperLimitResolution).value_or(0);
        if (allowed != index)
            return switchTo(allowed);
    }
    // Both must be set before changeOver(), which reads the direction from them and the name from
    // variant().
    _previous = std::exchange(_current, index);
    const auto& from = _item.streams()[_previous];
    const double buffered = bufferLength();
    DebugTrace::sendLog(
        u"start switch stream : %1p/%2kbps => %3p/%4kbps bufferLength : %5 maxBandwidth : %6"_s.arg(from.resolution)
            .arg(from.rate)
            .arg(variant().resolution)
            .arg(variant().rate)
            .arg(buffered)
            .arg(_bandwidth));
    changeOver();
    tell(AdaptiveBitrateDynamicStreamEvent::WILL_CHANGE_BIT_RATE);
    return true;
}

void AdaptiveBitrateDynamicStream::changeOver()
{
    const bool isUp = _current > _previous;
    const bool isSoon = isUp || !hasBegun();  // what is held, if anything, is of another place
    _isSwitching = true;
    // Going down uses up what is held: at 60 s with 5 s in the buffer, the lower variant is asked
    // for from 65 s.
    PlayStream::play({variant().name, range(), u"switch"_s, isSoon ? -1 : time() + bufferLength()});
}

void AdaptiveBitrateDynamicStream::manualSwitchMode(bool manual)
{
    _isManual = manual;
    if (manual)
        return;
    _forcedTarget.reset();
    // The variant stays the same; the event lets listeners learn that the mode is automatic again.
    if (!_item.streams().empty())
        tell(AdaptiveBitrateDynamicStreamEvent::DID_CHANGE_BIT_RATE);
}

void AdaptiveBitrateDynamicStream::tell(const QString& event)
{
    // Even before a change is done this describes the new variant, since _current has moved
    // already.
    dispatchEvent(make<AdaptiveBitrateDynamicStreamEvent>(event, variant().rate, variant().resolution, _isManual));
}

}  // namespace aulivo
