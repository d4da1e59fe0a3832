#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/rtmp/RtmpConnection.h"

namespace aulivo {

class AdaptiveBitrateDynamicStream;
class DynamicStreamItem;
class PlayStream;
class PublishStream;
class SharedObject;

/// One server connection as its manager sees it, whatever it runs over: ServerConnectionProxy for the service's own
/// servers, OVPConnectionProxy for a CDN. Passes on the status and errors of the connection underneath.
class ConnectionProxy : public EventSource {
public:
    using Arguments = std::vector<Value>;
    using CallHandler = Callback<void(const Arguments&)>;
    struct Answer {
        Value value;
        bool isError = false;  ///< the value is the server's error status
    };
    using ResultHandler = Callback<void(const Answer&)>;

    virtual void connect(const QString& uri, Arguments arguments = {}) = 0;
    virtual void close() = 0;
    virtual void renew() = 0;  ///< a fresh connection in place of the old one, which ends without a word

    [[nodiscard]] virtual std::shared_ptr<RtmpConnection> netConnection() const = 0;
    [[nodiscard]] bool isConnected() const;
    [[nodiscard]] QString uri() const;                       ///< as last asked; empty before
    [[nodiscard]] virtual QString domain() const = 0;        ///< the host it leads to
    [[nodiscard]] virtual QString identifiedIp() const = 0;  ///< of the edge that it is known to reach
    virtual void setIdentifiedIp(const QString& /*ip*/) {}

    // Servers call often to show that they are alive
    virtual void setPingInterval(double /*seconds*/) {}  ///< between two checks; not above 0: unchanged
    virtual void setPingOutTime(double /*checks*/) {}    ///< that may pass without a ping; not above 0: unchanged

    /// The handlers of a name are called in the order of registration, one that is registered twice also twice.
    void addCallHandler(const QString& method, const CallHandler& handler);            ///< what the server may call
    CallHandler removeCallHandler(const QString& method, const CallHandler& handler);  ///< none when it wasn't there

    /// Each answer to a method's calls reaches all handlers that the method has by then.
    void addResultHandler(const QString& method, const ResultHandler& handler);
    ResultHandler removeResultHandler(const QString& method, const ResultHandler& handler);
    virtual void calling(const QString& method, const Arguments& arguments = {}) = 0;
    virtual void monitorAlive(const Callback<void()>& answered);  ///< asks whether the server is still there

    // None while not connected
    [[nodiscard]] virtual std::shared_ptr<PlayStream> createStream() = 0;
    /// It is an IDynamicStream.
    [[nodiscard]] virtual std::shared_ptr<PlayStream> createDynamicStream(DynamicStreamItem item) = 0;
    [[nodiscard]] std::shared_ptr<AdaptiveBitrateDynamicStream> createAdaptiveBitrateDynamicStream() const;
    [[nodiscard]] virtual std::shared_ptr<PublishStream> createPublishStream() { return nullptr; }
    [[nodiscard]] virtual std::shared_ptr<SharedObject> createSharedObject(const QString& id, bool persistence = false,
                                                                           bool autoConnect = true);

protected:
    [[nodiscard]] std::vector<CallHandler> callHandlers(const QString& method) const;
    [[nodiscard]] std::vector<ResultHandler> resultHandlers(const QString& method) const;
    [[nodiscard]] bool awaitsResults(const QString& method) const { return _resultHandlers.contains(method); }

private:
    QHash<QString, std::vector<CallHandler>> _callHandlers;
    QHash<QString, std::vector<ResultHandler>> _resultHandlers;
};

}  // namespace aulivo
