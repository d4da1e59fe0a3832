#include "runtime/rtmp/TunnelTransport.h"

#include <set>

#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

constexpr double answerTimeOutMs = 115'000;
constexpr double farewellTimeOutMs = 10'000;

/// Servers count in steps of their own; one step is the shortest interval that does not keep both sides busy.
constexpr double intervalStepMs = 20;

/// Where nothing happens, questions grow rarer up to this many steps: dozens of unused tunnels may stand open.
constexpr int mostIdleSteps = 10;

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
    _requests->onAnswer = {this, &TunnelTransport::answered};
    _requests->onFailed = {this, &TunnelTransport::failed};
    _requests->onVanished = {this, &TunnelTransport::giveUp};
    post(u"open/1"_s, {});
}

void TunnelTransport::send(const QByteArray& bytes)
{
    _outgoing += bytes;
    if (_stage == Stage::Open && !_isWaiting)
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
    if (!_isWaiting)
        leave();
}

void TunnelTransport::post(const QString& path, const QByteArray& body)
{
    _isWaiting = true;
    _requests->post(path, body.isEmpty() ? QByteArray(1, '\0') : body);  // some proxies drop requests without content
    planNext(_stage > Stage::Open ? farewellTimeOutMs : answerTimeOutMs, &TunnelTransport::giveUp);
}

void TunnelTransport::exchange()
{
    const QByteArray bytes = std::exchange(_outgoing, {});
    _underWay = bytes.size();
    post(u"%1/%2/%3"_s.arg(bytes.isEmpty() ? u"idle"_s : u"send"_s, _session).arg(_nextNumber++), bytes);
}

void TunnelTransport::answered(const QByteArray& answer)
{
    if (goOnLeaving())
        return;
    if (_stage == Stage::Open)
        return received(answer);
    _session = QString::fromLatin1(answer).trimmed();
    _stage = Stage::Open;
    onOpened();
}

void TunnelTransport::failed(const QString& reason)
{
    if (!goOnLeaving())
        lost(reason);
}

/// Whoever leaves does so whatever the server says to it.
bool TunnelTransport::goOnLeaving()
{
    _isWaiting = false;
    _underWay = 0;
    Schedule::instance().cancel(std::exchange(_next, 0));
    if (_stage == Stage::Leaving)
        leave();
    else if (_stage == Stage::Closed)
        Leaving::instance()->tunnels.erase(shared_from_this());
    else
        return false;
    return true;
}

void TunnelTransport::received(const QByteArray& answer)
{
    const int wishedSteps = answer.isEmpty() ? 0 : static_cast<std::uint8_t>(answer[0]);
    const bool isBusy = answer.size() > 1 || !_outgoing.isEmpty();
    _idleSteps = isBusy ? 0 : std::min(_idleSteps + 1, mostIdleSteps);
    planNext(isBusy ? 0 : std::max(_idleSteps, wishedSteps) * intervalStepMs, &TunnelTransport::exchange);
    if (answer.size() > 1)
        onBytes(answer.mid(1));
}

/// What is left to send goes first.
void TunnelTransport::leave()
{
    if (!_outgoing.isEmpty())
        return exchange();
    _stage = Stage::Closed;
    post(u"close/%1/%2"_s.arg(_session).arg(_nextNumber++), {});
}

void TunnelTransport::giveUp()
{
    const auto self = shared_from_this();
    Schedule::instance().cancel(std::exchange(_next, 0));
    _requests->abort();
    const bool wasLeaving = Leaving::instance()->tunnels.erase(self) > 0;
    _stage = Stage::Closed;
    if (!wasLeaving)
        onVanished();
}

void TunnelTransport::lost(const QString& reason)
{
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
