/*
 * Lets several RTMP connections race for one host and application. A call to connect ends the
 * round before it, starts the time limit and makes the first attempt; a timer adds the others
 * until one reports success or the limit ends the round. The winner leaves the list of attempts
 * and becomes the connection whose status is passed on and on which the later calls are made.
 */
#include "runtime/rtmp/CdnConnection.h"

#include <algorithm>

#include "runtime/event/ErrorEvent.h"

namespace aulivo {
namespace {

constexpr double attemptIntervalMs = 200;
constexpr double timeOutMs = 15'000;

const std::vector<CdnConnection::Endpoint> usualEndpoints = {
    {u"rtmp"_s, u"1935"_s}, {u"rtmp"_s, u"80"_s}, {u"rtmpt"_s, u"80"_s}, {u"rtmps"_s, u"443"_s}};

}  // namespace

CdnConnection::CdnConnection(const std::vector<Endpoint>& endpoints)
    : _endpoints(endpoints.empty() ? usualEndpoints : endpoints)
{
}

void CdnConnection::connect(const QString& hostAndApplication, std::vector<Value> arguments)
{
    endAttempts();
    if (const auto replaced = std::exchange(_connection, nullptr)) {
        // Listening ends before the close, so that nothing the old connection still reports is
        // heard during the new round.
        replaced->removeEventListenersOf(this);
        replaced->close();
    }
    // From "host/live/one" the host is "host" and the application "live/one".
    _host = hostAndApplication.section(u'/', 0, 0);
    _application = hostAndApplication.section(u'/', 1);
    _arguments = std::move(arguments);
    if (_host.isEmpty()) {
        // Reported through the schedule, so that the listener hears of it after connect has
        // returned. The ticket lets close still cancel it.
        _timeOut = Schedule::instance().after(
            0, Callback<void()>(this, [this] { failed(NoHost, u"Hostname cannot be empty"_s); }));
        return;
    }
    _reachedAddress = _overrideAddress.isEmpty() ? _host : _overrideAddress;
    _timeOut = Schedule::instance().after(
        timeOutMs, Callback<void()>(this, [this] { failed(TimedOut, u"Timed out while trying to connect"_s); }));
    tryNext();
}

void CdnConnection::close()
{
    endAttempts();
    if (_connection)
        _connection->close();
}

void CdnConnection::tryNext()
{
    const auto attempt = make<RtmpConnection>();
    attempt->addEventListener(StatusEvent::netStatus, {this, &CdnConnection::statusReceived});
    // The number of attempts is also the index of the next endpoint. Failed attempts stay in the
    // list, so that both lists keep the same order, on which won relies.
    attempt->connect(uriOf(_endpoints[_attempts.size()]), _arguments);
    _attempts.push_back(attempt);
    // The last endpoint plans no successor: with four of them, attempts begin at about 0, 200, 400
    // and 600 ms.
    if (_attempts.size() < _endpoints.size())
        _nextAttempt = Schedule::instance().after(attemptIntervalMs, Callback<void()>(this, &CdnConnection::tryNext));
}

void CdnConnection::endAttempts()
{
    Schedule::instance().cancel(std::exchange(_nextAttempt, 0));
    Schedule::instance().cancel(std::exchange(_timeOut, 0));
    for (const auto& attempt : std::exchange(_attempts, {})) {
        attempt->removeEventListenersOf(this);
        attempt->close();
    }
}

void CdnConnection::statusReceived(StatusEvent& event)
{
    // A failed attempt says nothing about the others, so it isn't passed on.
    if (event.target() != _connection && event.code() == u"NetConnection.Connect.Success")
        won(std::static_pointer_cast<RtmpConnection>(event.target()));
    // A success that has just won passes this check too, as its connection is now the chosen one.
    if (event.target() == _connection)
        dispatchEvent(share(&event));
}

void CdnConnection::won(const std::shared_ptr<RtmpConnection>& connection)
{
    const auto found = std::ranges::find(_attempts, connection);
    _reachedEndpoint = _endpoints[static_cast<std::size_t>(found - _attempts.begin())];
    // The winner must leave the list first, or endAttempts would close it with the others.
    _attempts.erase(found);
    endAttempts();
    _connection = connection;
}

void CdnConnection::failed(ErrorId id, const QString& text)
{
    endAttempts();
    dispatchEvent(make<ErrorEvent>(error, text, id));
}

QString CdnConnection::uriOf(const Endpoint& endpoint) const
{
    const QString uri = endpoint.protocol + u"://"_s + _reachedAddress + u':' + endpoint.port + u'/' + _application;
    // An edge reached by another address learns from the query which host is meant.
    return _overrideAddress.isEmpty() ? uri : uri + u"?_fcs_vhost="_s + _host;
}

void CdnConnection::detectBandwidth()
{
    if (!isConnected())
        return;
    constexpr int bandwidthAt = 0;
    constexpr int latencyAt = 3;
    const auto& client = _connection->client();
    // The server calls both of these by name during its check, so they must be in place before the
    // check is asked for.
    client->set(u"onBWCheck"_s, [](const std::vector<Value>&) { return 0; });
    client->set(u"onBWDone"_s, Callback<Value(const std::vector<Value>&)>(this, [this](const auto& figures) {
                    // The latency is the fourth figure; an answer with fewer than four dispatches
                    // nothing.
                    if (figures.size() > latencyAt)
                        dispatchEvent(bandwidth, Value::record({{u"bandwidth"_s, figures[bandwidthAt]},
                                                                {u"latency"_s, figures[latencyAt]}}));
                    return Value();
                }));
    _connection->call(u"checkBandwidth"_s, RtmpConnection::Responder());  // a server may not know it: no failure
}

void CdnConnection::requestStreamLength(const QString& stream)
{
    if (!isConnected())
        return;
    const auto answered = [this](const Value& seconds) { dispatchEvent(streamLength, seconds); };
    _connection->call(u"getStreamLength"_s, RtmpConnection::Responder{{this, answered}, {}}, {stream});
}

}  // namespace aulivo
