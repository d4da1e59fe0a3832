#include "runtime/rtmp/TunnelTransport.h"

#include <set>

#include "runtime/object/Singletons.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

constexpr double answerTimeOutMs = 115'000;
constexpr double farewellTimeOutMs = 10'000;

/// Servers count in steps of their own; one step is the shortest interval that does not keep both sides busy.
constexpr double intervalStepMs = 20;

/// Where nothing happens, questions grow rarer up to this many steps: dozens of unused tunnels may stand open.
constexpr int mostIdleSteps = 10;

constexpr double answersAtOnceMs = 100;  // on a line that carries what is sent

/// Tunnels that nobody else holds any more, until their servers know that they leave or the process ends.
struct Leaving {
    std::set<std::shared_ptr<Object>> tunnels;

    static std::shared_ptr<Leaving> instance()
    {
        return Singletons::get<Leaving>([] { return std::make_shared<Leaving>(); });
    }
};

}  // namespace

TunnelTransport::TunnelTransport(const RtmpAddress& address) : _requests(make<TunnelRequests>(address)) {}

TunnelTransport::~TunnelTransport()
{
    Schedule::instance().cancel(_next);
}

void TunnelTransport::open()
{
    _stage = Stage::Opening;
    listenTo(*_requests);
    post(*_requests, u"open/1"_s, {});
}

void TunnelTransport::listenTo(TunnelRequests& requests)
{
    requests.onNews = {this, &TunnelTransport::look};
    requests.onVanished = {this, &TunnelTransport::giveUp};
}

void TunnelTransport::send(const QByteArray& bytes)
{
    _outgoing += bytes;
    if (_stage == Stage::Open && !_requests->isWaiting())
        planNext(0, &TunnelTransport::exchange);  // together with what else is sent in this turn
}

void TunnelTransport::close()
{
    if (_stage == Stage::Leaving || _stage == Stage::Closed)
        return;
    if (_session.isEmpty()) {
        _stage = Stage::Closed;
        Schedule::instance().cancel(std::exchange(_next, 0));
        return _requests->abort();
    }
    _stage = Stage::Leaving;
    Leaving::instance()->tunnels.insert(shared_from_this());
    if (hasArrived())
        leave();
}

std::uint32_t TunnelTransport::packetsHeldBack() const
{
    return _requests->packetsHeldBack() + (_ahead ? _ahead->packetsHeldBack() : 0);
}

void TunnelTransport::post(TunnelRequests& requests, const QString& path, const QByteArray& body)
{
    requests.post(path, body.isEmpty() ? QByteArray(1, '\0') : body);  // some proxies drop requests without content
    planNext(_stage > Stage::Open ? farewellTimeOutMs : answerTimeOutMs, &TunnelTransport::giveUp);
}

void TunnelTransport::exchange()
{
    _answer = {};
    exchangeOver(*_requests);
}

void TunnelTransport::exchangeOver(TunnelRequests& requests)
{
    const QByteArray bytes = std::exchange(_outgoing, {});
    _underWay = bytes.size();
    post(requests, u"%1/%2/%3"_s.arg(bytes.isEmpty() ? u"idle"_s : u"send"_s, _session).arg(_nextNumber++), bytes);
}

void TunnelTransport::look()
{
    switch (_stage) {
    case Stage::New: return;
    case Stage::Opening: return begin();
    case Stage::Open: return goOn();
    case Stage::Leaving:
        if (hasArrived())
            leave();
        return;
    case Stage::Closed:
        if (!_requests->isWaiting()) {
            Schedule::instance().cancel(std::exchange(_next, 0));
            Leaving::instance()->tunnels.erase(shared_from_this());
        }
    }
}

void TunnelTransport::begin()
{
    if (_requests->isWaiting())
        return;
    Schedule::instance().cancel(std::exchange(_next, 0));
    if (const auto& failure = _requests->failure())
        return lost(*failure);
    _session = QString::fromLatin1(_requests->take()).trimmed();
    _stage = Stage::Open;
    onOpened();
}

