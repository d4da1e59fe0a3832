#pragma once

#include <optional>

#include "core/ConnectionManagerEvent.h"
#include "net/ConnectionProxy.h"
#include "runtime/rtmp/StatusEvent.h"

namespace aulivo {

/// One connection to a server, live or recorded. Turns its status into ConnectionManagerEvents and tells a close that
/// was asked for from one that was not.
class ServerConnectionManager : public EventSource {
public:
    using Arguments = ConnectionProxy::Arguments;
    using ResultHandler = ConnectionProxy::ResultHandler;

    /// A call was not made for want of a connection. The payload is {target, methodName, argument}.
    static inline const QString DID_CALL_WHILE_DISCONNECT = QStringLiteral("didCallWhileDisconnect");

    explicit ServerConnectionManager(std::uint32_t id) : _id(id) {}

    [[nodiscard]] std::uint32_t id() const { return _id; }  ///< a ConnectionType
    [[nodiscard]] const std::shared_ptr<ConnectionProxy>& connectionProxy() const { return _proxy; }  ///< may be none
    [[nodiscard]] bool isConnected() const { return _proxy && _proxy->isConnected(); }
    [[nodiscard]] bool hasVanished() const;  ///< it did not close the connection, but no longer answered
    [[nodiscard]] QString domain() const { return _proxy ? _proxy->domain() : QString(); }

    virtual void connect(const QString& uri, Arguments arguments = {});
    virtual void close();

    void calling(const QString& method, const Arguments& arguments = {});
    void addResultHandler(const QString& method, const ResultHandler& handler);
    ResultHandler removeResultHandler(const QString& method, const ResultHandler& handler);

protected:
    void initialize() override { init(); }
    virtual void init();                                              ///< makes the proxy
    void setConnectionProxy(std::shared_ptr<ConnectionProxy> proxy);  ///< one that it replaces ends without a word
    virtual void applyPingSettings() {}

    virtual void statusReceived(StatusEvent& event);
    virtual void connected() { report(ConnectionManagerEvent::DID_CONNECT); }
    /// `reason`: none for a status that is no known failure.
    virtual void failed(const StatusEvent& event, std::optional<std::uint32_t> reason);
    /// `message`: of the application. A licence that is used up means the same everywhere, and isn't asked for here.
    [[nodiscard]] virtual std::uint32_t reasonOfRejection(const QString& message) const = 0;
    void report(const QString& type, std::uint32_t reason = 0);

    bool _isHopeClosed = false;  // the next close is one that we asked for

private:
    [[nodiscard]] std::optional<std::uint32_t> reasonOf(const StatusEvent& event) const;
    void passOn(Event& event);

    std::uint32_t _id;
    std::shared_ptr<ConnectionProxy> _proxy;
};

}  // namespace aulivo
