#pragma once

#include "business/LiveRoomModel.h"
#include "net/LiveServerConnectionManager.h"

namespace aulivo {

class ConnectLiveFMLEManagerServerAction;

/// The line to the server that manages the seminar's external encoders. It is connected when it is first needed; what
/// is asked meanwhile waits. Answers and complaints come as FMLEProxyEvents and FMLEProxyErrorEvents.
class FMLEProxy final : public LiveRoomModel<FMLEProxy> {
public:
    static constexpr int RETRY_CONNECT_LIMIT = 3;

    static inline const QString REMOTE_METHOD_REQUEST_FMLE_STATUS = u"getFmleStats"_s;
    static inline const QString REMOTE_METHOD_ORDER_PUBLISH = u"publishFMLE"_s;
    static inline const QString REMOTE_METHOD_ORDER_UNPUBLISH = u"unpublishFMLE"_s;

    // What the server calls
    static inline const QString LOCAL_METHOD_CONNECTION_NOT_FOUND = u"connectionNotFoundFromFmle"_s;
    static inline const QString LOCAL_METHOD_ALREADY_PUBLISHING = u"alreadyPublishingFromFmle"_s;
    static inline const QString LOCAL_METHOD_FAILED_CONNECTION = u"failedConnectingFromFmle"_s;
    static inline const QString LOCAL_METHOD_FAILED_UNPUBLISHING = u"failedUnpublishingFromFmle"_s;
    static inline const QString LOCAL_METHOD_DISPATCH_FMLE_EVENT = u"dispatchFMLEEvent"_s;

    using LiveRoomModel::LiveRoomModel;

    void requestFMLEStats();
    void publish(const QString& fmleId);
    void unpublish(const QString& fmleId);
    void destroy() override;  ///< closes the line

protected:
    void initialize() override;

private:
    struct Request {
        QString method;
        ConnectionProxy::Arguments arguments;
    };

    void ask(Request request);
    void didConnect();
    void didNotConnect();
    void didClose();
    void statsReceived(const ConnectionProxy::Answer& answer);

    std::shared_ptr<LiveServerConnectionManager> _server;
    std::shared_ptr<ConnectLiveFMLEManagerServerAction> _connectAction;
    std::vector<Request> _waiting;  // for the connection
    bool _wasConnected = false;
    int _retries = 0;
};

}  // namespace aulivo
