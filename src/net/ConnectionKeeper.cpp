#include "net/ConnectionKeeper.h"

#include "net/ServerConnectionManager.h"
#include "net/pauseAfterFailures.h"
#include "runtime/rtmp/Transport.h"

namespace aulivo {
namespace {

double now()
{
    return Schedule::instance().now();
}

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
    _since = now();
    _pause->stop();
    _newcomer.reset();
    _isNewcomerIn = false;
    if (state == State::Sound)
        _isCertain = false;
    if (wasSound != isSound())
        onTurn();
}

// What its owner tells

void ConnectionKeeper::connected()
{
    _heardAtMs = now();
    turnTo(State::Sound);
    if (!_answers)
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
    if (_state == State::Sound && now() - _since >= steadyMs)
        _failures = 0;
    turnTo(State::Waiting);
    _pause->setDelay(pauseAfterFailures(++_failures));
    _pause->restart();
}

void ConnectionKeeper::connectNow()
{
    constexpr double noticeableSeconds = 1;
    constexpr double impatienceMs = 1000;
    if (_state == State::Connecting && now() - _since < impatienceMs)
        return;
    if (_state == State::Waiting || _state == State::Connecting)
        return connectAnew();
    if (_state == State::Sound && !isAwaitedFor(noticeableSeconds))
        return;
    _isCertain = true;
    hang();
}

void ConnectionKeeper::hurry()
{
    if (_state == State::Waiting)
        connectAnew();
}

// How it is

void ConnectionKeeper::look()
{
    constexpr double usualSeconds = 5;
    constexpr double answerWithinMs = 2000;
    constexpr double knockEveryMs = 3000;  // a lost greeting is repeated ever later
    if (_server->isConnected()) {
        const auto connection = _server->connectionProxy()->netConnection();
        _uri = connection->uri();
        _heardAtMs = connection->heardAtMs();
    }
    const double passedMs = now() - _since;
    switch (_state) {
    case State::Sound:
        if (isAwaitedFor(usualSeconds))
            ask();
        break;
    case State::Asked:
        if (hasSpoken())
            turnTo(State::Sound);
        else if (passedMs >= answerWithinMs)
            hang();
        break;
    case State::Hanging:
        if (hasSpoken()) {
            turnTo(State::Sound);
        } else if (!_isNewcomerIn && now() - _knockedAtMs >= knockEveryMs) {
            becomeCertain();
            knock();
        }
        break;
    case State::Waiting: break;
    case State::Connecting:
        if (passedMs >= longestAttemptMs)
            lost();
    }
}

/// Who had nothing to say is missing for as long as the whole network.
double ConnectionKeeper::awaitedSinceMs() const
{
    return std::max(_heardAtMs, std::min(now() - 1000 * secondsOfSilence(), anyHeardAtMs()));
}

/// Once its server has answered, the same silence says nothing any more.
bool ConnectionKeeper::isAwaitedFor(double seconds) const
{
    const double waited = secondsOfSilence();
    return waited >= seconds && now() - 1000 * waited > _askedAtMs && now() - _heardAtMs >= 1000 * seconds;
}

void ConnectionKeeper::ask()
{
    _askedAtMs = now();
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
    _answers = true;
    if (_state == State::Asked || _state == State::Hanging)
        turnTo(State::Sound);
}

/// Who has just been heard, or hangs already, leaves no doubt.
void ConnectionKeeper::doubt()
{
    constexpr double justNowMs = 2000;
    if (_state == State::Asked || _state == State::Hanging || now() - _heardAtMs < justNowMs)
        return;
    _isCertain = true;
    if (_state == State::Sound)
        ask();
    else
        hang();
}

void ConnectionKeeper::hang()
{
    _askedAtMs = std::max(_askedAtMs, _heardAtMs);
    turnTo(State::Hanging);
    knock();
}

void ConnectionKeeper::knock()
{
    const auto address = RtmpAddress::parse(_uri);
    if (!address)
        return connectAnew();
    _knockedAtMs = now();
    _newcomer = Transport::to(*address);
    _newcomer->onOpened = {this, &ConnectionKeeper::newcomerIsIn};
    _newcomer->open();
}

void ConnectionKeeper::newcomerIsIn()
{
    onWayIn();
    if (_server->isConnected() && !_isCertain && !std::exchange(_answers, false))
        return turnTo(State::Sound);  // it only has nothing to say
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
    turnTo(State::Connecting);
    _connect();
}

bool ConnectionKeeper::isSettled() const
{
    return _state == State::Sound || _state == State::Waiting || _isNewcomerIn;
}

double ConnectionKeeper::missingForMs() const
{
    return isSound() || _heardAtMs == 0 ? 0 : now() - std::min(_missingSinceMs, awaitedSinceMs());
}

}  // namespace aulivo
