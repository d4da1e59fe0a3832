/*
 * Plays a recording against the clock of Schedule. Each round of sendWhatIsDue sends the messages
 * up to the present position plus the client's buffer, then sets a timer for the next round.
 * Playing and seeking move the place and start such a round at once. A successor, set by switchTo
 * or append, takes over within the same loop, and _shiftMs maps its times onto those of the
 * stream.
 */
#include "service/rtmp/RecordingPlayer.h"

#include <limits>

#include "runtime/amf/AmfReader.h"
#include "service/rtmp/PeerStream.h"

namespace aulivo::service {
namespace {

constexpr double tickMs = 20;
constexpr qint64 mostBytesUnderway = 256 * 1024;
constexpr double never = std::numeric_limits<double>::infinity();

}  // namespace

// The timer's callback holds a bare pointer to this player, so it must not outlive it.
RecordingPlayer::~RecordingPlayer()
{
    Schedule::instance().cancel(_ticket);
    _shares.leave(this);
}

void RecordingPlayer::play(Source recording, double startMs, std::optional<double> lengthMs)
{
    _recording = std::move(recording);
    _successor.reset();
    _shiftMs = 0;
    // Counted in stream time: a start of 2000 and a length of 5000 end before 7000.
    _endMs = lengthMs ? startMs + *lengthMs : never;
    _runningSince = Schedule::instance().now();
    goTo(startMs);
}

void RecordingPlayer::pause(bool paused)
{
    const bool countsAnew = _customs.countsAnewAfterRest && !paused && !_runningSince;
    // The position is taken before _runningSince changes, since it is worked out from it. If the
    // client's buffer counts anew, resuming moves the position to the next unsent message: with
    // that at 9000 and a buffer of 5000, messages up to 14000 may go out at once.
    _positionMs = countsAnew ? nextDueMs().value_or(_positionMs) : positionMs();
    _runningSince = paused ? std::nullopt : std::optional(Schedule::instance().now());
}

void RecordingPlayer::seek(double ms)
{
    // From stream time to the recording's: after an appended recording took over at 60000, a seek
    // to 70000 looks for 10000 in it.
    goTo(ms - _shiftMs);
}

/// What came before may never have been sent. The client's buffer is reckoned from where this begins.
void RecordingPlayer::goTo(double ms)
{
    _findsItAt = Schedule::instance().now() + _customs.beginsAfterMs;
    _next = _customs.beginsAtNextKeyFrame ? _recording->nextKeyFrame(ms) : _recording->indexAt(ms);
    for (auto message : _recording->neededBefore(_next)) {
        message.timestamp += static_cast<std::uint32_t>(_shiftMs);
        _stream.send(message);
    }
    setPosition(_customs.countsFromPlace ? ms + _shiftMs : nextDueMs().value_or(ms + _shiftMs));
}

bool RecordingPlayer::isLineFull() const
{
    return _stream.bytesToSend() + _shares.lead(this) > mostBytesUnderway;
}

void RecordingPlayer::switchTo(Source recording, std::optional<double> atMs)
{
    const auto fromMs = atMs.value_or(nextDueMs().value_or(0)) - _shiftMs;
    const auto index = recording->nextKeyFrame(fromMs);
    // Without a key frame from that time on, no new successor is set and the present recording
    // goes on.
    if (index < recording->messages().size())
        _successor = {recording, index, recording->messages()[index].timestamp + _shiftMs};
    if (_successor && atMs)
        takeOver();
    sendWhatIsDue();  // all of the first recording may have been sent
}

void RecordingPlayer::append(Source recording)
{
    _successor = {std::move(recording), 0, {}};
}

double RecordingPlayer::positionMs() const
{
    return _positionMs + (_runningSince ? Schedule::instance().now() - *_runningSince : 0);
}

void RecordingPlayer::setPosition(double ms)
{
    _positionMs = ms;
    if (_runningSince)
        _runningSince = Schedule::instance().now();
    sendWhatIsDue();
}

std::optional<double> RecordingPlayer::nextDueMs() const
{
    if (_next >= _recording->messages().size())
        return {};
    const auto due = _recording->messages()[_next].timestamp + _shiftMs;
    return due < _endMs ? std::optional(due) : std::nullopt;
}

void RecordingPlayer::sendWhatIsDue()
{
    const auto self = share(this);
    Schedule::instance().cancel(std::exchange(_ticket, 0));
    _shares.leave(this);
    // Goes on without a due message too, because the end is where a successor takes over, the
    // recording repeats or playing finishes.
    for (auto due = nextDueMs(); !due || *due <= positionMs() + _bufferMs; due = nextDueMs()) {
        if (Schedule::instance().now() < _findsItAt)
            break;
        _shares.wait(this);
        if (isLineFull())
            break;
        _shares.leave(this);
        if (_successor && (!due || (_successor->atMs && *due >= *_successor->atMs)))
            takeOver();
        else if (due)
            sendNext();
        else if (_repeats)
            append(_recording);
        else
            return finish();
    }
    // Also set while paused or when the line is full, so the buffer goes on filling as soon as
    // there is room. Only finish leaves no timer; a later seek starts the rounds again.
    _ticket = Schedule::instance().after(tickMs, [this] { sendWhatIsDue(); });
}

void RecordingPlayer::sendNext()
{
    auto message = _recording->messages()[_next++];
    message.timestamp += static_cast<std::uint32_t>(_shiftMs);
    const auto before = _stream.bytesToSend();
    _stream.send(message);
    _shares.sent(this, _stream.bytesToSend() - before);
}

void RecordingPlayer::takeOver()
{
    const auto successor = *std::exchange(_successor, std::nullopt);
    // An appended recording starts where this one ends: after one of 60000 ms, its message at 500
    // goes out at 60500. It has to be added before _recording is replaced. A change of quality
    // keeps the same times.
    if (!successor.atMs)
        _shiftMs += _recording->durationMs();
    _recording = successor.recording;
    _next = successor.index;
    for (auto message : _recording->neededBefore(_next))
        _stream.send(message);
    _stream.sendPlayStatus("NetStream.Play.TransitionComplete");
}

void RecordingPlayer::finish()
{
    _stream.sendPlayStatus("NetStream.Play.Complete", {{"duration", _recording->durationMs() / 1000}});
    _stream.sendStatus("NetStream.Play.Stop", u"Stopped playing "_s + _stream.name());
    _stream.sendControl(controlMessage::StreamEnd);
}

}  // namespace aulivo::service
