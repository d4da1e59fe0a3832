/*
 * Plays one stream: what its channel delivers goes into a buffer, from there through the decoder,
 * and out as sound and pictures. Status messages are turned into calls on _control, which shares
 * _buffer with this class and gives the server its orders. The heart is advance(): it moves the
 * buffer on, feeds the decoder, shows what is due and then plans its own next call. Whatever
 * changes the state elsewhere therefore ends in advance() or advanceAfter(0), else the stream
 * would sleep on by an outdated plan. The sound track, the picture feed and the channel's handlers
 * are there only after initialize().
 */
#include "runtime/media/streams/PlayStream.h"

#include <QHash>
#include <algorithm>
#include <utility>

#include "runtime/media/codecs/StreamDecoder.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/sound/SoundOutput.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/rtmp/ControlMessage.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

PlayStream::StatisticsSource& statisticsSource()
{
    // Made on first use and shared by all streams. It is handed out by reference, so that
    // setStatisticsSource can replace it in place.
    static PlayStream::StatisticsSource source;
    return source;
}

}  // namespace

PlayStream::PlayStream(std::shared_ptr<RtmpConnection> connection) : MediaStream(std::move(connection)) {}

PlayStream::PlayStream(std::shared_ptr<MessageChannel> channel) : MediaStream(std::move(channel)) {}

PlayStream::~PlayStream()
{
    // The planned call holds a bare `this`, and must not outlive the stream.
    Schedule::instance().cancel(_nextAdvance);
}

void PlayStream::initialize()
{
    MediaStream::initialize();
    // Silence is counted from here. With the initial 0, secondsUnheard() would give the whole
    // reading of the clock.
    _heardAtMs = clock::now();
    _track = std::make_shared<SoundTrack>(_buffer.clock());
    _pictures = make<PictureFeed>();
    _client = make<MethodTable>();
    channel().onMedia = {this, &PlayStream::mediaReceived};
    channel().onData = {this, &PlayStream::dataReceived};
    channel().onUserControl = {this, &PlayStream::userControlReceived};
}

// What to play

void PlayStream::play(const QString& name, PlayRange range, bool reset)
{
    _heardAtMs = clock::now();
    // The former stream's greeting says nothing about this one. A transition, below, leaves the
    // flag as it is.
    _isGreeted = false;
    _control.play(name, range, reset);
}

void PlayStream::play(const PlayTransition& transition)
{
    _heardAtMs = clock::now();
    _control.play(transition);
}

void PlayStream::pause()
{
    _control.pause();
}

void PlayStream::resume()
{
    // A resume without a pause must not touch _heardAtMs, or it would hide a silence that is going
    // on.
    if (!_control.isPaused())
        return;
    _control.resume();
    // Nothing is awaited during a pause, but _heardAtMs grows old. After a pause of 60 s,
    // secondsOfSilence() would otherwise jump to 60 at once.
    _heardAtMs = clock::now();
    advanceAfter(0);
}

void PlayStream::seek(double seconds)
{
    _control.seek(seconds * 1000);
}

void PlayStream::setHeld(bool isHeld)
{
    if (!_control.isOpen() || isHeld == _control.isHeld())
        return;
    _control.setHeld(isHeld);
    advanceAfter(0);
}

void PlayStream::leaveOut(double seconds)
{
    // The planned advance was reckoned with what is now left out, so it is replaced.
    _buffer.leaveOut(seconds * 1000);
    advanceAfter(0);
}

void PlayStream::questionAnswered(double askedAtMs, bool isAwake)
{
    _control.questionAnswered(askedAtMs, isAwake);
    if (_control.isServed())
        advance();
}

void PlayStream::close()
{
    if (!_control.isOpen())
        return;
    _control.close();
    forget();
    // The exchange leaves 0 behind, so no later cancel is given a ticket that has been used up.
    Schedule::instance().cancel(std::exchange(_nextAdvance, 0));
}

// Sets one of the two flags, passed by reference. If neither sound nor picture was wanted until
// now, the wait starts afresh: with both off for 30 s, receiveAudio(true) begins with a silence of
// 0 s and not of 30. So the check has to come before the assignment.
void PlayStream::setWanted(bool& what, bool wanted)
{
    if (!isWanted())
        _heardAtMs = clock::now();
    what = wanted;
}

void PlayStream::receiveAudio(bool wanted)
{
    setWanted(_wantsSound, wanted);
    channel().sendCommand(u"receiveAudio"_s, {wanted});
}

