/*
 * Holds the state of one client's connection and the means to talk to it: the link, the handshake
 * and chunk coders, the streams, and the calls in both directions. The object must be made so that
 * initialize() runs, as only that ties it to the link and sends the greeting. Application, path
 * and encoding are settled by the client's "connect"; until then the getters give their starting
 * values.
 */
#pragma once

#include <map>

#include "runtime/amf/AmfWriter.h"
#include "runtime/rtmp/ChunkReader.h"
#include "runtime/rtmp/ChunkWriter.h"
#include "runtime/rtmp/ControlMessage.h"
#include "runtime/rtmp/Handshake.h"
#include "runtime/rtmp/SharedObjectMessage.h"
#include "service/net/Link.h"
#include "service/rtmp/LineShares.h"
#include "service/rtmp/PeerStream.h"

namespace aulivo::service {

class RtmpApplication;
class RtmpServer;

/// A client, seen from the server: what it asked for, and ways to call it. May be kept when it has gone.
class RtmpPeer final : public Object {
public:
    using Arguments = std::vector<Value>;
    using Answer = std::function<void(const Value& result)>;

    // One call that the client made on the connection itself, stored only while the server keeps
    // history.
    struct Call {
        QString method;
        Arguments arguments;
    };

    RtmpPeer(RtmpServer& server, std::shared_ptr<Link> link);
    ~RtmpPeer() override;

    [[nodiscard]] bool isConnected() const { return _connected; }
    [[nodiscard]] const QString& path() const { return _path; }  ///< application and instance
    [[nodiscard]] const Value& connectRecord() const { return _connectRecord; }
    [[nodiscard]] const Arguments& connectArguments() const { return _connectArguments; }
    [[nodiscard]] AmfVersion objectEncoding() const { return _encoding; }
    // May be used only once the client has named a path that the server knows; before that the
    // pointer is null.
    [[nodiscard]] RtmpApplication& application() const { return *_application; }

    // What it sent
    [[nodiscard]] const std::vector<Call>& calls() const { return _calls; }
    [[nodiscard]] std::vector<Arguments> calls(const QString& method) const;  ///< the arguments of each
    // Deleted streams are included only while the server keeps history.
    [[nodiscard]] std::vector<std::shared_ptr<PeerStream>> streams() const;   ///< also those it has deleted
    [[nodiscard]] int answeredPings() const { return _answeredPings; }

    // Without an answer function, the client is told that no reply is wanted.
    void call(const QString& method, const Arguments& arguments = {}, Answer answer = {});
    void ping();
    void close();                                  ///< in order: everything sent still arrives
    [[nodiscard]] Link& link() { return *_link; }  ///< for faults

    // Single messages
    void send(const RtmpMessage& message);
    // The values follow directly after name and number, so the caller must include the null or
    // record that commands carry there.
    void sendCommand(const QString& name, double number, const Arguments& values, std::uint32_t streamId = 0);
    void sendData(const Arguments& values, std::uint32_t streamId, std::uint32_t timestamp = 0);

    [[nodiscard]] LineShares& lineShares() { return _lineShares; }  ///< of the recordings that it plays
    [[nodiscard]] bool keepsHistory() const;
    // Runs at most once, after streams and application have been told. The server empties it when
    // it is destroyed before the peer.
    std::function<void()> onGone;  ///< for the server

protected:
    void initialize() override;

private:
    void receive(const QByteArray& bytes);
    void acknowledge(qsizetype bytes);
    void handle(const RtmpMessage& message);
    void handleUserControl(const controlMessage::UserControl& control);
    void handleCommand(const Arguments& values, std::uint32_t streamId);
    void handleSharedObject(const SharedObjectMessage& message);
    void hearAnswer(double number, const Arguments& arguments);
    void connect(double number, const Value& record, const Arguments& arguments);
    [[nodiscard]] Value answerCall(const QString& name, const Arguments& arguments);
    [[nodiscard]] PeerStream& stream(std::uint32_t number) const;
    // Can run more than once, from close() and from the link; the steps towards application and
    // server happen only the first time.
    void lost();

    // Must still exist when a client connects or makes calls, since both look things up in it.
    RtmpServer& _server;
    std::shared_ptr<Link> _link;
    RtmpApplication* _application = nullptr;  // the server keeps it; none until the client names it
    bool _connected = false;
    QString _path;
    Value _connectRecord;
    Arguments _connectArguments;
    // Applies to what is sent. Received messages name their own encoding by their type.
    AmfVersion _encoding = AmfVersion::Amf0;

    Handshake _handshake;
    ChunkReader _reader;
    ChunkWriter _writer;
    // All bytes since the connection began, wrapping at 2^32; the next field is its value at the
    // last acknowledgement.
    std::uint32_t _received = 0;
    std::uint32_t _acknowledged = 0;
    // Holds until the client announces a size of its own.
    std::uint32_t _window = 2'500'000;

    std::vector<Call> _calls;
    LineShares _lineShares;
    std::map<std::uint32_t, std::shared_ptr<PeerStream>> _streams;
    std::uint32_t _lastStream = 0;
    // Calls still waiting, by number. An entry stays until its answer comes, so a client that does
    // not reply leaves it here.
    std::map<double, Answer> _answers;
    double _lastCall = 0;
    int _answeredPings = 0;
};

}  // namespace aulivo::service
