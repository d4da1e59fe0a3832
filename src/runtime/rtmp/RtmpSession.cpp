/*
 * Runs one connection from the handshake to its end. `start` opens the transport, `greet` and
 * `takeGreeting` exchange the handshake, `sendConnect` asks for the application, and
 * `handleConnectAnswer` makes the session connected or fails it. From then on `receive` feeds the
 * reader and `handle` sorts whole messages to channels, responders and callable methods, while
 * messages to the server go out through `_outbox`. Once `_stage` is Ended, no further message is
 * sent or taken from the reader. A large command is decoded on another thread, and later messages
 * wait for it so that their order holds.
 */
#include "runtime/rtmp/RtmpSession.h"

#include <QDebug>
#include <future>
#include <ranges>

#include "runtime/media/WorkThread.h"
#include "runtime/object/Error.h"
#include "runtime/object/Singletons.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/rtmp/AggregateMessage.h"
#include "runtime/rtmp/ControlMessage.h"
#include "runtime/rtmp/RtmpValues.h"
#include "runtime/rtmp/SessionChannel.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

using enum RtmpMessage::Type;

constexpr double connectTimeOutMs = 30'000;
constexpr std::uint32_t chunkSize = 1400;  // with its header and those of the network it fills a packet
constexpr int connectNumber = 1;

class MessageThread final : public WorkThread {};  // apart from that for pictures: no message waits for a large one

Value failure(const char* code, const QString& description)
{
    return Value::record({{u"level"_s, u"error"_s}, {u"code"_s, code}, {u"description"_s, description}});
}

/// What a client can take, in the flags that servers look at before they send.
Value connectRecord(const QString& uri, const QString& application, AmfVersion encoding)
{
    constexpr int allCodecsOfSound = 0x0FFF;
    constexpr int allCodecsOfPictures = 0x00FF;
    constexpr int canSeekExactly = 1;
    return Value::record({
        {u"app"_s, application},
        {u"tcUrl"_s, uri},
        {u"fpad"_s, false},
        {u"audioCodecs"_s, allCodecsOfSound},
        {u"videoCodecs"_s, allCodecsOfPictures},
        {u"videoFunction"_s, canSeekExactly},
        {u"objectEncoding"_s, static_cast<int>(encoding)},
    });
}

}  // namespace

RtmpSession::RtmpSession(QString uri, AmfVersion encoding) : _uri(std::move(uri)), _encoding(encoding) {}

RtmpSession::~RtmpSession()
{
    end();
}

void RtmpSession::start(Arguments arguments)
{
    _stage = Stage::Greeting;
    _connectArguments = std::move(arguments);
    const auto address = RtmpAddress::parse(_uri);
    _transport = address ? Transport::to(*address) : nullptr;
    if (!_transport) {
        // Told by a timer even though it is known already, so that the failure comes in a later
        // turn and not inside `start`.
        _timeOut = Schedule::instance().after(0, [this] { lose(u"No address of a supported protocol"_s); });
        return;
    }
    // One time-out covers opening, handshake and the answer to "connect"; it is cancelled only
    // when that answer has come or the session ends.
    _timeOut = Schedule::instance().after(connectTimeOutMs, [this] { lose(u"The server does not answer"_s); });
    _outbox.emplace(_transport);
    _transport->onOpened = {this, &RtmpSession::greet};
    _transport->onBytes = {this, &RtmpSession::receive};
    _transport->onLost = {this, &RtmpSession::lose};
    _transport->onVanished = {this, &RtmpSession::giveUp};
    _transport->open();
}

// Reports nothing itself, so the destructor may use it too; `lose` and `fail` tell the owner
// afterwards. It may be called again on a session that has ended.
void RtmpSession::end()
{
    _stage = Stage::Ended;
    Schedule::instance().cancel(std::exchange(_timeOut, 0));
    // Nobody hears an answer after the end. This also lets go of the channels that were waiting
    // for their numbers.
    _responders.clear();
    if (!_transport)
        return;
    // Pictures still queued must reach the transport before it closes. `_outbox` exists whenever
    // `_transport` does, as `start` makes it right after.
    _outbox->finish();
    _transport->close();
}

