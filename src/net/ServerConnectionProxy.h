#pragma once

#include "core/Utils.h"
#include "net/ConnectionProxy.h"
#include "net/ConnectionProxyEvent.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Timer.h"

namespace aulivo {

/// A connection to one of the service's own servers. Routes the server's calls by method name, hands out the answers to
/// ours, and watches the pings, once the server has begun with them.
class ServerConnectionProxy final : public ConnectionProxy {
public:
    static constexpr double DEFAULT_PING_INTERVAL = 5;  ///< seconds
    static constexpr double DEFAULT_PING_OUT_TIME = 6;  ///< checks
    /// Posted with {methodName, args} when the server calls what nobody handles.
    static inline const InternedName HANDLER_IS_UNDEFINED =
        Utils::intern(u"ServerConnectionProxy.HANDLER_IS_UNDEFINED"_s);

    void connect(const QString& uri, Arguments arguments = {}) override;
    void close() override;
    void renew() override;  ///< registrations stay

    [[nodiscard]] AmfVersion objectEncoding() const { return _objectEncoding; }
    void setObjectEncoding(AmfVersion encoding);  ///< AMF3 unless set

    [[nodiscard]] std::shared_ptr<RtmpConnection> netConnection() const override { return _connection; }
    [[nodiscard]] QString domain() const override;
    [[nodiscard]] QString identifiedIp() const override;  ///< the domain until it is set
    void setIdentifiedIp(const QString& ip) override { _identifiedIp = ip; }

    void setPingInterval(double seconds) override;
    void setPingOutTime(double checks) override;

    void calling(const QString& method, const Arguments& arguments = {}) override;
    void monitorAlive(const Callback<void()>& answered) override;
    void checkBandwidth();  ///< ends in "onBandwidthDone"

    [[nodiscard]] std::shared_ptr<PlayStream> createStream() override;
    [[nodiscard]] std::shared_ptr<PlayStream> createDynamicStream(DynamicStreamItem item) override;
    [[nodiscard]] std::shared_ptr<PublishStream> createPublishStream() override;
    [[nodiscard]] std::shared_ptr<SharedObject> createSharedObject(const QString& id, bool persistence = false,
                                                                   bool autoConnect = true) override;

protected:
    void initialize() override;

private:
    void statusReceived(StatusEvent& event);
    void passOn(Event& event);
    void answered(const QString& method, const Answer& answer);
    void checkPings();

    // What the server may call
    Value callGateway(const Arguments& arguments);
    Value ping(const Arguments& arguments);
    Value onBWCheck(const Arguments& arguments);
    Value onBWDone(const Arguments& arguments);

    std::shared_ptr<RtmpConnection> _connection;
    std::shared_ptr<MethodTable> _client = make<MethodTable>();
    AmfVersion _objectEncoding = AmfVersion::Amf3;
    QString _identifiedIp;

    std::shared_ptr<Timer> _watchdog = make<Timer>(DEFAULT_PING_INTERVAL * 1000);
    double _pingOutTime = DEFAULT_PING_OUT_TIME;
    double _pingCount = 0;  // checks since the last ping
    ConnectionProxyEvent::Measurement _lastMeasurement = {.receiveDataLength = -1};
};

}  // namespace aulivo
