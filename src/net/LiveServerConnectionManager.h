#pragma once

#include "core/ConnectionManagerEvent.h"
#include "data/ConnectionType.h"
#include "net/ConnectionProxy.h"
#include "runtime/rtmp/StatusEvent.h"

namespace aulivo {

class KeepAliveObserver;

/// One server connection of a live seminar; each server has one manager, see ConnectionType. Turns the status of the
/// connection into ConnectionManagerEvents and tells a close that was asked for from one that was not:
///
///     LiveServerConnectionManager::center()->calling("getRoomStatus");
class LiveServerConnectionManager : public EventSource {
protected:
    struct Key {};

public:
    using Arguments = ConnectionProxy::Arguments;
    using CallHandler = ConnectionProxy::CallHandler;
    using ResultHandler = ConnectionProxy::ResultHandler;

    /// A call was not made for want of a connection. The payload is {target, methodName, argument}.
    static inline const QString DID_CALL_WHILE_DISCONNECT = QStringLiteral("didCallWhileDisconnect");

    static std::shared_ptr<LiveServerConnectionManager> getInstanceOf(std::uint32_t id);
    static std::shared_ptr<LiveServerConnectionManager> center() { return getInstanceOf(ConnectionType::CENTER); }
    static std::shared_ptr<LiveServerConnectionManager> streaming() { return getInstanceOf(ConnectionType::STREAMING); }
    static std::shared_ptr<LiveServerConnectionManager> whiteboard()
    {
        return getInstanceOf(ConnectionType::WHITEBOARD);
    }
    static std::shared_ptr<LiveServerConnectionManager> relay() { return getInstanceOf(ConnectionType::RELAY); }
    static std::shared_ptr<LiveServerConnectionManager> movie() { return getInstanceOf(ConnectionType::MOVIE); }

    LiveServerConnectionManager(Key, std::uint32_t id) : _id(id) {}

    [[nodiscard]] std::uint32_t id() const { return _id; }
    [[nodiscard]] const std::shared_ptr<ConnectionProxy>& connectionProxy() const { return _proxy; }  ///< may be none
    [[nodiscard]] bool isConnected() const { return _proxy && _proxy->isConnected(); }
    /// Asked to connect and not to close, and yet there is no connection.
    [[nodiscard]] bool isMissing() const { return !_uri.isEmpty() && !_isHopeClosed && !isConnected(); }
    [[nodiscard]] QString domain() const { return _proxy ? _proxy->domain() : QString(); }

    void connect(const QString& uri, Arguments arguments = {});
    bool reconnect(Arguments arguments = {});  ///< to the address of the last connect; false when there was none
    void renew();
    void close();
    void destroy();  ///< closes without a word; the next to ask for this server gets a new manager

    void calling(const QString& method, const Arguments& arguments = {});
    void addCallHandler(const QString& method, const CallHandler& handler);
    CallHandler removeCallHandler(const QString& method, const CallHandler& handler);
    void addResultHandler(const QString& method, const ResultHandler& handler);
    ResultHandler removeResultHandler(const QString& method, const ResultHandler& handler);

    // The observer's two events come from the manager too
    void startKeepAliveObservation();
    void stopKeepAliveObservation();

    bool timeoutKeepAlive = false;  ///< the whiteboard's own keep-alive has failed since the last connect

protected:
    void initialize() override { init(); }
    virtual void init();  ///< makes the proxy
    virtual void applyPingSettings();
    virtual void statusReceived(StatusEvent& event);
    void setConnectionProxy(std::shared_ptr<ConnectionProxy> proxy);  ///< one that it replaces ends without a word
    void report(const QString& type, std::uint32_t reason = 0);

private:
    void connected();
    void passOn(Event& event);
    void passOnKeepAlive(Event& event);

    std::uint32_t _id;
    std::shared_ptr<ConnectionProxy> _proxy;
    std::shared_ptr<KeepAliveObserver> _keepAliveObserver;
    QString _uri;
    bool _isReconnect = false;
    bool _isHopeClosed = false;  // the next close is one that we asked for
};

}  // namespace aulivo
