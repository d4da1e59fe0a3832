/*
 * Sends and receives on one stream of a session, and can be used before the stream's number is
 * known. What is sent until then waits as steps, which begin() runs in the order they came and
 * refuse() drops. The session is only held weakly, so each use has to lock it first.
 */
#include "runtime/rtmp/SessionChannel.h"

#include "runtime/rtmp/ControlMessage.h"
#include "runtime/rtmp/RtmpSession.h"
#include "runtime/rtmp/RtmpValues.h"

namespace aulivo {

void SessionChannel::sendCommand(const QString& name, const std::vector<Value>& arguments)
{
    // A null goes ahead of the arguments, so a call with none still sends one value.
    std::vector<Value> values = {nullptr};
    values.insert(values.end(), arguments.begin(), arguments.end());
    whenNumbered(
        [name, values](RtmpSession& session, std::uint32_t number) { session.sendCommand(name, 0, values, number); });
}

void SessionChannel::sendData(const std::vector<Value>& values)
{
    whenNumbered([values](RtmpSession& session, std::uint32_t number) {
        // Type and body must agree: the AMF3 form starts with an extra zero byte, which decode()
        // skips by the type alone.
        const bool isAmf3 = session.encoding() == AmfVersion::Amf3;
        session.send({.type = isAmf3 ? RtmpMessage::Type::DataAmf3 : RtmpMessage::Type::DataAmf0,
                      .streamId = number,
                      .body = rtmpValues::encode(values, session.encoding())});
    });
}

void SessionChannel::sendMedia(RtmpMessage::Type type, std::uint32_t timestamp, const QByteArray& body)
{
    whenNumbered([type, timestamp, body](RtmpSession& session, std::uint32_t number) {
        session.send({type, number, timestamp, body});
    });
}

void SessionChannel::sendBufferLength(std::uint32_t ms)
{
    whenNumbered([ms](RtmpSession& session, std::uint32_t number) {
        session.send(controlMessage::userControl(controlMessage::BufferLength, {number, ms}));
    });
}

void SessionChannel::close()
{
    // This has to come before the flag is set, as whenNumbered() ignores closed channels. Without
    // a number yet, the release queues behind earlier steps, and begin() still runs it.
    whenNumbered([](RtmpSession& session, std::uint32_t number) { session.releaseChannel(number); });
    _isClosed = true;
}

// True also while the number is still awaited.
bool SessionChannel::isOpen() const
{
    const auto session = _session.lock();
    return !_isClosed && session && session->isConnected();
}

double SessionChannel::sendDelayMs() const
{
    const auto session = _session.lock();
    return session ? session->outbox().log().delayMs() : 0;
}

double SessionChannel::picturesWaitedMs() const
{
    const auto session = _session.lock();
    return session ? session->outbox().picturesWaitedMs() : 0;
}

bool SessionChannel::isStalled() const
{
    const auto session = _session.lock();
    return session && session->outbox().log().isStalled();
}

void SessionChannel::begin(std::uint32_t number)
{
    const auto session = _session.lock();
    _number = number;
    for (const Step& step : std::exchange(_waiting, {}))
        step(*session, number);
}

void SessionChannel::refuse(const Value& info)
{
    _waiting.clear();
    // After close() or an earlier end, the refusal stays unheard.
    if (std::exchange(_isClosed, true))
        return;
    onStatus(Value::record({{u"level"_s, u"error"_s},
                            {u"code"_s, u"NetStream.Failed"_s},
                            {u"description"_s, info["description"].toText()}}));
}

// Other types are dropped; malformed data makes decode() throw.
void SessionChannel::receive(const RtmpMessage& message)
{
    using enum RtmpMessage::Type;
    if (message.type == Audio || message.type == Video)
        onMedia(message);
    else if (message.type == DataAmf0 || message.type == DataAmf3)
        onData(rtmpValues::decode(message), message.body.size());
}

// Calls onClosed at most once, and not after close() or refuse().
void SessionChannel::tellOfEnd()
{
    if (!std::exchange(_isClosed, true))
        onClosed();
}

void SessionChannel::whenNumbered(Step step)
{
    if (!isOpen())
        return;
    // Zero stands for no number yet.
    if (_number == 0)
        _waiting.push_back(std::move(step));
    else
        step(*_session.lock(), _number);
}

}  // namespace aulivo
