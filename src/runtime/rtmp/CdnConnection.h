#pragma once

#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

/// A connection to a content delivery network: tries several protocols and ports, one every 200 ms, and keeps the first
/// that succeeds. Dispatches "NetConnection.Connect.Success" once, then the status of that connection; an ErrorEvent
/// "error" when none has succeeded within 15 s.
class CdnConnection final : public EventSource {
public:
    struct Endpoint {
        QString protocol;
        QString port;
    };
    enum ErrorId { NoHost = 1, TimedOut = 6 };

    static inline const QString error = QStringLiteral("error");
    static inline const QString bandwidth = QStringLiteral("bandwidth");  ///< {bandwidth, latency}
    static inline const QString streamLength = QStringLiteral("streamlength");

    explicit CdnConnection(const std::vector<Endpoint>& endpoints = {});  ///< none: the usual ones

    /// To the edge that shall be reached instead of the host; empty: the host itself. For the next connect.
    void setOverrideAddress(const QString& address) { _overrideAddress = address; }
    void connect(const QString& hostAndApplication, std::vector<Value> arguments = {});
    void close();  ///< attempts under way end without a word

    [[nodiscard]] bool isConnected() const { return _connection && _connection->isConnected(); }
    [[nodiscard]] const std::shared_ptr<RtmpConnection>& connection() const { return _connection; }  ///< the winner
    [[nodiscard]] QString reachedAddress() const { return isConnected() ? _reachedAddress : QString(); }
    [[nodiscard]] Endpoint reachedEndpoint() const { return isConnected() ? _reachedEndpoint : Endpoint(); }

    void detectBandwidth();                           ///< answered by "bandwidth"
    void requestStreamLength(const QString& stream);  ///< answered by "streamlength", in seconds; nobody asks yet

private:
    void tryNext();
    void endAttempts();
    void statusReceived(StatusEvent& event);
    void won(const std::shared_ptr<RtmpConnection>& connection);
    void failed(ErrorId id, const QString& text);
    [[nodiscard]] QString uriOf(const Endpoint& endpoint) const;

    std::vector<Endpoint> _endpoints;
    QString _overrideAddress;
    QString _host;
    QString _application;
    std::vector<Value> _arguments;
    std::vector<std::shared_ptr<RtmpConnection>> _attempts;  // one for each endpoint tried so far
    Schedule::Ticket _nextAttempt = 0;
    Schedule::Ticket _timeOut = 0;

    std::shared_ptr<RtmpConnection> _connection;  // none before the first success
    QString _reachedAddress;
    Endpoint _reachedEndpoint;
};

}  // namespace aulivo