void RtmpSession::lose(const QString& reason)
{
    // The end is told once, however many causes report it.
    if (_stage == Stage::Ended)
        return;
    if (_isUnpacking) {  // what it said before is heard first
        _lossToTell = reason;
        return;
    }
    // Before the connection stands, a loss is a failed attempt and goes to `onFailed`; afterwards
    // it goes to `onLost`.
    if (!isConnected())
        return fail(failure("NetConnection.Connect.Failed", reason));
    // The owner drops its session inside the callback, which would otherwise destroy this object
    // while it runs.
    const auto self = share(this);
    end();
    onLost();
}

void RtmpSession::giveUp()
{
    // Set before `lose`, as the owner reads it inside `onLost`.
    _hasVanished = true;
    lose(u"The server no longer answers"_s);
}

void RtmpSession::fail(const Value& info)
{
    const auto self = share(this);
    end();
    onFailed(info);
}

/// A lost packet may come again only seconds later, behind all that was underway. A server whose packets come is there.
double RtmpSession::lookWhenHeard()
{
    const auto heldBack = _transport ? _transport->packetsHeldBack() : 0;
    // Only a growing count is news: from 3 to 5 something has come, while from 5 to 0 the gap has
    // merely been filled. The new count is remembered either way.
    if (heldBack > std::exchange(_packetsHeldBack, heldBack))
        _heardAtMs = clock::now();
    return _heardAtMs;
}

// Sending

void RtmpSession::call(const QString& method, std::optional<RtmpConnection::Responder> responder,
                       const Arguments& arguments)
{
    // Calls that nobody waits for are numbered too: their failure is still of interest.
    const int number = ++_lastCall;
    // Stored before the command is sent, under the number that the answer will repeat.
    if (responder)
        _responders.emplace(number, std::move(*responder));
    // The null takes the place of the command object. The first call after "connect", with the
    // argument "a", goes out as its name, 2, null, "a".
    Arguments values = {nullptr};
    values.insert(values.end(), arguments.begin(), arguments.end());
    sendCommand(method, number, values);
}

void RtmpSession::sendCommand(const QString& name, double number, const Arguments& values, std::uint32_t streamId)
{
    send(command(name, number, values, streamId));
}

RtmpMessage RtmpSession::command(const QString& name, double number, const Arguments& values,
                                 std::uint32_t streamId) const
{
    Arguments all = {name, number};
    all.insert(all.end(), values.begin(), values.end());
    // The server learns of the newer form with the first command, which itself is in the older one.
    const auto encoding = isConnected() ? _encoding : AmfVersion::Amf0;
    return {.type = encoding == AmfVersion::Amf3 ? CommandAmf3 : CommandAmf0,
            .streamId = streamId,
            .body = rtmpValues::encode(all, encoding)};
}

void RtmpSession::send(const RtmpMessage& message)
{
    // Callers needn't look at the stage: what they send after the end is dropped.
    if (_stage == Stage::Ended)
        return;
    _outbox->send(message);
}

/// A server that leaves all answers unread needs no more of them.
void RtmpSession::answer(const RtmpMessage& message)
{
    constexpr std::int64_t mostUnread = 4'000'000;
    if (_transport->bytesToSend() < mostUnread)
        send(message);
}

std::shared_ptr<SessionChannel> RtmpSession::openChannel()
{
    // `_channels` holds it only weakly; the caller and the waiting answer keep it alive.
    const auto channel = make<SessionChannel>(share(this));
    _channels.push_back(channel);
    // The answer holds the channel: one that is dropped before still gives its number back.
    call(u"createStream"_s,
         RtmpConnection::Responder{[this, channel](const Value& number) { give(number.toUInt32(), *channel); },
                                   [channel](const Value& info) { channel->refuse(info); }},
         {});
    return channel;
}

/// Where each client has a single stream, its number may be given again. The next one would get nothing, and end the
/// first one when it is closed.
void RtmpSession::give(std::uint32_t number, SessionChannel& opened)
{
    if (channel(number))
        opened.refuse(failure("NetStream.Failed", u"The server has a single stream"_s));
    else
        opened.begin(number);
}