void TunnelTransport::goOn()
{
    const QByteArray bytes = takeAnswers();
    if (hasArrived())
        _underWay = 0;
    const auto failure = _requests->failure();
    if (failure)
        Schedule::instance().cancel(std::exchange(_next, 0));
    else if (_requests->isWaiting())
        goAhead();
    else
        rest();
    if (!bytes.isEmpty())
        onBytes(bytes);
    if (!failure || _stage != Stage::Open)
        return;
    if (_requests->wasAnswered())
        lost(*failure);
    else
        giveUp();  // servers end tunnels with an answer: this was a proxy, or the network
}

QByteArray TunnelTransport::takeAnswers()
{
    QByteArray bytes = takeAnswer();
    const bool isWhole = !_requests->isWaiting() && !_requests->failure();
    if (isWhole && std::exchange(_isAheadAsked, false)) {
        std::swap(_requests, _ahead);
        _answer = {.beganAtMs = _answer.beganAtMs};  // what has waited behind another one takes its time, too
        bytes += takeAnswer();
    }
    return bytes;
}

QByteArray TunnelTransport::takeAnswer()
{
    QByteArray bytes = _requests->take();
    if (!bytes.isEmpty() && !_answer.wishedSteps) {
        _answer.wishedSteps = static_cast<std::uint8_t>(bytes[0]);
        bytes.remove(0, 1);
    }
    _answer.hasContent |= !bytes.isEmpty();
    return bytes;
}

/// Until the next request.
void TunnelTransport::rest()
{
    _ahead.reset();
    const bool isBusy = _answer.hasContent || !_outgoing.isEmpty();
    _idleSteps = isBusy ? 0 : std::min(_idleSteps + 1, mostIdleSteps);
    planNext(isBusy ? 0 : std::max(_idleSteps, _answer.wishedSteps.value_or(0)) * intervalStepMs,
             &TunnelTransport::exchange);
}

/// An answer that takes its time would hold up what is to be sent, and then the next answer, too.
void TunnelTransport::goAhead()
{
    planNext(answerTimeOutMs, &TunnelTransport::giveUp);
    if (!_requests->hasBegun() || _isAheadAsked)
        return;
    if (!_answer.beganAtMs)
        _answer.beganAtMs = clock::now();
    if (clock::now() - *_answer.beganAtMs < answersAtOnceMs || !_requests->isWellUnderWay())
        return;
    if (!_ahead) {
        _ahead = _requests->another();
        listenTo(*_ahead);
    }
    _isAheadAsked = true;
    exchangeOver(*_ahead);
}

bool TunnelTransport::hasArrived() const
{
    return (_isAheadAsked ? _ahead : _requests)->hasBegun();
}

/// What is left to send goes first. Whoever leaves does so whatever the server says to it, and reads no more of that.
void TunnelTransport::leave()
{
    if (_requests->isWaiting())
        _requests->abort();
    _ahead.reset();
    _isAheadAsked = false;
    if (!_outgoing.isEmpty())
        return exchange();
    _stage = Stage::Closed;
    post(*_requests, u"close/%1/%2"_s.arg(_session).arg(_nextNumber++), {});
}

void TunnelTransport::giveUp()
{
    const auto self = shared_from_this();
    Schedule::instance().cancel(std::exchange(_next, 0));
    _requests->abort();
    _ahead.reset();
    const bool wasLeaving = Leaving::instance()->tunnels.erase(self) > 0;
    _stage = Stage::Closed;
    if (!wasLeaving)
        onVanished();
}

void TunnelTransport::lost(const QString& reason)
{
    _ahead.reset();
    _stage = Stage::Closed;
    onLost(reason);
}

void TunnelTransport::planNext(double ms, void (TunnelTransport::*step)())
{
    Schedule::instance().cancel(_next);
    _next = Schedule::instance().after(ms, [this, step] {
        _next = 0;
        (this->*step)();
    });
}

}  // namespace aulivo
