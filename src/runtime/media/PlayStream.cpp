#include "runtime/media/PlayStream.h"

#include <algorithm>
#include <array>
#include <utility>

#include "runtime/media/PictureFeed.h"
#include "runtime/media/SoundOutput.h"
#include "runtime/media/StreamDecoder.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/rtmp/ControlMessage.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

/// Servers send at least so far ahead, and a little further than playing needs: who watches the buffer wants to see it
/// grow. Not much further: a change of quality shows only behind all that was sent.
constexpr double leastAheadMs = 10'000;
constexpr double reserveMs = 2000;

/// After these the server sends nothing more, and a buffer that runs dry is no trouble.
constexpr std::array endingCodes = {u"NetStream.Play.Stop", u"NetStream.Play.StreamNotFound", u"NetStream.Play.Failed",
                                    u"NetStream.Play.UnpublishNotify"};

bool endsStream(const QString& code)
{
    return std::ranges::any_of(endingCodes, [&](const char16_t* ending) { return code == QStringView(ending); });
}

PlayStream::StatisticsSource& statisticsSource()
{
    static PlayStream::StatisticsSource source;
    return source;
}

double startOnWire(const PlayRange& range)
{
    constexpr double liveElseRecorded = -2000;
    constexpr double liveOnly = -1000;
    switch (range.kind) {
    case PlayRange::Kind::LiveElseRecorded: return liveElseRecorded;
    case PlayRange::Kind::LiveOnly: return liveOnly;
    case PlayRange::Kind::Recorded: break;
    }
    return std::max(0.0, range.startSeconds * 1000);
}

double lengthOnWire(const PlayRange& range)
{
    constexpr double toTheEnd = -1000;
    return range.lengthSeconds ? *range.lengthSeconds * 1000 : toTheEnd;
}

}  // namespace

PlayStream::PlayStream(std::shared_ptr<RtmpConnection> connection) : MediaStream(std::move(connection)) {}

PlayStream::PlayStream(std::shared_ptr<MessageChannel> channel) : MediaStream(std::move(channel)) {}

PlayStream::~PlayStream()
{
    Schedule::instance().cancel(_nextAdvance);
}

void PlayStream::initialize()
{
    MediaStream::initialize();
    _heardAtMs = Schedule::instance().now();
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
    expectStart(reset, range);
    channel().sendCommand(u"play"_s, {name, startOnWire(range), lengthOnWire(range), reset});
}

void PlayStream::play(const PlayTransition& transition)
{
    expectStart(transition.transition == u"reset"_s, transition.range);
    channel().sendCommand(u"play2"_s, {Value::record({{u"streamName"_s, transition.name},
                                                      {u"start"_s, startOnWire(transition.range) / 1000},
                                                      {u"len"_s, lengthOnWire(transition.range) / 1000},
                                                      {u"offset"_s, transition.offsetSeconds.value_or(-1)},
                                                      {u"transition"_s, transition.transition}})});
}

void PlayStream::expectStart(bool reset, const PlayRange& range)
{
    _heardAtMs = _askedAtMs = Schedule::instance().now();
    if (reset || _state == State::Closed)  // else it stays where it is, or goes on to where it was sent
        _startMs = range.kind == PlayRange::Kind::Recorded ? range.startSeconds * 1000 : 0;
    if (reset) {
        _state = State::Starting;
        _soughtMs.reset();
        _isElsewhere = _isHeld = false;
        _startingPoint = {};
        _startingPoint.setPlace(_startMs);
        _buffer.setLive(range.kind != PlayRange::Kind::Recorded);
        _buffer.setPaused(false);
        _supply = {};
        _supply.restart(_startMs);
    } else if (_state == State::Closed) {
        _state = State::Playing;
    }
    order();
}

void PlayStream::started()
{
    if (isStarting())
        _state = isPaused() ? State::Pausing : State::Playing;
}

bool PlayStream::isPaused() const
{
    return _state == State::StartingPaused || _state == State::Pausing || _state == State::Paused;
}

