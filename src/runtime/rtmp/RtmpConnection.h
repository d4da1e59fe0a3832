#pragma once

#include <optional>
#include <vector>

#include "runtime/amf/AmfVersion.h"
#include "runtime/event/EventSource.h"
#include "runtime/rtmp/MethodTable.h"

namespace aulivo {

class MessageChannel;
class RtmpSession;
struct RtmpMessage;
struct SharedObjectMessage;

/// A connection to a server over rtmp, rtmps (certificate checked) or rtmpt (tunnelled over HTTP).
/// Dispatches StatusEvents: each attempt ends in "NetConnection.Connect.Success" or a failure, always in a later turn;
/// a connected connection reports "NetConnection.Connect.Closed" exactly once, whoever ended it, then its streams do.
/// `close` does so before it returns. The same object may connect again, also from inside that report.
class RtmpConnection final : public EventSource {
public:
    /// Who hears the answer to a call: exactly one of the two, none after the connection has closed.
    struct Responder {
        Callback<void(const Value&)> result;
        Callback<void(const Value&)> error;  ///< with the error's status record
    };

    RtmpConnection();
    ~RtmpConnection() override;

    void connect(const QString& uri, std::vector<Value> arguments = {});  ///< replaces a standing connection silently
    void close();  ///< what was sent before still reaches the server; an attempt under way ends without a word
    [[nodiscard]] bool isConnected() const;
    [[nodiscard]] const QString& uri() const { return _uri; }  ///< as last asked; empty before
    [[nodiscard]] bool isAmidMessage() const;                  ///< part of one has come, the rest is on its way
    /// When anything last came from the server; 0: never. Packets that wait in the system for a lost one count from the
    /// look that finds them: who looks seldom takes them for newer than they are.
    [[nodiscard]] double lookWhenHeard();
    /// It goes over HTTP, where what is sent waits for answers.
    [[nodiscard]] bool isTunnelled() const;
    /// Its server knows a single stream for each client: a second one takes its place, or ends it.
    [[nodiscard]] bool hasSingleStream() const;
    /// It has closed because the server no longer answered, and not because anybody wished it.
    [[nodiscard]] bool hasVanished() const { return _hasVanished; }

    [[nodiscard]] AmfVersion objectEncoding() const { return _encoding; }
    void setObjectEncoding(AmfVersion version) { _encoding = version; }  ///< for the next connect; AMF3 unless set

    /// Does nothing while not connected.
    void call(const QString& method, std::optional<Responder> responder, const std::vector<Value>& arguments = {});
    void ask(const Callback<void()>& answered);  ///< what every server answers, whichever methods it has

    [[nodiscard]] const std::shared_ptr<MethodTable>& client() const { return _client; }  ///< what the server may call
    void setClient(std::shared_ptr<MethodTable> methods) { _client = std::move(methods); }

    /// A numbered channel for a stream's messages. Usable at once: what is sent waits for the server's number.
    [[nodiscard]] std::shared_ptr<MessageChannel> openChannel();

    // For live streams of a content delivery network: its edge fetches a stream for those who subscribe to it.
    static inline const QString subscribed = QStringLiteral("onFCSubscribe");  ///< dispatched when the edge agrees
    void subscribe(const QString& stream);
    void unsubscribe(const QString& stream);  ///< the edge hears of it once nobody subscribes to the stream any more

    // For shared objects
    using SharedObjectListener = Callback<void(const SharedObjectMessage&)>;
    void send(const SharedObjectMessage& message);
    /// The latest listener to a name hears.
    void listenToSharedObject(const QString& name, const SharedObjectListener& listener);
    bool leaveSharedObject(const QString& name, const Object* owner);  ///< false: another one has taken its place

private:
    void failed(const Value& info);
    void lost();
    void endSession();
    void report(const Value& info);
    void sharedObjectMessageReceived(const RtmpMessage& message);

    QString _uri;
    bool _hasVanished = false;
    AmfVersion _encoding = AmfVersion::Amf3;
    std::shared_ptr<MethodTable> _client = make<MethodTable>();
    std::shared_ptr<RtmpSession> _session;  // none while neither connected nor connecting
    QHash<QString, int> _subscriptions;     // how many play each stream
    QHash<QString, SharedObjectListener> _sharedObjects;
};

}  // namespace aulivo