/// All know this one, as nothing is played without it. Where each client has a single stream, the answer is the number
/// of the one that plays, which stays open.
void RtmpSession::ask(const Callback<void()>& answered)
{
    // The server has made a stream that nobody wants, so its number is given back at once. An
    // error counts as an answer just as well.
    const auto opened = [this, answered](const Value& number) {
        if (!channel(number.toUInt32()))
            releaseChannel(number.toUInt32());
        answered();
    };
    call(u"createStream"_s, RtmpConnection::Responder{{this, opened}, [answered](const Value&) { answered(); }}, {});
}

void RtmpSession::releaseChannel(std::uint32_t number)
{
    // Channels that no longer exist are cleared out on the way.
    std::erase_if(_channels, [&](const auto& weak) {
        const auto channel = weak.lock();
        return !channel || channel->number() == number;
    });
    // The number 0 says that no answer is expected.
    sendCommand(u"deleteStream"_s, 0, {nullptr, number});
}

void RtmpSession::tellChannelsOfEnd()
{
    // The list is taken out first, so that whatever a channel's listeners do can't change it under
    // the loop.
    for (const auto& weak : std::exchange(_channels, {})) {
        if (const auto channel = weak.lock())
            channel->tellOfEnd();
    }
}

// Greeting and connect

void RtmpSession::greet()
{
    _heardAtMs = clock::now();  // it has let us in
    _transport->send(Handshake::greeting());
}

// Gives the handshake what has come and sends its reply, if there is one. Returns nothing until it
// is done, then the bytes behind it, which are the first for the message reader.
QByteArray RtmpSession::takeGreeting(const QByteArray& bytes)
{
    if (const QByteArray answer = _handshake.feed(bytes); !answer.isEmpty())
        _transport->send(answer);
    if (!_handshake.isDone())
        return {};
    // The stage changes before "connect" goes out, because only in this stage is its answer taken
    // as one. Later bytes then pass by the handshake.
    _stage = Stage::Connecting;
    sendConnect();
    return _handshake.takeRest();
}

void RtmpSession::sendConnect()
{
    // Can't be empty here: without a valid address `start` opens no transport, and no greeting
    // comes.
    const auto address = RtmpAddress::parse(_uri);
    Arguments values = {connectRecord(_uri, address->application, _encoding)};
    values.insert(values.end(), _connectArguments.begin(), _connectArguments.end());
    // Later calls count on from here, so the first one gets 2 and can't be mixed up with
    // "connect".
    _lastCall = connectNumber;
    sendCommand(u"connect"_s, connectNumber, values);
}

void RtmpSession::handleConnectAnswer(bool isError, const Value& server, const Value& info)
{
    // A refusal that carries its own code is passed on as it is; anything else becomes the
    // description of a "Rejected" record.
    if (isError)
        return fail(info["code"].isText() ? info : failure("NetConnection.Connect.Rejected", info.toText()));
    // A server that names another encoding gets the older one from now on. One that names none
    // leaves the choice as it was.
    if (info["objectEncoding"].isNumber() && info["objectEncoding"].toInt32() != static_cast<int>(AmfVersion::Amf3))
        _encoding = AmfVersion::Amf0;
    _hasSingleStream = server["fmsVer"].toText() == u"FMS/3,0,1,123"_s;  // as nginx's module and node-media-server
    // Otherwise it would end the standing connection later.
    Schedule::instance().cancel(std::exchange(_timeOut, 0));
    _stage = Stage::Connected;
    // Sent before `onConnected`, so that it goes ahead of anything a listener sends from there.
    send(controlMessage::number(ChunkSize, chunkSize));
    onConnected(info);
}

// Receiving

void RtmpSession::receive(const QByteArray& bytes)
{
    // A handler may lead to the owner dropping this session while the loop still runs.
    const auto self = share(this);
    _heardAtMs = clock::now();
    try {
        _reader.feed(_stage == Stage::Greeting ? takeGreeting(bytes) : bytes);
        acknowledge(bytes.size());
        // Handling a message may end the session or start unpacking a large one. In the second
        // case the rest stays in the reader until `unpackAside` calls back; bytes that arrive
        // meanwhile are fed and acknowledged, but not handled.
        while (_stage != Stage::Ended && !_isUnpacking) {
            const auto message = _reader.next();
            if (!message)
                return;
            // An error in handling one message stays with the guard, while one from the handshake
            // or the reader reaches the catch below and ends the connection.
            UncaughtErrors::guard([&] { handle(*message); });
        }
    } catch (const Error& error) {
        lose(error.message());
    }
}