void PlayStream::pause()
{
    if (isPaused() || _state == State::Closed)
        return;
    _state = isStarting() ? State::StartingPaused : State::Pausing;
    rest();
    pauseServer();
}

void PlayStream::resume()
{
    if (!isPaused())
        return;
    letServerGoOn();
    _state = isStarting() ? State::Starting : State::Playing;
    _heardAtMs = Schedule::instance().now();
    rest();
    advanceAfter(0);
}

void PlayStream::setElsewhere(bool isElsewhere)
{
    _isElsewhere = isElsewhere;
    rest();
}

void PlayStream::setHeld(bool isHeld)
{
    if (_state == State::Closed || std::exchange(_isHeld, isHeld) == isHeld)
        return;
    rest();
    advanceAfter(0);
}

void PlayStream::rest()
{
    _buffer.setPaused(isPaused() || _isElsewhere || _isHeld);
}

/// Once the buffer is full, so that there is a picture to show.
void PlayStream::pauseServer()
{
    if (_state != State::Pausing || !_buffer.isFilled())
        return;
    _state = State::Paused;
    _supply.rest();
    channel().sendCommand(u"pause"_s, {true, _buffer.endMs()});
}

void PlayStream::letServerGoOn()
{
    if (_state != State::Paused)
        return;
    _state = State::Pausing;
    _buffer.skipRepeated();
    _supply.restart(_buffer.endMs());
    order();
    channel().sendCommand(u"pause"_s, {false, _buffer.endMs()});
}

void PlayStream::seek(double seconds)
{
    if (_state == State::Closed)
        return;
    constexpr double nearMs = 1000;
    constexpr double patienceSeconds = 5;  // some answers never come
    _soughtMs = std::max(0.0, seconds * 1000);
    const bool isNear = _buffer.isFilled() && std::abs(*_soughtMs - _buffer.positionMs()) < nearMs;
    setElsewhere(_isElsewhere || !isNear);
    if (!isStarting() || secondsUnanswered() > patienceSeconds)
        askForPlace();
}

void PlayStream::askForPlace()
{
    if (!_soughtMs)
        return;
    _startMs = *std::exchange(_soughtMs, {});
    _startingPoint.setPlace(_startMs);
    seekServer();
}

void PlayStream::seekServer()
{
    letServerGoOn();  // else there would be no picture of the new place
    _state = isPaused() ? State::StartingPaused : State::Starting;
    _askedAtMs = Schedule::instance().now();
    _supply = {};
    _supply.restart(_startMs);
    order();
    channel().sendCommand(u"seek"_s, {_startingPoint.askedMs()});
}

void PlayStream::close()
{
    if (std::exchange(_state, State::Closed) == State::Closed)
        return;
    channel().sendCommand(u"closeStream"_s, {});
    _soughtMs.reset();
    _isElsewhere = _isHeld = false;
    rest();
    restart();
    Schedule::instance().cancel(std::exchange(_nextAdvance, 0));
}

void PlayStream::setWanted(bool& what, bool wanted)
{
    if (!isWanted())
        _heardAtMs = Schedule::instance().now();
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
    _bufferSeconds = seconds;
    _buffer.setFillLength(seconds * 1000);
    if (_state == State::Closed)
        return;
    order();
    advanceAfter(0);  // the buffer may be full by now
}

