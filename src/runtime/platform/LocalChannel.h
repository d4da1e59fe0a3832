#pragma once

#include <map>

#include "runtime/event/EventSource.h"
#include "runtime/rtmp/MethodTable.h"

class QLocalServer;
class QLocalSocket;
class QLockFile;
class QObject;

namespace aulivo {

/// Calls between programs of the same user on the same device. Each program that wants to be called opens a channel
/// under a name that nobody else has; whoever knows the name can call it, and gets no answer.
class LocalChannel final : public EventSource {
public:
    static constexpr int NAME_IS_TAKEN = 2082;  ///< the id of that Error

    /// Tells of each call that was sent whether somebody has the channel: the payload is "status" or "error".
    static inline const QString status = QStringLiteral("status");
    // ErrorEvent asyncError: a call from outside couldn't be carried out; securityError: another user has tried to call

    LocalChannel();
    ~LocalChannel() override;

    void setClient(std::shared_ptr<MethodTable> client) { _client = std::move(client); }  ///< what others may call
    void open(const QString& name);                                                       ///< throws Error
    void close();
    /// Throws Error for what can't be sent. It needs no open channel.
    void send(const QString& channel, const QString& method, const std::vector<Value>& arguments = {});

private:
    struct Later {  // a socket may be at work when it is dropped
        void operator()(QObject* object) const;
    };

    void accept();
    void read(QLocalSocket& socket);
    void carryOut(const QByteArray& message);
    QLocalSocket* connectTo(const QString& channel);

    std::shared_ptr<MethodTable> _client;
    QString _name;
    std::unique_ptr<QLockFile> _ownership;
    std::unique_ptr<QLocalServer, Later> _server;                      // none: closed
    std::map<QString, std::unique_ptr<QLocalSocket, Later>> _targets;  // by channel; a channel gets its calls in order
};

}  // namespace aulivo
