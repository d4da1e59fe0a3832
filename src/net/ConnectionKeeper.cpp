#include "net/ConnectionKeeper.h"

#include "net/ServerConnectionManager.h"
#include "net/pauseAfterFailures.h"
#include "runtime/rtmp/Transport.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

constexpr double knockEveryMs = 3000;  // a lost greeting is repeated ever later

}  // namespace

ConnectionKeeper::ConnectionKeeper(std::shared_ptr<ServerConnectionManager> server, Callback<void()> connect)
    : _server(std::move(server)), _connect(std::move(connect))
{
}

ConnectionKeeper::~ConnectionKeeper() = default;

void ConnectionKeeper::initialize()
{
    _pause->addEventListener(Timer::timer, {this, &ConnectionKeeper::connectAnew});
    if (_server->isConnected())
        connected();
}

void ConnectionKeeper::turnTo(State state)
{
    const bool wasSound = isSound();
    if (_state == State::Sound)
        _missingSinceMs = awaitedSinceMs();
    _state = state;
    _since = clock::now();
    _pause->stop();
    _newcomer.reset();
    _isNewcomerIn = false;
    if (state == State::Sound) {
        _isCertain = false;
        _entrance = Entrance::Unknown;
    }
    if (wasSound != isSound())
        onTurn();
}

// What its owner tells

void ConnectionKeeper::connected()
{
    _heardAtMs = clock::now();
    _askedAtMs = 0;  // what the old one owed is awaited on this one
    turnTo(State::Sound);
    if (_isOnTrial)
        putQuestion();
}

void ConnectionKeeper::lost()
{
    constexpr double steadyMs = 10'000;
    if (_state == State::Hanging) {
        if (_isNewcomerIn)  // and this one was left hanging as long as it was open
            connectAnew();
        return;
    }
    if (_state == State::Asked)
        return hang();  // others hang, too: there may be no network to connect it over
    if (_state == State::Sound && clock::now() - _since >= steadyMs)
        _failures = 0;
    turnTo(State::Waiting);
    _pause->setDelay(pauseAfterFailures(++_failures));
    _pause->restart();
}

/// Whoever wishes it again and again mustn't send an attempt back to its first way each time.
void ConnectionKeeper::connectNow()
{
    constexpr double noticeableSeconds = 1;
    constexpr double impatienceMs = 1000;
    const bool isUnderWay = _state == State::Connecting && triesAllWays && _isHopeful;
    if (isUnderWay || ((_state == State::Connecting || _state == State::Asked) && clock::now() - _since < impatienceMs))
        return;
    if (_state == State::Waiting || _state == State::Connecting)
        return connectAnew();
    if (_state == State::Sound && (secondsOfSilence() < noticeableSeconds || isStillPlayed()))
        return;
    if (_state == State::Sound && !isAwaitedFor(noticeableSeconds))  // it has answered, and may hang since then
        return ask();
    if (_state == State::Hanging && _isKnockFair)  // in a moment it is clear
        return;
    hang();
    becomeCertain();
}

void ConnectionKeeper::hurry()
{
    if (_state == State::Waiting)
        connectAnew();
}

// How it is

void ConnectionKeeper::look()
{
    const double answerWithinMs = _isCertain ? 500 : 1500;  // others hang: then each second without a picture counts
    const double longestAttemptMs = triesAllWays ? 60'000 : 10'000;
    hear();
    const double passedMs = clock::now() - _since;
    switch (_state) {
    case State::Sound:
        if (_isOnTrial && isServed())
            trust();
        if (isAwaitedFor(_patienceSeconds))
            ask();
        break;
    case State::Asked:
        if (hasSpoken())
            turnTo(State::Sound);
        else if (passedMs >= answerWithinMs)
            hang();
        break;
    case State::Hanging:
        if (hasSpoken())
            turnTo(State::Sound);
        else if (!_isNewcomerIn)
            lookForWay();
        break;
    case State::Connecting:
        if (passedMs >= longestAttemptMs)
            return lost();
        [[fallthrough]];
    case State::Waiting:
        if (_entrance == Entrance::Shut && clock::now() - _knockedAtMs >= knockEveryMs)
            knock();
    }
}

void ConnectionKeeper::hear()
{
    if (!_server->isConnected())
        return;
    const auto connection = _server->connectionProxy()->netConnection();
    if (isSound())  // else it is one that is only being tried
        _uri = connection->uri();
    _heardAtMs = connection->lookWhenHeard();
}

/// Who had nothing to say is missing for as long as the whole network.
double ConnectionKeeper::awaitedSinceMs() const
{
    return std::max(_heardAtMs, std::min(clock::now() - 1000 * secondsOfSilence(), anyHeardAtMs()));
}

