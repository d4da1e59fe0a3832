#pragma once

#include <map>

#include "runtime/rtmp/ChunkReader.h"
#include "runtime/rtmp/Handshake.h"
#include "runtime/rtmp/MethodTable.h"
#include "runtime/rtmp/Outbox.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/rtmp/Transport.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

class SessionChannel;

/// One attempt to reach a server and the connection that comes of it, from the greeting to the end.
class RtmpSession final : public Object {
public:
    using Arguments = std::vector<Value>;

    RtmpSession(QString uri, AmfVersion encoding);
    ~RtmpSession() override;

    void start(Arguments arguments);
    void end();  ///< nothing is heard after it; what was sent before still reaches the server

    [[nodiscard]] bool isConnected() const { return _stage == Stage::Connected; }
    [[nodiscard]] AmfVersion encoding() const { return _encoding; }  ///< as the server agreed to
    [[nodiscard]] double lookWhenHeard();                            ///< as RtmpConnection's
    [[nodiscard]] bool isAmidMessage() const { return _reader.isAmidMessage(); }
    [[nodiscard]] bool isTunnelled() const { return _transport->isTunnel(); }  ///< once connected
    [[nodiscard]] bool hasSingleStream() const { return _hasSingleStream; }    ///< as RtmpConnection's
    [[nodiscard]] bool hasVanished() const { return _hasVanished; }            ///< the server, without a word
    [[nodiscard]] Outbox& outbox() { return *_outbox; }                        ///< once started

    void call(const QString& method, std::optional<RtmpConnection::Responder> responder, const Arguments& arguments);
    void ask(const Callback<void()>& answered);
    void sendCommand(const QString& name, double number, const Arguments& values, std::uint32_t streamId = 0);
    void send(const RtmpMessage& message);
    [[nodiscard]] std::shared_ptr<SessionChannel> openChannel();
    void releaseChannel(std::uint32_t number);
    void tellChannelsOfEnd();

    Callback<void(const Value& info)> onConnected;
    Callback<void(const Value& info)> onFailed;  ///< rejected, or never reached
    Callback<void()> onLost;                     ///< the server, or the network, ended a standing connection
    Callback<void(const Value& info)> onStatus;
    Callback<MethodTable::Method(const QString& name)> findMethod;
    Callback<void(const RtmpMessage& message)> onSharedObjectMessage;

private:
    enum class Stage { New, Greeting, Connecting, Connected, Ended };

    void greet();
    void receive(const QByteArray& bytes);
    void lose(const QString& reason);
    void giveUp();
    void fail(const Value& info);

    QByteArray takeGreeting(const QByteArray& bytes);
    void sendConnect();
    void acknowledge(qsizetype size);

    [[nodiscard]] RtmpMessage command(const QString& name, double number, const Arguments& values,
                                      std::uint32_t streamId = 0) const;
    void answer(const RtmpMessage& message);

    void give(std::uint32_t number, SessionChannel& opened);
    void handle(const RtmpMessage& message);
    void deliver(const RtmpMessage& message);
    void noteStream(std::uint32_t number);
    void deliverToLatest(const RtmpMessage& message);
    void handleUserControl(const RtmpMessage& message);
    void handleCommand(const RtmpMessage& message);
    void unpackAside(const RtmpMessage& message);
    void handleCommand(std::uint32_t streamId, Arguments values);
    void handleAnswer(bool isError, int number, const Value& server, const Value& answer);
    void handleConnectAnswer(bool isError, const Value& server, const Value& info);
    void handleStatus(std::uint32_t streamId, const Value& info);
    void handleCall(const QString& name, double number, const Arguments& arguments);
    [[nodiscard]] std::shared_ptr<SessionChannel> channel(std::uint32_t number) const;  ///< none: closed meanwhile

    QString _uri;
    AmfVersion _encoding;
    Arguments _connectArguments;
    Stage _stage = Stage::New;
    Schedule::Ticket _timeOut = 0;

    std::shared_ptr<Transport> _transport;
    Handshake _handshake;
    ChunkReader _reader;
    bool _isUnpacking = false;           // a message, and those behind it wait
    std::optional<QString> _lossToTell;  // behind them
    std::optional<Outbox> _outbox;
    double _heardAtMs = 0;
    std::uint32_t _packetsHeldBack = 0;  // as of the last look
    bool _hasVanished = false;
    bool _hasSingleStream = false;
    std::uint32_t _broughtLast = 0;    // a stream's number
    std::uint32_t _broughtBefore = 0;  // another one's
    std::uint32_t _received = 0;
    std::uint32_t _acknowledged = 0;
    std::uint32_t _window = 2'500'000;

    int _lastCall = 0;
    std::map<int, RtmpConnection::Responder> _responders;
    std::vector<std::weak_ptr<SessionChannel>> _channels;
};

}  // namespace aulivo
