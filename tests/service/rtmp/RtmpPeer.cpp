/*
 * Runs the server's end of one RTMP connection. Bytes from the link pass through the handshake and
 * then the chunk reader, and each whole message goes to a handler chosen by its type. Apart from
 * handshake bytes, everything sent leaves through send(), which picks the chunk stream. Until a
 * "connect" has succeeded, other commands and shared object messages are dropped, though answers
 * to calls are still heard. While commands are handled, a Refusal turns into an error reply and
 * the connection goes on; an Error that reaches receive() ends it.
 */
#include "service/rtmp/RtmpPeer.h"

#include "runtime/object/Error.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/rtmp/RtmpValues.h"
#include "service/rtmp/MessageWriter.h"
#include "service/rtmp/RtmpServer.h"
#include "service/rtmp/measureBandwidth.h"

namespace aulivo::service {
namespace {

using enum RtmpMessage::Type;

constexpr std::uint32_t chunkSize = 4096;
constexpr std::uint32_t windowSize = 2'500'000;

/// Each kind of message of each stream has its own chunk stream, so that their headers stay short.
std::uint32_t chunkStreamOf(const RtmpMessage& message)
{
    constexpr std::uint32_t control = 2;
    constexpr std::uint32_t commands = 3;
    // Relies on the order of the enum: the types up to PeerBandwidth steer the connection itself.
    if (message.type <= PeerBandwidth)
        return control;
    const std::uint32_t kind = message.type == Audio ? 1 : message.type == Video ? 2 : 0;
    // For stream 1 this gives 6 for commands and data, 7 for audio and 8 for video; stream 0 sends
    // its commands on 3. The remainder keeps the result between 3 and 60,002, so streams whose
    // numbers differ by 20,000 share chunk streams.
    return commands + (message.streamId * 3 + kind) % 60'000;
}

QByteArray bodyOf(const RtmpPeer::Arguments& values, AmfVersion version)
{
    // Bodies of the AMF3 message types begin with a zero byte, before the first value.
    QByteArray body(version == AmfVersion::Amf3 ? 1 : 0, '\0');
    MessageWriter writer(version);
    for (const Value& value : values)
        body += writer.write(value);
    return body;
}

Value failure(const QString& code, const QString& description)
{
    return Value::record({{"level", "error"}, {"code", code}, {"description", description}});
}

}  // namespace

RtmpPeer::RtmpPeer(RtmpServer& server, std::shared_ptr<Link> link) : _server(server), _link(std::move(link)) {}

RtmpPeer::~RtmpPeer()
{
    _link->close();
}

void RtmpPeer::initialize()
{
    Object::initialize();
    // These replace the handlers that the server set while the link was a newcomer. The server
    // hands on the first bytes by calling onBytes once more, so they arrive in receive().
    _link->onBytes = [this](const QByteArray& bytes) { receive(bytes); };
    _link->onClosed = [this] { lost(); };
    _link->send(Handshake::greeting());
}

std::vector<RtmpPeer::Arguments> RtmpPeer::calls(const QString& method) const
{
    std::vector<Arguments> calls;
    for (const auto& call : _calls) {
        if (call.method == method)
            calls.push_back(call.arguments);
    }
    return calls;
}

std::vector<std::shared_ptr<PeerStream>> RtmpPeer::streams() const
{
    std::vector<std::shared_ptr<PeerStream>> streams;
    for (const auto& [number, stream] : _streams)
        streams.push_back(stream);
    return streams;
}

bool RtmpPeer::keepsHistory() const
{
    return _server.keepsHistory();
}

// Sending

void RtmpPeer::call(const QString& method, const Arguments& arguments, Answer answer)
{
    // Number 0 tells the client that no answer is expected. The first call that wants one gets
    // number 1, the next 2, and calls without an answer use up no number.
    const double number = answer ? ++_lastCall : 0;
    if (answer)
        _answers[number] = std::move(answer);
    // The null fills the place of the command record, which handleCommand() likewise skips in what
    // the client sends.
    Arguments values = {nullptr};
    values.insert(values.end(), arguments.begin(), arguments.end());
    sendCommand(method, number, values);
}

void RtmpPeer::ping()
{
    // The time is cut to 32 bits. A pong is only counted when it comes, not compared with this
    // time.
    send(controlMessage::userControl(controlMessage::Ping, {static_cast<std::uint32_t>(Schedule::instance().now())}));
}

void RtmpPeer::close()
{
    _link->close();
    // Streams, application and server learn of the end at once, without waiting for the link to
    // report it. Should the link report it too, lost() can run again without telling the
    // application or the server twice.
    lost();
}

void RtmpPeer::send(const RtmpMessage& message)
{
    _link->send(_writer.write(message, chunkStreamOf(message)));
    // The link must know the window that the client was told, as the client's acknowledgements are
    // passed on to it.
    if (message.type == WindowSize)
        _link->setWindow(controlMessage::readNumber(message));
}

void RtmpPeer::sendCommand(const QString& name, double number, const Arguments& values, std::uint32_t streamId)
{
    Arguments all = {name, number};
    all.insert(all.end(), values.begin(), values.end());
    const auto type = _encoding == AmfVersion::Amf3 ? CommandAmf3 : CommandAmf0;
    send({.type = type, .streamId = streamId, .body = bodyOf(all, _encoding)});
}

void RtmpPeer::sendData(const Arguments& values, std::uint32_t streamId, std::uint32_t timestamp)
{
    const auto type = _encoding == AmfVersion::Amf3 ? DataAmf3 : DataAmf0;
    send({type, streamId, timestamp, bodyOf(values, _encoding)});
}

// Receiving

void RtmpPeer::receive(const QByteArray& bytes)
{
    // A handler may end the connection, and onGone then makes the server drop its pointer to this
    // peer. Without this one, the object could vanish in the middle of the loop.
    const auto self = share(this);
    // Handshake bytes count as well, so this comes before anything is parsed.
    acknowledge(bytes.size());
    try {
        _link->send(_handshake.feed(bytes));
        if (!_handshake.isDone())
            return;
        // One packet may hold the end of the handshake and the first messages. What the handshake
        // does not need is taken from it here, also for all later bytes.
        _reader.feed(_handshake.takeRest());
        while (const auto message = _reader.next())
            handle(*message);
    } catch (const Error&) {
        // Servers part with those who do not keep to the protocol. The error may also be a test's own.
        UncaughtErrors::report(std::current_exception());
        close();
    }
}

void RtmpPeer::acknowledge(qsizetype bytes)
{
    _received += static_cast<std::uint32_t>(bytes);
    // Acknowledging at half the window keeps the client from having to stop: with 2,500,000, a
    // message goes out once 1,250,000 new bytes have come. The unsigned difference stays right
    // when the counter passes 2^32. A window of 0 leads to an acknowledgement for each arrival.
    if (_received - _acknowledged < _window / 2)
        return;
    _acknowledged = _received;
    send(controlMessage::number(Acknowledgement, _received));
}

void RtmpPeer::handle(const RtmpMessage& message)
{
    const auto number = message.streamId;
    switch (message.type) {
    case WindowSize: _window = controlMessage::readNumber(message); break;
    case Acknowledgement: _link->acknowledged(controlMessage::readNumber(message)); break;
    case UserControl: handleUserControl(controlMessage::readUserControl(message)); break;
    case CommandAmf0:
    case CommandAmf3: handleCommand(rtmpValues::decode(message), number); break;
    case DataAmf0:
    // Data, audio or video for a stream that does not exist makes stream() throw, which ends the
    // connection.
    case DataAmf3: stream(number).handleData(rtmpValues::decode(message)); break;
    case Audio:
    case Video: stream(number).handleMedia(message); break;
    case SharedObjectAmf0:
    case SharedObjectAmf3: handleSharedObject(SharedObjectMessage::decode(message)); break;
    default: break;
    }
}

void RtmpPeer::handleUserControl(const controlMessage::UserControl& control)
{
    if (control.event == controlMessage::Pong)
        ++_answeredPings;
    // The first number is the stream and the second the milliseconds. Looking first keeps the
    // index operator from adding an empty pointer for an unknown stream, which is ignored here.
    if (control.event == controlMessage::BufferLength && _streams.contains(control.first))
        _streams[control.first]->setBufferMs(control.second);
}

void RtmpPeer::handleCommand(const Arguments& values, std::uint32_t streamId)
{
    if (values.size() < 2)
        return;
    const auto name = values[0].toText();
    const auto number = values[1].toNumber();
    // Behind name and number comes a record that only "connect" uses.
    const Arguments arguments(values.begin() + std::min<std::size_t>(3, values.size()), values.end());

    // A command of name and number alone is allowed: it has no arguments, and "connect" then gets
    // an empty record.
    if (name == u"connect"_s)
        return connect(number, values.size() > 2 ? values[2] : Value(), arguments);
    // Both kinds of answer reach the same function, which is not told whether the call succeeded.
    if (name == u"_result"_s || name == u"_error"_s)
        return hearAnswer(number, arguments);
    if (!_connected)
        return;
    try {
        if (_application->onCommand)
            _application->onCommand(*this, name);
        // The application's hook may have closed the connection; the command then has no effect.
        if (!_link->isOpen())
            return;
        if (streamId != 0)
            return stream(streamId).handleCommand(name, arguments);
        if (name == u"ping"_s && _application->recordingCustoms.ignoresPing)
            return;
        const auto result = answerCall(name, arguments);
        // With number 0 the method has run all the same, but its result is not sent.
        if (number != 0)
            sendCommand("_result", number, {nullptr, result});
    } catch (const Refusal& refusal) {
        // A refused call with number 4 on stream 0 is answered by "_error" with number 4. A
        // command refused on stream 1, or a call with number 0, gets "onStatus" on its own stream.
        const bool awaited = number != 0 && streamId == 0;
        sendCommand(awaited ? "_error" : "onStatus", number, {nullptr, refusal.info}, streamId);
    }
}

void RtmpPeer::handleSharedObject(const SharedObjectMessage& message)
{
    using enum SharedObjectMessage::EventType;
    if (!_connected)
        return;
    // Clients can only join and leave. Other events are passed over, so the record changes only
    // from the server's side.
    auto& object = _application->sharedObject(message.name);
    for (const auto& event : message.events) {
        if (event.type == Use) {
            if (_application->onCommand)
                _application->onCommand(*this, "use");
            // Without this check, a client that the hook has just cut off would still be added to
            // the users.
            if (!_link->isOpen())
                return;
            object.join(share(this));
        } else if (event.type == Release)
            object.leave(this);
    }
}

void RtmpPeer::hearAnswer(double number, const Arguments& arguments)
{
    // The function is taken out before it runs, so it is used once and may itself make further
    // calls, as measureBandwidth() does. An answer with an unknown number is ignored.
    const auto answer = _answers.extract(number);
    if (answer && answer.mapped())
        answer.mapped()(arguments.empty() ? Value() : arguments.front());
}

void RtmpPeer::connect(double number, const Value& record, const Arguments& arguments)
{
    // Kept before anything is decided, so that record, arguments and path can be read for rejected
    // clients too.
    _connectRecord = record;
    _connectArguments = arguments;
    // "live/room?a=1" becomes "live/room".
    _path = record["app"].toText().section(u'?', 0, 0);
    _application = _server.find(_path);
    try {
        if (!_application)
            throw Refusal{failure("NetConnection.Connect.InvalidApp", u"No application at "_s + _path)};
        if (_application->onCommand)
            _application->onCommand(*this, "connect");
        if (!_link->isOpen())
            return;
        if (_application->admit)
            _application->admit(*this);
    } catch (const Refusal& refusal) {
        auto info = failure("NetConnection.Connect.Rejected", "Connection rejected.");
        // The refusal's own entries win over the general ones: for an unknown path the code
        // becomes "NetConnection.Connect.InvalidApp" instead of "NetConnection.Connect.Rejected".
        for (const auto& [key, value] : refusal.info.entries())
            info.set(key, value);
        sendCommand("_error", number, {nullptr, info});
        return close();
    }

    send(controlMessage::number(WindowSize, windowSize));
    send(controlMessage::number(ChunkSize, chunkSize));
    const auto encoding = record["objectEncoding"].toInt32() == 3 ? AmfVersion::Amf3 : AmfVersion::Amf0;
    sendCommand("_result", number,
                {Value::record({{"fmsVer", _application->software}, {"capabilities", 31}}),
                 Value::record({{"level", "status"},
                                {"code", "NetConnection.Connect.Success"},
                                {"description", "Connection succeeded."},
                                {"objectEncoding", static_cast<int>(encoding)}})});
    // Changed only after the answer has been written, since the client learns the encoding from
    // that answer. The answer to a first "connect" is therefore AMF0 even when 3 was asked for.
    _encoding = encoding;
    _connected = true;
    // Comes last, so that whatever the application sends on entry follows the answer and uses the
    // agreed encoding.
    _application->enter(share(this));
}

Value RtmpPeer::answerCall(const QString& name, const Arguments& arguments)
{
    // Recorded before the call is carried out, so refused calls are in the history as well.
    if (keepsHistory())
        _calls.push_back({name, arguments});
    const auto argument = arguments.empty() ? Value() : arguments.front();
    // The application's methods come first and can thus replace any of the built-in ones below.
    if (const auto method = _application->method(name))
        return method(*this, arguments);
    if (name == u"createStream"_s) {
        // Numbers start at 1, because 0 stands for the connection itself, and are not used again
        // after a deletion.
        const auto number = ++_lastStream;
        _streams[number] = make<PeerStream>(*this, number);
        return number;
    }
    if (name == u"deleteStream"_s) {
        stream(argument.toUInt32()).close();
        // With history, the closed stream stays in the map and streams() still lists it.
        if (!keepsHistory())
            _streams.erase(argument.toUInt32());
        return nullptr;
    }
    if (name == u"getStreamLength"_s) {
        // The length is in seconds, and 0 when there is no such recording.
        const auto recording = _application->recording(argument.toText());
        return recording ? recording->durationMs() / 1000 : 0;
    }
    if (name == u"FCSubscribe"_s) {
        // This call reaches the client before the "_result", which is sent once this method has
        // returned.
        call("onFCSubscribe", {Value::record({{"level", "status"}, {"code", "NetStream.Play.Start"}})});
        return nullptr;
    }
    if (name == u"checkBandwidth"_s) {
        measureBandwidth(*this);
        return nullptr;
    }
    // What encoders ask for before and after publishing, and players before leaving
    static const QStringList courtesies = {"releaseStream", "FCPublish", "FCUnpublish", "FCUnsubscribe", "_checkbw"};
    if (courtesies.contains(name))
        return nullptr;
    // handleCommand() turns this into the error reply, so a wrong name does not end the
    // connection.
    throw Refusal{failure("NetConnection.Call.Failed", u"Method not found (%1)."_s.arg(name))};
}

PeerStream& RtmpPeer::stream(std::uint32_t number) const
{
    const auto found = _streams.find(number);
    if (found == _streams.end())
        throw Error(u"No stream %1"_s.arg(number));
    return *found->second;
}

void RtmpPeer::lost()
{
    const auto self = share(this);
    // Iterates over a copy, so that the map may change while streams close.
    for (const auto& [number, stream] : std::map(_streams))
        stream->close();
    // Only a client that was let in has entered the application, and the exchange makes it leave
    // just once.
    if (std::exchange(_connected, false))
        _application->leave(*this);
    // Moved out before the call, since the server lets go of this peer in it. The pointer above
    // keeps the object until the method ends.
    if (const auto gone = std::exchange(onGone, {}))
        gone();
}

}  // namespace aulivo::service
