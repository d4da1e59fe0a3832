#pragma once

#include "data/SeminarSDKNotificationNames.h"
#include "net/ConnectServerAction.h"
#include "net/ProtocolCheckAction.h"

namespace aulivo {

/// Connects a server of the live seminar that the join left out: looks for a way to the center server and takes the
/// same to this one. Tells each step with a ConnectLiveEvent, each failure with a ConnectLiveErrorEvent, and posts a
/// notification behind it. Who hears of its end may run it again at once.
class ConnectExtraServerAction : public EventSource {
public:
    void cancel() { _isRunning = false; }  ///< the step under way is the last one
    void destroy();
    [[nodiscard]] bool running() const { return _isRunning; }

protected:
    struct Server {
        std::uint32_t id;
        QString name;
        QString didFindWay;
        QString didConnect;
        QString didNotFindWay;
        QString didNotConnect;
        InternedName nWillStart;
        InternedName nDidFindWay;
        InternedName nDidNotFindWay;
        InternedName nDidConnect;
        InternedName nDidNotConnect;
        InternedName nDidEnd;
    };

    explicit ConnectExtraServerAction(const Server& server) : _server(server) {}

    void start(const QString& knownUrl = {});  ///< without a known address it looks for a way
    [[nodiscard]] virtual QString url(const ProtocolData& way) const = 0;
    [[nodiscard]] virtual ConnectionProxy::Arguments arguments() const = 0;

private:
    void race();
    void didFindWay(ProtocolCheckActionEvent& event);
    void didNotFindWay();
    void connect(const QString& url);
    void didConnect();
    void didNotConnect(ConnectionManagerEvent& event);
    [[nodiscard]] bool goesOn();
    void fail(const QString& eventType, std::uint32_t reason, InternedName notification, const Value& object);
    void trace(const QString& text) const;

    const Server& _server;
    bool _isRunning = false;
    std::shared_ptr<ProtocolCheckAction> _race;
    std::shared_ptr<ConnectServerAction> _connector;
};

}  // namespace aulivo
