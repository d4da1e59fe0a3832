#include "runtime/media/streams/PlayControl.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "runtime/media/streams/PlayRange.h"
#include "runtime/rtmp/MessageChannel.h"
#include "runtime/time/Clock.h"
#include "runtime/value/limits.h"

namespace aulivo {
namespace {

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

// What the user wants

void PlayControl::play(const QString& name, const PlayRange& range, bool reset)
{
    expectStart(range, reset);
    _channel.sendCommand(u"play"_s, {name, startOnWire(range), lengthOnWire(range), reset});
}

void PlayControl::play(const PlayTransition& transition)
{
    expectStart(transition.range, transition.transition == u"reset"_s);
    _channel.sendCommand(u"play2"_s, {Value::record({{u"streamName"_s, transition.name},
                                                     {u"start"_s, startOnWire(transition.range) / 1000},
                                                     {u"len"_s, lengthOnWire(transition.range) / 1000},
                                                     {u"offset"_s, transition.offsetSeconds.value_or(-1)},
                                                     {u"transition"_s, transition.transition}})});
}

void PlayControl::expectStart(const PlayRange& range, bool reset)
{
    const bool isRecorded = range.kind == PlayRange::Kind::Recorded;
    _sentAtMs = clock::now();
    if (reset || !isOpen())  // else it stays where it is, or goes on to where it was sent
        _placeMs = isRecorded ? range.startSeconds * 1000 : 0;
    if (reset) {
        _server = Server::Starting;
        _isTakingOver = range.takesOver;
        _isPassedBy = false;
        _nextPlaceMs.reset();
        _resumption = {};
        _startingPoint = {};
        _startingPoint.setPlace(_placeMs);
        _supply = {};
        _supply.restart(_placeMs);
        _buffer.setLive(!isRecorded);
        _isPaused = _isHeld = _isElsewhere = false;
        standOrGoOn();
    } else if (!isOpen()) {
        _server = Server::Playing;
    }
    orderSupply();
}

void PlayControl::pause()
{
    if (!isOpen())
        return;
    _isPaused = true;
    standOrGoOn();
    restOnceFilled();
}

void PlayControl::resume()
{
    goOn();
    _isPaused = false;
    standOrGoOn();
}

void PlayControl::seek(double ms)
{
    if (!isOpen())
        return;
    constexpr double nearMs = 1000;
    constexpr double patienceSeconds = 5;  // some answers never come
    _nextPlaceMs = std::max(0.0, ms);
    _resumption.end();
    const bool isNear = _buffer.isFilled() && std::abs(*_nextPlaceMs - _buffer.positionMs()) < nearMs;
    setElsewhere(_isElsewhere || !isNear);
    if (_server != Server::Starting || secondsUnanswered() > patienceSeconds)
        goToNextPlace();
}

void PlayControl::setHeld(bool isHeld)
{
    _isHeld = isHeld;
    standOrGoOn();
}

void PlayControl::close()
{
    _channel.sendCommand(u"closeStream"_s, {});
    _server = Server::Closed;
    _unansweredOrders = 0;
    _isPassedBy = false;
    _nextPlaceMs.reset();
    _resumption.end();
    _isPaused = _isHeld = _isElsewhere = false;
    standOrGoOn();
    _buffer.restart(_placeMs);
}

void PlayControl::questionAnswered(double askedAtMs, bool isAwake)
{
    _questionMs = askedAtMs;
    if (askedAtMs > _orderedAtMs)  // some answers never come
        _unansweredOrders = 0;
    _supply.answered(askedAtMs, isAwake);
}

double PlayControl::secondsUnanswered() const
{
    const bool isOnItsWay = _questionMs && *_questionMs < _sentAtMs;
    return _server == Server::Starting && !isOnItsWay ? (clock::now() - _sentAtMs) / 1000 : 0;
}

/// Or goes on, once there is no reason any more.
void PlayControl::standOrGoOn()
{
    _buffer.setPaused(_isPaused || _isHeld || _isElsewhere);
}

void PlayControl::setElsewhere(bool isElsewhere)
{
    _isElsewhere = isElsewhere;
    standOrGoOn();
}

// What the server is told

void PlayControl::update()
{
    restOnceFilled();
    orderSupply();
    if (!isServed() || _buffer.isFilled() || _buffer.isLive())
        return;
    const bool isInVain = !_isHeld && _supply.isInVain();  // who holds it knows whether the line is stuck
    if (!isInVain && !_supply.isNothingToCome())
        return;
    _startingPoint.stay();  // there is nothing before what comes next
    if (isInVain || !_supply.mayBeginLate())
        _buffer.goOnInSilence();
}

void PlayControl::restOnceFilled()
{
    if (!_isPaused || _server != Server::Playing || !_buffer.isFilled())
        return;
    _server = Server::Resting;
    _supply.rest();
    giveOrder(u"pause"_s, {true, _buffer.endMs()});
}

void PlayControl::goOn()
{
    if (_server != Server::Resting)
        return;
    _server = Server::Playing;
    _buffer.skipRepeated();
    _supply.restart(_buffer.endMs());
    orderSupply();
    giveOrder(u"pause"_s, {false, _buffer.endMs()});
}

/// On a busy line its answer takes long, and all that is sent of this place meanwhile would come before the next one.
void PlayControl::passBy()
{
    constexpr double usualMs = 500;
    if (_isPassedBy || !_nextPlaceMs || clock::now() - _sentAtMs < usualMs)
        return;
    _isPassedBy = true;
    giveOrder(u"pause"_s, {true, _placeMs});
}

void PlayControl::goToNextPlace()
{
    if (!_nextPlaceMs)
        return;
    _placeMs = *std::exchange(_nextPlaceMs, {});
    _startingPoint.setPlace(_placeMs);
    goToStartingPoint();
}

void PlayControl::goToStartingPoint()
{
    goOn();  // who rests sends no picture of another place
    if (std::exchange(_isPassedBy, false))
        giveOrder(u"pause"_s, {false, _placeMs});
    _server = Server::Starting;
    _sentAtMs = clock::now();
    _supply = {};
    _supply.restart(_placeMs);
    orderSupply();
    giveOrder(u"seek"_s, {_startingPoint.askedMs()});
}

void PlayControl::giveOrder(const QString& name, const std::vector<Value>& arguments)
{
    ++_unansweredOrders;
    _orderedAtMs = clock::now();
    _channel.sendCommand(name, arguments);
}

/// Servers send at least so far ahead, and a little further than playing needs: who watches the buffer wants to see it
/// grow. Further only with a reserve: a change of quality shows only behind all that was sent.
void PlayControl::orderSupply()
{
    constexpr double surplusMs = 2000;
    constexpr std::int64_t mostReserveBytes = limits::streamBytes / 4;
    if (!isOpen())
        return;
    const double aheadMs = std::clamp(_buffer.fillLength() + surplusMs, leastAheadMs, 1e9);
    const double reserveMs = _buffer.heldBytes() < mostReserveBytes ? _reserveMs : 0;
    const bool isLive = _buffer.isLive() && !isStartAwaited();  // before that nobody knows
    // Until something comes, the clock still stands at the place before.
    const double positionMs = _buffer.isEmpty() ? _placeMs : _buffer.positionMs();
    if (const auto ms = isLive ? _supply.orderLive(aheadMs) : _supply.order(positionMs, aheadMs, reserveMs))
        _channel.sendBufferLength(*ms);
}

// What the server does

void PlayControl::began(PlayBuffer::Cause cause)
{
    endStart();
    restart(cause);
    goToNextPlace();
}

void PlayControl::tookOver()
{
    endStart();
    _buffer.replaceFromNext();
}

void PlayControl::refused()
{
    endStart();
    _startingPoint.stay();
    _supply.restart(_buffer.endMs());
    goToNextPlace();
}

void PlayControl::endStart()
{
    if (_server == Server::Starting)
        _server = Server::Playing;
    setElsewhere(_nextPlaceMs.has_value());
}

void PlayControl::restart(PlayBuffer::Cause cause)
{
    goOn();  // it has heard of a pause that came too soon
    _resumption.end();
    _buffer.restart(_placeMs, cause);
    _supply.restart(_placeMs);
    orderSupply();
}

/// What has come since the order was still of the time before the rest.
void PlayControl::wentOn()
{
    _buffer.skipRepeated();
    _supply.restart(_buffer.endMs());
    const bool isSent = _server == Server::Starting || _server == Server::Closed;
    if (isSent || _buffer.isLive() || _buffer.isEmpty() || _buffer.isComplete())
        return;
    _buffer.keepPlace();
    _resumption.begin(_buffer.endMs());
    _startingPoint.stay();
}

void PlayControl::answeredOrder()
{
    _unansweredOrders = std::max(0, _unansweredOrders - 1);
}

void PlayControl::cameBack()
{
    endStart();
    _buffer.goBack();
    _supply.restart(_buffer.endMs());
}

bool PlayControl::received(bool isPicture)
{
    const auto arrivedMs = _buffer.arrivedMs();
    if (_server == Server::Starting)
        passBy();
    if (!arrivedMs || _buffer.isLive() || _server == Server::Starting)
        return true;
    if (!accept(*arrivedMs, isPicture)) {
        goToStartingPoint();
        return false;
    }
    _supply.arrived(*arrivedMs, _buffer.positionMs());
    orderSupply();
    return true;
}

/// False: it is from the wrong place, and there is another one to send the server to.
bool PlayControl::accept(double arrivedMs, bool isPicture)
{
    constexpr double toleratedMs = 200;  // what is held is played on meanwhile
    const auto heldToMs = _resumption.placeMs();
    if (heldToMs && !_resumption.accept(arrivedMs, _startingPoint.lastKeyFrameMs(*heldToMs))) {
        _placeMs = *heldToMs;
        _startingPoint.setPlace(_placeMs, toleratedMs);
        return false;
    }
    if (!_startingPoint.accept(arrivedMs, isPicture)) {
        setElsewhere(_isElsewhere || !heldToMs);
        return false;
    }
    if (_startingPoint.isSettled())
        _resumption.learn(arrivedMs);
    return true;
}

}  // namespace aulivo
