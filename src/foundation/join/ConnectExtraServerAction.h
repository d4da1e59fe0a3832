#pragma once

#include "foundation/join/ConnectingAction.h"
#include "net/ProtocolData.h"

namespace aulivo {

/// Connects a server of the live seminar that the join left out: looks for a way to the center server and takes the
/// same to this one.
class ConnectExtraServerAction : public ConnectingAction {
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

    void startWith(const QString& knownUrl = {});  ///< without a known address it looks for a way
    [[nodiscard]] virtual QString url(const ProtocolData& way) const = 0;
    [[nodiscard]] virtual ConnectionProxy::Arguments arguments() const = 0;

private:
    void didFindWay(ProtocolCheckActionEvent& event);
    void didNotFindWay();
    void connect(const QString& url);
    void didConnect();
    void didNotConnect(ConnectionManagerEvent& event);
    void trace(const QString& text) const;

    const Server& _server;
};

}  // namespace aulivo
