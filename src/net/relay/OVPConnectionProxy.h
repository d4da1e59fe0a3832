#pragma once

#include "core/gateway/XMLRequestActionEvent.h"
#include "net/ConnectionProxy.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/rtmp/CdnConnection.h"

namespace aulivo {

class XMLRequestAction;

/// The relay connection over a CDN. Asks the CDN which edge serves this client, avoids those in trouble and connects to
/// the edge by its host name, failing that by its address. It knows no calls of the service, no shared objects or
/// pings. Passes on the events of the CdnConnection underneath.
class OVPConnectionProxy final : public ConnectionProxy {
public:
    static const QString AKAMAI_EDGE_DOMAIN;  ///< a setting of the build; empty: edges have no host names

    explicit OVPConnectionProxy(std::vector<CdnConnection::Endpoint> endpoints = {},
                                QString edgeDomain = AKAMAI_EDGE_DOMAIN);

    /// Leads to "host/application path".
    void connect(const QString& url, Arguments arguments = {}) override;
    void close() override;
    void renew() override;

    [[nodiscard]] std::shared_ptr<RtmpConnection> netConnection() const override { return _connection->connection(); }
    [[nodiscard]] QString domain() const override { return _connection->reachedAddress(); }
    [[nodiscard]] QString identifiedIp() const override { return _identifiedIp; }
    /// By which way it came there.
    [[nodiscard]] CdnConnection::Endpoint reachedEndpoint() const { return _connection->reachedEndpoint(); }

    void calling(const QString& /*method*/, const Arguments& /*arguments*/ = {}) override {}
    void detectBandwidth() { _connection->detectBandwidth(); }
    [[nodiscard]] std::shared_ptr<PlayStream> createStream() override;
    [[nodiscard]] std::shared_ptr<PlayStream> createDynamicStream(DynamicStreamItem item) override;

protected:
    void initialize() override;

private:
    void identifyEdge();
    void edgeIdentified(XMLRequestActionEvent& event);
    void useEdge(const QString& ip);
    void connectionFailed(ErrorEvent& event);
    void passOn(Event& event);

    std::vector<CdnConnection::Endpoint> _endpoints;
    QString _edgeDomain;
    std::shared_ptr<CdnConnection> _connection;
    std::shared_ptr<XMLRequestAction> _identification;
    QString _url;
    Arguments _arguments;
    QString _identifiedIp;
    bool _useHostName = false;
};

}  // namespace aulivo