void PlayStream::receiveVideo(bool wanted)
{
    setWanted(_wantsPicture, wanted);
    _buffer.expectPictures(wanted);
    channel().sendCommand(u"receiveVideo"_s, {wanted});
}

// How to play it

double PlayStream::volume() const
{
    return _track->volume();
}

void PlayStream::setVolume(double volume)
{
    _track->setVolume(std::clamp(volume, 0.0, 1.0));
}

void PlayStream::setBufferTime(double seconds)
{
    // Kept and passed on even when nothing is open, so that it holds for a later play.
    // mediaReceived compares the buffer's length with it.
    _bufferSeconds = seconds;
    _buffer.setFillLength(seconds * 1000);
    if (!_control.isOpen())
        return;
    _control.update();
    advanceAfter(0);  // the buffer may be full by now
}

void PlayStream::setMaxBufferTime(double seconds)
{
    _buffer.setMaxLength(seconds * 1000);
}

void PlayStream::setPatience(double seconds)
{
    _buffer.setPatience(seconds * 1000);
}

void PlayStream::setClient(std::shared_ptr<MethodTable> methods)
{
    _client = std::move(methods);
}

// How it goes

double PlayStream::time() const
{
    return _buffer.positionMs() / 1000;
}

double PlayStream::bufferLength() const
{
    return _buffer.lengthMs() / 1000;
}

std::optional<double> PlayStream::secondsLate() const
{
    constexpr double longestPause = 2;
    // A buffer that stands still or has nothing left to play still has a lateness for up to 2 s
    // after the last message: 1 s after it there is a value, 3 s after it none. While it runs with
    // something to play, the silence doesn't matter.
    const bool goesOn = _buffer.isRunning() && _buffer.lengthMs() > 0;
    if (_buffer.isEmpty() || (!goesOn && secondsUnheard() > longestPause))
        return {};
    return _buffer.latenessMs() / 1000;
}

// The order of the checks counts: while the start is awaited, a buffer that is complete or filled
// is still that of the former place, and must not pass for Ended or There.
PlayStream::State PlayStream::state() const
{
    if (_control.isStartAwaited())
        return State::Asked;
    if (_buffer.isComplete())
        return State::Ended;
    if (_buffer.isFilled())
        return State::There;
    // To the place that was asked for or, after a rest, through what had come before it.
    const double heldMs = _buffer.endMs() - Timestamps::farthestApartMs;
    // Where arrivals have to reach before the place counts as reached. If this is 60 000 ms, a
    // latest arrival at 58 000 gives OnItsWay, and one at 60 000 Silent or Gathering. If nothing
    // has arrived, value_or makes both sides equal, and it isn't OnItsWay either.
    const double wantedMs = _buffer.isSilent() ? heldMs : std::max(_buffer.beginMs(), heldMs);
    if (_buffer.arrivedMs().value_or(wantedMs) < wantedMs)
        return State::OnItsWay;
    return _buffer.isSilent() ? State::Silent : State::Gathering;
}

bool PlayStream::isReady() const
{
    return state() == State::There || state() == State::Ended;
}

bool PlayStream::isLacking(double seconds) const
{
    const State now = state();
    // With 3 s held and 5 asked for, a stream that is There lacks something, but one that has
    // Ended doesn't: no more will come. Nor does it when _control expects nothing further.
    const bool hasEnough = now == State::Ended || (now == State::There && bufferLength() >= seconds);
    return !hasEnough && !_control.isNothingToCome();
}

bool PlayStream::isAwaited() const
{
    const bool isPlaying = _control.isOpen() && !_control.isPaused();
    // While a start is awaited, a complete buffer belongs to what was played before, and doesn't
    // end the wait.
    return isWanted() && isPlaying && (_control.isStartAwaited() || !_buffer.isComplete());
}

double PlayStream::secondsUnheard() const
{
    return (clock::now() - _heardAtMs) / 1000;
}

double PlayStream::secondsOfSilence() const
{
    return isAwaited() ? secondsUnheard() : 0;
}

double PlayStream::framesPerSecond() const
{
    return _meter.framesPerSecond();
}

std::optional<StreamStatistics> PlayStream::statistics() const
{
    // A source that is set answers for closed channels, too; the check for an open one applies
    // only to the stream's own meter.
    if (const auto source = statisticsSource())
        return source(*this);
    return channel().isOpen() ? std::optional(_meter.statistics()) : std::nullopt;
}

