/*
 * Connects to the address that the RTMP test left in `normalStreamingServerUrl`, loads a shared
 * object there and turns its size and the time taken into a rate and a rank. The clock and a load
 * timer of 5 seconds start once the connection stands. Whichever comes first, the object's sync or
 * the timer, ends the test through `report`, whose clean-up silences the other.
 */
#include "checker/network/DownSpeedTestAction.h"

#include "checker/network/ConnectTesterActionEvent.h"
#include "core/DebugTrace.h"
#include "runtime/rtmp/SharedObject.h"
#include "runtime/time/Clock.h"
#include "runtime/value/Numbers.h"

namespace aulivo {

using namespace CheckerUtil;

void DownSpeedTestAction::initialize()
{
    ServerTestAction::initialize();
    _timeoutTimer->addEventListener(Timer::timerComplete, {this, &DownSpeedTestAction::loadTimedOut});
}

void DownSpeedTestAction::run()
{
    const QString url = core().normalStreamingServerUrl;
    // Without an address, as without a connection, the speed goes down as not tested rather than
    // as bad.
    if (url.isEmpty())
        reportNoTest(CAUSE_CONNECT_FAILED);
    else
        connect(url);
}

void DownSpeedTestAction::destroy()
{
    _timeoutTimer->stop();
    if (const auto so = std::exchange(_so, nullptr))
        so->close();
    ServerTestAction::destroy();
}

// The way there

void DownSpeedTestAction::connected()
{
    DebugTrace::sendLog(u"[DownSpeedTestAction] success connect = "_s + connection()->uri());
    _startTime = clock::uptimeMs();
    _so = make<SharedObject>(define().downSpeedFileName(), true);
    _so->addEventListener(SharedObject::sync, {this, &DownSpeedTestAction::loaded});
    _so->connect(connection());
    _timeoutTimer->start();
}

void DownSpeedTestAction::connectionFailed()
{
    DebugTrace::sendLog("[DownSpeedTestAction] failed(net status error)");
    reportNoTest(CAUSE_CONNECT_FAILED);
}

// The measurement

void DownSpeedTestAction::loaded()
{
    if (_so->data().size() == 0)
        return report(RANK_NG, {getNgCauseStrFromCausePrefix(CAUSE_RECEIVE_FAILED)});
    // At least 1 ms, since the time is a divisor below.
    const auto passedMs = static_cast<double>(std::max<std::int64_t>(1, clock::uptimeMs() - _startTime));
    // 524288 bytes are 512 KB or 4096 kbit; in 2000 ms that makes 2048 kbit/s, shown as 2.00 with
    // `MBPS_STRING`.
    const double kbitPerSecond = define().downSpeedFileByteSize() / 1024 * 8 * 1000 / passedMs;
    const QString text = textOf(kbitPerSecond);
    DebugTrace::sendLog(u"[DownSpeedTestAction] success = "_s + text);
    report(rankOf(kbitPerSecond), {text});
}

void DownSpeedTestAction::loadTimedOut()
{
    report(RANK_NG, {getNgCauseStrFromCausePrefix(CAUSE_TIMEOUT)});
}

/// While the live buffer lasts, the stream with some room to spare must get through, and all that a room sends at its
/// start.
int DownSpeedTestAction::rankOf(double kbitPerSecond)
{
    constexpr double kbitAtStart = 2400;
    const double tenths = numbers::round((core().checkLiveBuffer() - 0.3) * 10);  // exactly as it was chosen
    const double bufferSec = std::max(tenths, 3.0) / 10;
    // In effect the rate plus 2400 / bufferSec. With a live buffer of 1.3 and a bandwidth of 900,
    // bufferSec is 1 and tight is 1000: from 4424 kbit/s the speed is good, from 3400 it is OK,
    // below that it gets a warning. A live buffer of 0.6 or less counts as 0.3 seconds, which adds
    // 8000.
    const auto needed = [bufferSec](double perSecond) { return (perSecond * bufferSec + kbitAtStart) / bufferSec; };
    const int tight = core().checkBandwidth() + 100;
    if (kbitPerSecond >= needed(tight + 1024))
        return RANK_GOOD;
    return kbitPerSecond >= needed(tight) ? RANK_OK : RANK_WARNING;
}

QString DownSpeedTestAction::textOf(double kbitPerSecond)
{
    return kbitPerSecond > 1024 ? numbers::toFixed(kbitPerSecond / 1024, 2) + MBPS_STRING
                                : numbers::toFixed(kbitPerSecond, 2) + KBPS_STRING;
}

void DownSpeedTestAction::report(int rank, const QStringList& lines)
{
    finishWith(ConnectTesterActionEvent::DID_FINISH_DOWN_SPEED_TEST, SPEED_PREFIX, rank, lines);
}

}  // namespace aulivo