void RtmpSession::acknowledge(qsizetype size)
{
    _received += static_cast<std::uint32_t>(size);
    // Acknowledges at half the window, ahead of need: with a window of 1,000,000 it is due from
    // 500,000 new bytes on. Bytes of the handshake are counted, but not acknowledged before it is
    // done.
    if (_stage < Stage::Connecting || _received - _acknowledged < _window / 2)
        return;
    _acknowledged = _received;
    send(controlMessage::number(Acknowledgement, _received));
}

void RtmpSession::handle(const RtmpMessage& message)
{
    switch (message.type) {
    // A smaller window may make an acknowledgement due without any new bytes, hence the call with
    // 0.
    case WindowSize: _window = controlMessage::readNumber(message); return acknowledge(0);
    case PeerBandwidth: return answer(controlMessage::number(WindowSize, controlMessage::readNumber(message)));
    case UserControl: return handleUserControl(message);
    case CommandAmf0:
    case CommandAmf3: return handleCommand(message);
    case SharedObjectAmf0:
    case SharedObjectAmf3: return onSharedObjectMessage(message);
    case Aggregate:
        // The parts go straight to the channels and not through `handle` again.
        for (const RtmpMessage& part : aggregateMessage::takeApart(message))
            deliver(part);
        return;
    default: return deliver(message);
    }
}

void RtmpSession::deliver(const RtmpMessage& message)
{
    // Comes first, as it may clear `_hasSingleStream`, which the fallback below depends on.
    noteStream(message.streamId);
    if (const auto receiver = channel(message.streamId))
        receiver->receive(message);
    else if (message.streamId == 0 && _hasSingleStream)  // some needn't tell which one it is
        deliverToLatest(message);
}

/// Other servers call themselves the same. Who brings two streams by turns has more than one.
void RtmpSession::noteStream(std::uint32_t number)
{
    if (number == 0 || number == _broughtLast)
        return;
    // After streams 1 and 2, another message for 1 matches the one before last: both are in use. A
    // change from 1 to 2 alone proves nothing, as 2 may have taken the place of 1.
    if (number == _broughtBefore)
        _hasSingleStream = false;
    _broughtBefore = std::exchange(_broughtLast, number);
}

/// It takes the place of those before it.
void RtmpSession::deliverToLatest(const RtmpMessage& message)
{
    const auto isOpen = [](const auto& weak) {
        const auto channel = weak.lock();
        // A channel without a number is still waiting for the answer to "createStream".
        return channel && channel->number() != 0;
    };
    // `openChannel` appends, so the newest is at the end.
    const auto latestFirst = std::views::reverse(_channels);
    if (const auto found = std::ranges::find_if(latestFirst, isOpen); found != latestFirst.end())
        found->lock()->receive(message);
}

void RtmpSession::handleUserControl(const RtmpMessage& message)
{
    // The first value is what a ping wants back; for the other events it is the number of the
    // stream.
    const auto control = controlMessage::readUserControl(message);
    if (control.event == controlMessage::Ping)
        return answer(controlMessage::userControl(controlMessage::Pong, {control.first}));
    if (const auto receiver = channel(control.first))
        receiver->onUserControl(control.event);
}

void RtmpSession::handleCommand(const RtmpMessage& message)
{
    constexpr qsizetype takesLong = 500'000;
    // Small commands are decoded on the spot; from 500,000 bytes on the work would hold up this
    // thread.
    if (message.body.size() < takesLong)
        handleCommand(message.streamId, rtmpValues::decode(message));
    else
        unpackAside(message);
}