void PlayStream::setStatisticsSource(StatisticsSource source)
{
    statisticsSource() = std::move(source);
}

// What the server sends

void PlayStream::statusReceived(const Value& info)
{
    using Meaning = void (PlayStream::*)();
    static const QHash<QString, Meaning> meanings{
        {u"NetStream.Play.Reset"_s, &PlayStream::didReset},
        {u"NetStream.Play.Start"_s, &PlayStream::didStart},
        {u"NetStream.Play.Transition"_s, &PlayStream::didChangeOver},
        {u"NetStream.Seek.Notify"_s, &PlayStream::didMove},
        {u"NetStream.Pause.Notify"_s, &PlayStream::didRest},
        {u"NetStream.Unpause.Notify"_s, &PlayStream::didGoOn},
        {u"NetStream.InvalidArg"_s, &PlayStream::didRefuse},
        {u"NetStream.Seek.Failed"_s, &PlayStream::didRefuse},
        {u"NetStream.Play.Stop"_s, &PlayStream::didEnd},
        {u"NetStream.Play.StreamNotFound"_s, &PlayStream::didEnd},
        {u"NetStream.Play.Failed"_s, &PlayStream::didEnd},
        {u"NetStream.Play.UnpublishNotify"_s, &PlayStream::didEnd},
    };
    _heardAtMs = clock::now();
    const QString code = info["code"].toText();
    // Has to come before the table, where the same code leads to didMove, which would throw away
    // what is still being played.
    if (_control.isGoingOn() && code == u"NetStream.Seek.Notify"_s)
        return didComeBack();  // the user hasn't sent it anywhere, and nobody need hear of it
    // An error whose code isn't in the table counts as a refusal, but only while an answer to a
    // start or to going on is due. Codes in the table keep their own meaning: StreamNotFound leads
    // to didEnd, whatever its level.
    const bool isRefusal = info["level"].toText() == u"error"_s && (_control.isStartAwaited() || _control.isGoingOn());
    if (const Meaning meaning = meanings.value(code, isRefusal ? &PlayStream::didRefuse : nullptr))
        (this->*meaning)();
    // Passed on last, when the handler above has already brought the stream up to date.
    MediaStream::statusReceived(info);
}

void PlayStream::didReset()
{
    // When another bitrate takes over, what is held of the former one goes on playing, so nothing
    // is forgotten.
    if (_control.isTakingOver())
        return _control.tookOver();
    forget();
    _control.restart(PlayBuffer::Cause::Play);
}

void PlayStream::didStart()
{
    if (!_control.isStartAwaited())
        return;  // the next item of a list, or another bitrate that has taken over already
    if (_control.isTakingOver())
        return _control.tookOver();
    forget();
    _control.began(PlayBuffer::Cause::Play);
    advanceAfter(0);  // nothing may come for a while
}

void PlayStream::didChangeOver()
{
    _buffer.replaceFromNext();
    _ending.reset();  // the new one has its own
}

void PlayStream::didMove()
{
    _control.answeredOrder();
    forget();
    _control.began(PlayBuffer::Cause::Seek);
    advanceAfter(0);
}

// Unlike didMove, this keeps the due pictures and the decoder's work, as playback goes on through
// what is held. Only the end that was announced before is dropped.
void PlayStream::didComeBack()
{
    _control.answeredOrder();
    _ending.reset();
    _control.cameBack();
    advanceAfter(0);  // what it was to wake for next has gone
}

void PlayStream::didRest()
{
    _control.answeredOrder();
}

void PlayStream::didGoOn()
{
    _control.answeredOrder();
    _control.wentOn();
}

void PlayStream::didRefuse()
{
    // A refusal is an answer as well. Uncounted, the order would stay open and isUnanswered()
    // true.
    _control.answeredOrder();
    _control.refused();
    advanceAfter(0);
}

/// It sends nothing more, and a buffer that runs dry is no trouble.
void PlayStream::didEnd()
{
    _buffer.setComplete(true);
    advanceAfter(0);
}

/// What ends on its way to a place was never meant to be seen.
void PlayStream::connectionClosed()
{
    if (state() != State::OnItsWay)
        _buffer.setComplete(true);
    MediaStream::connectionClosed();
}

void PlayStream::userControlReceived(std::uint16_t event)
{
    // Once it isn't live, planNextAdvance wakes regularly so that more can be ordered, and
    // feedDecoder no longer shows a first picture ahead of its time.
    if (event == controlMessage::StreamIsRecorded)
        _buffer.setLive(false);
    else if (event == controlMessage::StreamEnd)
        didEnd();
}

