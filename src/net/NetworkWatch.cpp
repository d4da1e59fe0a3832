#include "net/NetworkWatch.h"

#include "net/ServerConnectionManager.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

constexpr double longestPauseMs = ConnectionKeeper::longestPauseMs;  // also of the client itself
constexpr double momentMs = 1500;
constexpr double breakMs = 2000;  // what is said meanwhile comes late
constexpr double repeatedWithinMs = 20'000;

}  // namespace

void NetworkWatch::initialize()
{
    _timer->addEventListener(Timer::timer, {this, &NetworkWatch::look});
}

std::shared_ptr<ConnectionKeeper> NetworkWatch::keep(const std::shared_ptr<ServerConnectionManager>& server,
                                                     const Callback<void()>& connect)
{
    const auto keeper = make<ConnectionKeeper>(server, connect);
    keeper->onHang = {this, &NetworkWatch::doubt};
    keeper->onWayIn = {this, &NetworkWatch::foundWay};
    keeper->anyHeardAtMs = {this, &NetworkWatch::heardAtMs};
    _keepers.push_back(keeper);
    if (!_timer->isRunning()) {
        _lookedAtMs = clock::now();
        _timer->start();
    }
    return keeper;
}

std::vector<std::shared_ptr<ConnectionKeeper>> NetworkWatch::keepers()
{
    std::erase_if(_keepers, [](const auto& keeper) { return keeper.expired(); });
    std::vector<std::shared_ptr<ConnectionKeeper>> keepers;
    for (const auto& keeper : _keepers)
        keepers.push_back(keeper.lock());
    return keepers;
}

void NetworkWatch::doubt()
{
    for (const auto& keeper : keepers())
        keeper->doubt();
}

void NetworkWatch::forgetAnswers()
{
    for (const auto& keeper : keepers())
        keeper->forgetAnswer();
}

double NetworkWatch::heardAtMs()
{
    double heardAtMs = 0;
    for (const auto& keeper : keepers())
        heardAtMs = std::max(heardAtMs, keeper->heardAtMs());
    return heardAtMs;
}

/// Attempts that failed for want of a network say nothing of their servers.
void NetworkWatch::foundWay()
{
    if (!wasQuiet())
        return;
    for (const auto& keeper : keepers())
        keeper->hurry();
}

void NetworkWatch::connectNow()
{
    for (const auto& keeper : keepers())
        keeper->connectNow();
}

/// Servers drop who is away for too long, and may be heard of it only a while after the network is back. One that has
/// vanished drops nobody, even if nothing was awaited on it and it was taken for sound.
bool NetworkWatch::explainsLossOf(const ServerConnectionManager& server)
{
    return server.hasVanished() || wasQuiet() || std::ranges::any_of(keepers(), [&](const auto& keeper) {
               return keeper->keeps(server) && !keeper->isSound();
           });
}

bool NetworkWatch::wasQuiet() const
{
    return wasAsleep() || clock::now() - _quietAtMs < momentMs;
}

/// What has come meanwhile may be read before anybody looks.
bool NetworkWatch::wasAsleep() const
{
    const double now = clock::now();
    return now - _lookedAtMs >= longestPauseMs || now - _awokeAtMs < momentMs;
}

/// What was lost is repeated ever later. Who is silent for even longer raises the keep-alive alert.
bool NetworkWatch::holdsUpNews() const
{
    const double now = clock::now();
    return now - _lookedAtMs >= breakMs || now - _brokenAtMs < repeatedWithinMs;
}

bool NetworkWatch::mayHoldUpNews() const
{
    return holdsUpNews() || clock::now() - _silentAtMs < repeatedWithinMs;
}

void NetworkWatch::look()
{
    constexpr double awayMs = 20'000;    // shorter silences are mended before anybody reads of them
    constexpr double patienceMs = 3000;  // with the rest, once all that is vital is back
    const auto self = share(this);       // who is told may leave
    const double now = clock::now();
    const double pausedMs = now - std::exchange(_lookedAtMs, now);
    if (pausedMs >= longestPauseMs)
        _awokeAtMs = now;
    double missingMs = 0;
    bool isSettled = true;
    bool isAwaited = false;  // else there may be nothing to say
    for (const auto& keeper : keepers()) {
        keeper->look();
        isSettled &= keeper->isSettled();
        isAwaited |= keeper->secondsOfSilence() > 0;
        if (keeper->isVital)
            missingMs = std::max(missingMs, keeper->missingForMs());
    }
    if (missingMs > 0)
        _missedAtMs = now;
    const double silentMs = now - heardAtMs();
    if (silentMs >= longestPauseMs)
        _quietAtMs = now;
    if (silentMs >= breakMs)
        _silentAtMs = now;
    if (std::max(isAwaited ? silentMs : 0, pausedMs) >= breakMs)
        _brokenAtMs = now;
    const bool isBack = missingMs == 0 && (isSettled || now - _missedAtMs >= patienceMs);
    if (_keepers.empty())
        _timer->stop();
    if (_isThere ? std::min(missingMs, now - _awokeAtMs) < awayMs : !isBack)
        return;
    _isThere = !_isThere;
    onTurn();
}

}  // namespace aulivo
