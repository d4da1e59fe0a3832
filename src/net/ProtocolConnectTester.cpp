/*
 * Times one connection attempt and reports it through onResult. The first status event or the
 * timeout settles it, whichever comes first, and report() then detaches the tester. A successful
 * connection lives on in the scheduled call that will close it.
 */
#include "net/ProtocolConnectTester.h"

#include "core/DebugTrace.h"
#include "net/probeClient.h"
#include "runtime/time/Clock.h"

namespace aulivo {

void ProtocolConnectTester::tryConnect()
{
    DebugTrace::sendLog(u"[ProtocolConnectTester] testUrl = "_s + _uri);
    _startedAt = clock::now();
    _connection = make<RtmpConnection>();
    _connection->setClient(probeClient());
    _connection->addEventListener(StatusEvent::netStatus, {this, &ProtocolConnectTester::statusReceived});
    _connection->connect(_uri, {AUTO_CLOSE_DURATION_MSEC});
    failAfter(ProtocolData::FAILED);
}

void ProtocolConnectTester::failAfter(double ms)
{
    if (!_connection)
        return;
    Schedule::instance().cancel(_timeOut);
    // The limit counts from the start: with 500 ms allowed and 300 gone, 200 are left; with 800
    // gone, it fails in the next turn.
    const double left = _startedAt + ms - clock::now();
    _timeOut = Schedule::instance().after(std::max(left, 0.0),
                                          Callback<void()>(this, [this] { report(ProtocolData::FAILED); }));
}

void ProtocolConnectTester::destroy()
{
    Schedule::instance().cancel(std::exchange(_timeOut, 0));
    _connection.reset();
}

void ProtocolConnectTester::statusReceived(StatusEvent& event)
{
    if (event.code() != u"NetConnection.Connect.Success")
        return report(ProtocolData::FAILED);
    const auto elapsed = static_cast<int>(clock::now() - _startedAt);
    // The call holds its own reference, as report() below drops the tester's.
    const auto closing =
        Schedule::instance().after(DELAY_CLOSE_DURATION_MSEC, [connection = _connection] { connection->close(); });
    // Captures the ticket and not the connection, which would otherwise own itself through its
    // listener. Cancelling waits a turn, since it may free the connection during its own event.
    _connection->addEventListener(StatusEvent::netStatus, [closing](const StatusEvent& news) {
        if (news.code() == u"NetConnection.Connect.Closed")  // by the server; the connection ends with the planned call
            Schedule::instance().after(0, [closing] { Schedule::instance().cancel(closing); });
    });
    // A success noticed late, say after 10,050 ms, becomes 9,999, so isFailed() doesn't mistake
    // it.
    report(std::min(elapsed, ProtocolData::FAILED - 1));
}

void ProtocolConnectTester::report(int connectTime)
{
    if (_connection)
        _connection->removeEventListenersOf(this);
    // Comes before onResult, so a failAfter() called from there finds no connection and does
    // nothing.
    destroy();
    _resultData.connectTime = connectTime;
    onResult(_resultData);
}

}  // namespace aulivo