void PlayStream::dataReceived(const std::vector<Value>& values, std::int64_t size)
{
    _meter.received(ReceptionMeter::Kind::Data, size, false);
    if (values.empty())
        return;
    if (values.size() > 1 && values[0] == u"onMetaData"_s) {
        _isGreeted = true;
        _control.learnFile(values[1]);
    }
    // Other codes of onPlayStatus go to the client at once. Only the completion is held back,
    // until playback reaches the end of what is held now: with the end at 42 000 ms and the
    // position at 40 000, it is heard about 2 s later.
    const bool isEnd =
        values.size() > 1 && values[0] == u"onPlayStatus"_s && values[1]["code"] == u"NetStream.Play.Complete"_s;
    if (!isEnd) {
        callClient(values);
        return;
    }
    didEnd();
    _ending = {_buffer.endMs(), values};
}

void PlayStream::callClient(const std::vector<Value>& message)
{
    // The message must not be empty; dataReceived sees to that. The client may be null, and a name
    // it doesn't know is passed over.
    const auto method = _client ? _client->find(message[0].toText()) : nullptr;
    if (method)
        UncaughtErrors::guard([&] { method({message.begin() + 1, message.end()}); });
}

void PlayStream::mediaReceived(const RtmpMessage& message)
{
    if (!_control.isOpen())
        return;
    _heardAtMs = clock::now();
    const bool isPicture = message.type == RtmpMessage::Type::Video;
    _hasPictures |= isPicture;
    // Measured before this message is added. The last argument tells whether less than the buffer
    // time was held: with 0.1 s, 60 ms gives true.
    _meter.received(isPicture ? ReceptionMeter::Kind::Video : ReceptionMeter::Kind::Audio, message.body.size(),
                    _buffer.lengthMs() < _bufferSeconds * 1000);
    if (!_decoder) {
        SoundOutput::instance().add(_track);
        _decoder = std::make_unique<StreamDecoder>(_track, [this] { advance(); });
    }
    // Asked before the message is added, as the buffer may not be empty afterwards. So the count
    // starts again each time the buffer had emptied.
    if (_buffer.isEmpty() || _arrivesSinceMs == 0)  // it may have gone on without anything
        _arrivesSinceMs = clock::uptimeMs();
    const auto plannedMs = _buffer.nextNeedMs(SoundTrack::leastAheadMs);
    _buffer.add(message);
    _isGreeted |= _buffer.isEmpty();  // it was no sound or picture
    if (!_control.received(isPicture))
        return;
    const bool mayBeFirst = isPicture && _duePictures.awaitsFirst();
    // If the decoder was to be fed at 5000 ms and this message brings that forward to 4800, the
    // planned advance would come too late. An empty optional compares as less, so a need that has
    // vanished leads to an advance, too.
    const bool isSooner = !plannedMs || _buffer.nextNeedMs(SoundTrack::leastAheadMs) < plannedMs;
    if (!_buffer.isRunning() || mayBeFirst || isSooner)  // else it advances by itself when it is time
        advance();
}

// Playing

void PlayStream::forget()
{
    // The buffer itself isn't touched here; the callers leave that to _control.
    _ending.reset();
    _duePictures.restart();
    if (_decoder)
        _decoder->flush();
}

void PlayStream::advance()
{
    // Nothing is planned either: the next message or status has to set it going again.
    if (_control.isElsewhere())
        return;
    // Listeners and client methods called below may drop the last reference to this stream.
    const auto self = share(this);
    // Comes first, since all steps below go by the buffer's new state and position. Planning comes
    // last, since it reads what they have left.
    const auto change = _buffer.update();
    if (change == PlayBuffer::Change::Filled)
        report("NetStream.Buffer.Full");
    else if (change == PlayBuffer::Change::RanDry && !_control.isStartAwaited())
        report("NetStream.Buffer.Empty");

    _control.update();
    feedDecoder();
    showDuePicture();
    tellOfEnd();
    planNextAdvance();
}