/// Once its server has answered, the same silence says nothing any more.
bool ConnectionKeeper::isAwaitedFor(double seconds) const
{
    const double waited = secondsOfSilence();
    return waited >= seconds && clock::now() - 1000 * waited > _askedAtMs &&
           clock::now() - _heardAtMs >= 1000 * seconds;
}

/// Also beyond the first words that every server has.
bool ConnectionKeeper::isServed() const
{
    constexpr double firstWordsMs = 2000;
    constexpr double usualSeconds = 1;
    return clock::now() - _since >= firstWordsMs && secondsOfSilence() < usualSeconds;
}

void ConnectionKeeper::trust()
{
    _isOnTrial = false;
    _patienceSeconds = usualPatienceSeconds;
}

/// It was made anew in vain: there is nothing to say, as far as anybody can know.
void ConnectionKeeper::grantPatience()
{
    constexpr double longPatienceSeconds = 60;
    _isOnTrial = false;
    _patienceSeconds = longPatienceSeconds;
    _askedAtMs = 0;  // it has not answered
}

void ConnectionKeeper::ask()
{
    _askedAtMs = clock::now();
    turnTo(State::Asked);
    putQuestion();
}

void ConnectionKeeper::putQuestion()
{
    const Callback<void()> answered = {this, &ConnectionKeeper::didAnswer};
    if (question)
        question(answered);
    else
        _server->connectionProxy()->monitorAlive(answered);
}

void ConnectionKeeper::didAnswer()
{
    trust();
    if (_state == State::Asked || _state == State::Hanging)
        turnTo(State::Sound);
}

/// Who has just been heard, or hangs already, leaves no doubt.
void ConnectionKeeper::doubt()
{
    constexpr double justNowMs = 2000;
    if (_state == State::Asked || _state == State::Hanging || clock::now() - _heardAtMs < justNowMs)
        return;
    _isCertain = true;
    if (_state == State::Sound)
        return ask();
    _askedAtMs = clock::now();
    hang();
}

void ConnectionKeeper::forgetAnswer()
{
    if (_state == State::Sound)
        _askedAtMs = 0;
}

void ConnectionKeeper::hang()
{
    _askedAtMs = std::max(_askedAtMs, _heardAtMs);
    turnTo(State::Hanging);
    knock();
}

/// A server that has vanished lets nobody in, while those who join find others.
void ConnectionKeeper::lookForWay()
{
    constexpr double usualGreetingMs = 1000;
    const double knockingMs = clock::now() - _knockedAtMs;
    if (_isKnockFair && knockingMs >= usualGreetingMs) {
        becomeCertain();
        _entrance = Entrance::Shut;
        onWayIn();
        connectAnew();
    } else if (knockingMs >= knockEveryMs) {
        becomeCertain();
        knock();
    } else if (!_isKnockFair && isSilentAlone()) {
        knock();
    }
}

/// Without a network nobody is heard any more.
bool ConnectionKeeper::isSilentAlone() const
{
    constexpr double nearlyAtOnceMs = 2000;
    const bool mayBeReplaced = !isLeftHanging || !_server->isConnected();
    return mayBeReplaced && anyHeardAtMs() - _askedAtMs >= nearlyAtOnceMs;
}

void ConnectionKeeper::knock()
{
    const auto address = RtmpAddress::parse(_uri);
    if (!address)
        return connectAnew();
    _knockedAtMs = clock::now();
    _isKnockFair = isSilentAlone();
    _newcomer = Transport::to(*address);
    _newcomer->onOpened = {this, &ConnectionKeeper::newcomerIsIn};
    _newcomer->open();
}

void ConnectionKeeper::newcomerIsIn()
{
    if (_entrance == Entrance::Shut) {
        _entrance = Entrance::OpenAgain;  // whatever was tried meanwhile
        connectAnew();
        _entrance = Entrance::Unknown;
        return onWayIn();
    }
    onWayIn();
    hear();
    if (hasSpoken())
        return turnTo(State::Sound);
    if (_server->isConnected() && !_isCertain && std::exchange(_isOnTrial, true)) {
        grantPatience();
        return turnTo(State::Sound);
    }
    becomeCertain();
    if (isLeftHanging && _server->isConnected())
        _isNewcomerIn = true;
    else
        connectAnew();
}

void ConnectionKeeper::becomeCertain()
{
    if (!std::exchange(_isCertain, true))
        onHang();
}

void ConnectionKeeper::connectAnew()
{
    _isHopeful = clock::now() - anyHeardAtMs() < longestPauseMs;
    turnTo(State::Connecting);
    _connect();
}

bool ConnectionKeeper::isSettled() const
{
    return _state == State::Sound || _state == State::Waiting || _isNewcomerIn;
}

double ConnectionKeeper::missingForMs() const
{
    return isSound() || _heardAtMs == 0 ? 0 : clock::now() - std::min(_missingSinceMs, awaitedSinceMs());
}

}  // namespace aulivo