void RtmpSession::unpackAside(const RtmpMessage& message)
{
    // Stops the loop in `receive`, so that no later message overtakes this one.
    _isUnpacking = true;
    const auto thread = Singletons::get<MessageThread>([] { return std::make_shared<MessageThread>(); });
    const Callback<void(const std::function<Arguments()>&)> done(
        this, [this, streamId = message.streamId](const std::function<Arguments()>& values) {
            // Cleared before anything else, or `receive` below would handle nothing.
            _isUnpacking = false;
            if (_stage == Stage::Ended)
                return;
            // `values` throws here if decoding failed on the other thread, so that error ends in
            // the guard as well.
            UncaughtErrors::guard([&] { handleCommand(streamId, values()); });
            receive({});  // what came meanwhile
            // The messages just handled may have started another unpacking; then the loss waits
            // for that one.
            if (_lossToTell && !_isUnpacking)
                lose(*_lossToTell);
        });
    thread->run([&thread = *thread, message, done] {
        // The task keeps the result or the error for whoever asks. Sharing the future makes it
        // copyable, which a `std::function` needs of what it holds.
        std::packaged_task<Arguments()> unpack([&] { return rtmpValues::decode(message); });
        unpack();
        thread.reply([done, values = unpack.get_future().share()] { done([&] { return values.get(); }); });
    });
}

void RtmpSession::handleCommand(std::uint32_t streamId, Arguments values)
{
    // A short message is filled up with empty values, so that the three fixed places exist and the
    // arguments start at a valid position.
    values.resize(std::max<std::size_t>(values.size(), 3));
    const QString name = values[0].toText();
    const Value number = values[1];
    const Arguments arguments(values.begin() + 3, values.end());
    const Value first = arguments.empty() ? Value() : arguments.front();

    if (name == u"_result" || name == u"_error")
        handleAnswer(name == u"_error", number.toInt32(), values[2], first);
    else if (name == u"onStatus")
        handleStatus(streamId, first);
    else
        handleCall(name, number.toNumber(), arguments);
}

void RtmpSession::handleAnswer(bool isError, int number, const Value& server, const Value& answer)
{
    // While connecting, answers with any other number are ignored.
    if (_stage == Stage::Connecting)
        return number == connectNumber ? handleConnectAnswer(isError, server, answer) : void();
    // Taken out before it is called: it hears one answer at most, and may make new calls or end
    // the session meanwhile.
    const auto waiting = _responders.extract(number);
    if (waiting)
        (isError ? waiting.mapped().error : waiting.mapped().result)(answer);
    else if (isError)
        onStatus(failure("NetConnection.Call.Failed", answer["description"].toText()));
}

void RtmpSession::handleStatus(std::uint32_t streamId, const Value& info)
{
    if (const auto receiver = channel(streamId))
        return receiver->onStatus(info);
    if (streamId != 0)
        return;  // its channel has been closed meanwhile
    // Some refusals come as a status instead of an answer to "connect"; they end the attempt too.
    if (_stage == Stage::Connecting && info["level"] == Value(u"error"_s))
        return fail(info);
    // The end is told once, when it has come.
    if (isConnected() && info["code"].toText() != u"NetConnection.Connect.Closed")
        onStatus(info);
}

void RtmpSession::handleCall(const QString& name, double number, const Arguments& arguments)
{
    Value result = failure("NetConnection.Call.Failed", u"Method not found (%1)."_s.arg(name));
    // Stays false when the method is missing or throws, and the server then gets "_error".
    bool isAnswered = false;
    if (const auto method = findMethod(name))
        UncaughtErrors::guard([&] {
            result = method(arguments);
            isAnswered = true;
        });
    else
        qDebug().noquote() << "[RtmpSession] the server calls a method that is not there:" << name;
    // A call numbered 0 wants no answer. One numbered 5 gets "_result", 5, null and the value.
    if (number != 0)
        answer(command(isAnswered ? u"_result"_s : u"_error"_s, number, {nullptr, result}));
}

std::shared_ptr<SessionChannel> RtmpSession::channel(std::uint32_t number) const
{
    for (const auto& weak : _channels) {
        const auto channel = weak.lock();
        // The number 0 matches nothing, since channels still waiting for theirs have it. After the
        // end no channel is found, so nothing more is delivered by number.
        if (channel && channel->number() == number && number != 0 && isConnected())
            return channel;
    }
    return nullptr;
}

}  // namespace aulivo