void PlayStream::feedDecoder()
{
    if (!_decoder || _buffer.isEmpty())
        return;
    // Several at a time: it costs more to wake the decoder than to decode a sound.
    const auto need = _buffer.nextNeedMs(SoundTrack::leastAheadMs);
    // A buffer that stands still is drawn on at once, a running one only when the decoder's supply
    // is due: with a need at 5000 ms, nothing is taken at 4990.
    if (!_buffer.isRunning() || (need && *need <= _buffer.positionMs())) {
        // The first picture of a new place is worth waiting for: the stream may rest there, and then it is seen early.
        const bool awaitsFirst = _duePictures.awaitsFirst();
        const bool isSeenEarly = awaitsFirst && _control.isPaused();
        const double aheadMs = isSeenEarly ? StartingPoint::usuallyToleratedMs : SoundTrack::mostAheadMs;
        _meter.picturesDropped(_decoder->decode(_buffer.take(aheadMs), !awaitsFirst));
    }
    // Who joins has waited for a key frame already, and needn't wait for its time, too: nothing else is to be seen.
    if (_buffer.isLive() && _duePictures.awaitsFirst() && _duePictures.areNone() && _decoder->isIdle())
        _decoder->decode(_buffer.takePicture());
    // Only after the last unit has been handed over may the decoder be told that no more follows.
    if (_buffer.isComplete() && !_buffer.hasUnits())
        _decoder->finish();
}

void PlayStream::showDuePicture()
{
    if (!_decoder)
        return;
    auto [pictures, areAll] = _decoder->takePictures(_duePictures.awaitsFirst() || !_buffer.isRunning());
    _duePictures.add(std::move(pictures));
    // If no picture is due, the old one stays, so that a short gap doesn't flicker. It is cleared
    // only when a new place has none ready and its next one is later than is tolerated. The last
    // condition keeps an empty feed from being cleared again and again.
    if (auto picture = _duePictures.take(areAll))
        _pictures->show(std::move(picture));
    else if (areAll && _duePictures.awaitsFirst() && _duePictures.areNone() &&
             _buffer.isNextPictureLater(StartingPoint::usuallyToleratedMs) && _pictures->picture())
        _pictures->show(nullptr);
}

void PlayStream::tellOfEnd()
{
    // Some servers say so before the last sound, which may be too little to be gathered.
    const bool isUnderWay = _buffer.isFilled() || (_buffer.isSilent() && !_buffer.isComplete());
    if (!_ending || _control.isPaused())
        return;
    // An empty buffer has nothing left to wait for. _ending is emptied before the client is
    // called, so a client that starts something new from there neither hears it twice nor has a
    // new ending wiped out.
    if (_buffer.isEmpty() || (isUnderWay && _buffer.positionMs() >= _ending->positionMs))
        callClient(std::exchange(_ending, {})->message);
}

void PlayStream::planNextAdvance()
{
    // What comes wakes it, but more may have to be asked for.
    const bool mayOrder = _control.isServed() && !_buffer.isLive() && !_buffer.isComplete();
    const double untilNextOrderMs = _buffer.isFilled() ? 500 : 100;
    // The position stands still, so no time can be reckoned from it. Instead it looks again after
    // a fixed while, or when the little that is held may be played. If neither applies, only what
    // arrives or is called from outside wakes it.
    if (!_buffer.isRunning()) {
        if (mayOrder && !(_control.isPaused() && _buffer.isSilent()))
            advanceAfter(untilNextOrderMs);
        else if (const auto ms = _buffer.playsLittleInMs())
            advanceAfter(std::ceil(*ms));
        return;
    }
    // The earliest reason wins; a missing one counts as INFINITY and never does. At position 1000,
    // with a need at 1400, a picture at 1033.4 and the next order at 1500, it wakes after 33.4 ms,
    // rounded up to 34.
    std::optional<double> next = _buffer.nextNeedMs(SoundTrack::leastAheadMs);
    if (const auto picture = _duePictures.nextMs())
        next = std::min(next.value_or(INFINITY), *picture);
    if (_ending)
        next = std::min(next.value_or(INFINITY), _ending->positionMs);
    if (mayOrder)
        next = std::min(next.value_or(INFINITY), _buffer.positionMs() + untilNextOrderMs);
    if (next)
        advanceAfter(std::ceil(*next - _buffer.positionMs()));  // a hair's breadth would be lost on the clock
}

void PlayStream::advanceAfter(double ms)
{
    // At most one advance is planned at a time, and the latest plan replaces the former, even if
    // that was sooner.
    Schedule::instance().cancel(_nextAdvance);
    _nextAdvance = Schedule::instance().after(ms, [this] {
        // Cleared before advance(), which usually plans the next call and would otherwise cancel a
        // ticket that has already run.
        _nextAdvance = 0;
        advance();
    });
}

}  // namespace aulivo