void PlayStream::order()
{
    if (_state == State::Closed)
        return;
    const double aheadMs = std::clamp(_bufferSeconds * 1000 + reserveMs, leastAheadMs, 1e9);
    const bool isLive = _buffer.isLive() && !isStarting();  // before that nobody knows
    if (const auto ms = isLive ? _supply.orderLive(aheadMs) : _supply.order(_buffer.positionMs(), aheadMs))
        channel().sendBufferLength(*ms);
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

bool PlayStream::isReady() const
{
    return !isStarting() && (_buffer.isFilled() || _buffer.isComplete());
}

double PlayStream::secondsUnanswered() const
{
    return isStarting() ? (Schedule::instance().now() - _askedAtMs) / 1000 : 0;
}

/// To the place that was asked for or, after a rest, through what had come before it. Who has only run dry may have
/// nothing to show for a while.
bool PlayStream::isOnItsWay() const
{
    const auto arrivedMs = _buffer.arrivedMs();
    const double wantedMs = std::max(_buffer.beginMs(), _buffer.endMs() - PlayLine::farthestApartMs);
    return !isStarting() && !_buffer.isFilled() && arrivedMs && *arrivedMs < wantedMs;
}

bool PlayStream::isAwaited() const
{
    return isWanted() && (_state == State::Starting || (_state == State::Playing && !_buffer.isComplete()));
}

double PlayStream::secondsOfSilence() const
{
    return isAwaited() ? (Schedule::instance().now() - _heardAtMs) / 1000 : 0;
}

double PlayStream::framesPerSecond() const
{
    return _meter.framesPerSecond();
}

std::optional<StreamStatistics> PlayStream::statistics() const
{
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
    _heardAtMs = Schedule::instance().now();
    const QString code = info["code"].toText();
    const bool isStart = code == u"NetStream.Play.Start"_s && isStarting();  // else one item of a list follows another
    const bool hasMoved = code == u"NetStream.Seek.Notify"_s;
    const bool isError = isStarting() && info["level"].toText() == u"error"_s && !endsStream(code);
    const bool isRefused = isError || code == u"NetStream.InvalidArg"_s || code == u"NetStream.Seek.Failed"_s;
    if (isStart || hasMoved || code == u"NetStream.Play.Reset"_s) {
        letServerGoOn();  // it has heard of a pause that came too soon
        if (isStart || hasMoved)
            started();
        restart(hasMoved ? PlayBuffer::Begin::Seek : PlayBuffer::Begin::Play);
        _supply.restart(_startMs);
        order();
    } else if (code == u"NetStream.Unpause.Notify"_s) {
        _buffer.skipRepeated();  // what came since the order was still of the time before the rest
        _supply.restart(_buffer.endMs());
    } else if (code == u"NetStream.Play.Transition"_s) {
        _buffer.replaceFromNext();
        _endings.clear();  // the new one has its own
    } else if (isRefused) {
        started();
        _startingPoint.stay();
        _supply.restart(_buffer.endMs());
        advanceAfter(0);
    } else if (endsStream(code)) {
        _buffer.setComplete(true);
        advanceAfter(0);
    }
    if (isStart || hasMoved || isRefused) {
        setElsewhere(_soughtMs.has_value());
        askForPlace();
    }
    MediaStream::statusReceived(info);
}

void PlayStream::connectionClosed()
{
    _buffer.setComplete(true);
    MediaStream::connectionClosed();
}

void PlayStream::userControlReceived(std::uint16_t event)
{
    if (event == controlMessage::StreamIsRecorded) {
        _buffer.setLive(false);
    } else if (event == controlMessage::StreamEnd) {
        _buffer.setComplete(true);
        advanceAfter(0);
    }
}

void PlayStream::dataReceived(const std::vector<Value>& values, std::int64_t size)
{
    _meter.received(ReceptionMeter::Kind::Data, size, false);
    if (values.empty())
        return;
    if (values.size() > 1 && values[0] == u"onMetaData"_s)
        _startingPoint.learnFile(values[1]);
    const bool isEnd =
        values.size() > 1 && values[0] == u"onPlayStatus"_s && values[1]["code"] == u"NetStream.Play.Complete"_s;
    if (!isEnd) {
        callClient(values);
        return;
    }
    _buffer.setComplete(true);
    _endings.push_back({_buffer.endMs(), values});
    advanceAfter(0);
}

void PlayStream::callClient(const std::vector<Value>& message)
{
    const auto method = _client ? _client->find(message[0].toText()) : nullptr;
    if (method)
        UncaughtErrors::guard([&] { method({message.begin() + 1, message.end()}); });
}

void PlayStream::mediaReceived(const RtmpMessage& message)
{
    if (_state == State::Closed)
        return;
    _heardAtMs = Schedule::instance().now();
    const auto kind =
        message.type == RtmpMessage::Type::Video ? ReceptionMeter::Kind::Video : ReceptionMeter::Kind::Audio;
    _meter.received(kind, message.body.size(), _buffer.lengthMs() < _bufferSeconds * 1000);
    if (!_decoder) {
        SoundOutput::instance().add(_track);
        _decoder = std::make_unique<StreamDecoder>(_track, [this] { advance(); });
    }
    const bool isFirst = _buffer.isEmpty();
    if (isFirst)
        _arrivesSinceMs = clock::uptimeMs();
    const auto planned = _buffer.nextNeedMs(SoundTrack::leastAheadMs);
    _buffer.add(message);
    if (const auto arrivedMs = _buffer.arrivedMs(); arrivedMs && !_buffer.isLive() && !isStarting()) {
        if (!_startingPoint.accepts(*arrivedMs, message.type == RtmpMessage::Type::Video)) {
            setElsewhere(true);
            return seekServer();
        }
        _supply.arrived(*arrivedMs, _buffer.positionMs());
        order();
    }
    const bool mayBeFirst = message.type == RtmpMessage::Type::Video && _showing == Showing::AwaitsFirst;
    if (!_buffer.isRunning() || mayBeFirst || !planned || _buffer.nextNeedMs(SoundTrack::leastAheadMs) < planned)
        advance();
}

// Playing

void PlayStream::restart(PlayBuffer::Begin begin)
{
    _buffer.restart(_startMs, begin);
    _endings.clear();
    _decoded.clear();
    _showing = Showing::AwaitsFirst;
    if (_decoder)
        _decoder->flush();
}

void PlayStream::advance()
{
    if (_isElsewhere)
        return;
    const auto self = share(this);
    const auto change = _buffer.update();
    if (change == PlayBuffer::Change::Filled)
        report("NetStream.Buffer.Full");
    else if (change == PlayBuffer::Change::RanDry && !isStarting())
        report("NetStream.Buffer.Empty");

    pauseServer();
    feedDecoder();
    showDuePicture();
    tellOfEnd();
    order();
    planNextAdvance();
}

void PlayStream::feedDecoder()
{
    if (!_decoder || _buffer.isEmpty())
        return;
    // Several at a time: it costs more to wake the decoder than to decode a sound.
    const auto need = _buffer.nextNeedMs(SoundTrack::leastAheadMs);
    if (!_buffer.isRunning() || (need && *need <= _buffer.positionMs())) {
        auto units = _buffer.take(SoundTrack::mostAheadMs);
        leaveOutPictures(units);
        if (!units.empty())
            _decoder->decode(std::move(units));
    }
    if (_buffer.isLive() && _showing == Showing::AwaitsFirst && _decoded.empty() && _decoder->isIdle())
        hurryPicture();
    if (_buffer.isComplete() && !_buffer.hasUnits())
        _decoder->finish();
}

/// Who joins has been waiting for the next key frame, and needn't wait for its time, too: nothing else is to be seen.
void PlayStream::hurryPicture()
{
    if (auto units = _buffer.takePicture(); !units.empty())
        _decoder->decode(std::move(units));
}

/// On a machine that takes longer to decode than they last, pictures are left out up to the next key frame; the sound
/// goes on. The first picture of a new place is worth waiting for: the stream may rest there.
void PlayStream::leaveOutPictures(std::vector<PlayBuffer::Unit>& units)
{
    const bool isBehind = _showing != Showing::AwaitsFirst && _decoder->isTooSlow();
    std::erase_if(units, [&](const PlayBuffer::Unit& unit) {
        if (!unit.isVideo || unit.isHeader)
            return false;
        if (isBehind)
            _showing = Showing::SkipsToKeyFrame;
        else if (_showing == Showing::SkipsToKeyFrame && unit.isKeyFrame)
            _showing = Showing::InTime;
        if (_showing != Showing::SkipsToKeyFrame)
            return false;
        _meter.picturesDropped(1);
        return true;
    });
}

void PlayStream::showDuePicture()
{
    if (!_decoder)
        return;
    const bool awaitsFirst = _showing == Showing::AwaitsFirst;
    std::ranges::move(_decoder->takePictures(awaitsFirst || !_buffer.isRunning()), std::back_inserter(_decoded));
    if (awaitsFirst && !hasReachedItsPlace())
        return;
    auto picture = takeDuePicture();
    if (!picture)
        return;
    if (awaitsFirst)
        _showing = Showing::InTime;
    _meter.pictureShown();
    _pictures->show(std::move(picture));
}

/// Where a server has to begin at an earlier key frame, the pictures up to the place asked for are not shown. Which is
/// the first one there is known once one has come for this very place or a later one, or no other is on its way.
bool PlayStream::hasReachedItsPlace()
{
    const double place = _buffer.beginMs();
    const auto later = std::ranges::find_if(_decoded, [&](const auto& decoded) { return decoded.positionMs > place; });
    const bool isThere = !_decoded.empty() && _decoded.back().positionMs >= place;
    if (later - _decoded.begin() > 1)
        _decoded.erase(_decoded.begin(), std::prev(later));
    return isThere || ((_buffer.isRunning() || _buffer.isComplete()) && _decoder->isIdle());
}

std::shared_ptr<const VideoPicture> PlayStream::takeDuePicture()
{
    const bool awaitsFirst = _showing == Showing::AwaitsFirst;
    if (!_buffer.isRunning() && !_buffer.isComplete() && !awaitsFirst)
        return nullptr;
    const auto later = std::ranges::find_if(
        _decoded, [position = _buffer.positionMs()](const auto& decoded) { return decoded.positionMs > position; });
    const bool isFirst = awaitsFirst && later == _decoded.begin() && later != _decoded.end();
    const auto end = isFirst ? std::next(later) : later;
    if (end == _decoded.begin())
        return nullptr;
    auto picture = std::move(std::prev(end)->picture);
    if (!awaitsFirst)
        _meter.picturesDropped(static_cast<int>(end - _decoded.begin()) - 1);
    _decoded.erase(_decoded.begin(), end);
    return picture;
}

void PlayStream::tellOfEnd()
{
    while (!_endings.empty() && !isPaused() &&
           (_buffer.isEmpty() || (_buffer.isFilled() && _buffer.positionMs() >= _endings.front().positionMs))) {
        const Ending ending = std::move(_endings.front());
        _endings.pop_front();
        callClient(ending.message);
    }
}

void PlayStream::planNextAdvance()
{
    if (!_buffer.isRunning()) {  // what is still to come wakes it, but more may have to be asked for
        constexpr double untilNextOrderMs = 200;
        if (isAwaited() && !_buffer.isLive() && !_buffer.isEmpty())
            advanceAfter(untilNextOrderMs);
        return;
    }
    // Waking for pictures feeds the decoder on the way; only without them its own time counts.
    std::optional<double> next = _buffer.nextNeedMs(SoundTrack::leastAheadMs);
    if (!_decoded.empty() && _showing != Showing::AwaitsFirst)
        next = std::min(next.value_or(INFINITY), _decoded.front().positionMs);
    if (!_endings.empty())
        next = std::min(next.value_or(INFINITY), _endings.front().positionMs);
    if (next)
        advanceAfter(std::ceil(*next - _buffer.positionMs()));  // a hair's breadth would be lost on the clock
}

void PlayStream::advanceAfter(double ms)
{
    Schedule::instance().cancel(_nextAdvance);
    _nextAdvance = Schedule::instance().after(ms, [this] {
        _nextAdvance = 0;
        advance();
    });
}

}  // namespace aulivo
