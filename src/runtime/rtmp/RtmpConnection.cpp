/*
 * Keeps one session at a time and turns its callbacks into dispatched status events. `connect`
 * replaces the session; calls and messages are passed on to it only while it is connected. An end
 * goes through `lost` or `failed`, and both let go of the session before they report, so a
 * listener finds the object ready for another `connect`. Subscriptions and shared object listeners
 * are kept here and outlast a session.
 */
#include "runtime/rtmp/RtmpConnection.h"

#include "runtime/rtmp/RtmpSession.h"
#include "runtime/rtmp/SessionChannel.h"
#include "runtime/rtmp/SharedObjectMessage.h"
#include "runtime/rtmp/StatusEvent.h"

namespace aulivo {

RtmpConnection::RtmpConnection() = default;

RtmpConnection::~RtmpConnection()
{
    endSession();
}

void RtmpConnection::connect(const QString& uri, std::vector<Value> arguments)
{
    endSession();
    _uri = uri;
    _hasVanished = false;
    _session = make<RtmpSession>(uri, _encoding);
    _session->onConnected = {this, &RtmpConnection::report};
    _session->onFailed = {this, &RtmpConnection::failed};
    _session->onLost = {this, &RtmpConnection::lost};
    _session->onStatus = {this, &RtmpConnection::report};
    _session->onSharedObjectMessage = {this, &RtmpConnection::sharedObjectMessageReceived};
    _session->findMethod = {this, [this](const QString& name) { return _client->find(name); }};
    _session->start(std::move(arguments));
}

void RtmpConnection::close()
{
    // Asked first, since `end` changes the answer. An attempt under way is dropped without a
    // report.
    const bool wasConnected = isConnected();
    if (_session)
        _session->end();
    if (wasConnected)
        lost();
    else
        _session.reset();
}

bool RtmpConnection::isConnected() const
{
    return _session && _session->isConnected();
}

double RtmpConnection::lookWhenHeard()
{
    return _session ? _session->lookWhenHeard() : 0;
}

bool RtmpConnection::isAmidMessage() const
{
    return isConnected() && _session->isAmidMessage();
}

bool RtmpConnection::isTunnelled() const
{
    return isConnected() && _session->isTunnelled();
}

bool RtmpConnection::hasSingleStream() const
{
    return isConnected() && _session->hasSingleStream();
}

void RtmpConnection::call(const QString& method, std::optional<Responder> responder,
                          const std::vector<Value>& arguments)
{
    if (isConnected())
        _session->call(method, std::move(responder), arguments);
}

void RtmpConnection::ask(const Callback<void()>& answered)
{
    if (isConnected())
        _session->ask(answered);
}

std::shared_ptr<MessageChannel> RtmpConnection::openChannel()
{
    // Without a connection the caller still gets a channel, one with no session, and needn't check
    // for null.
    return isConnected() ? _session->openChannel() : make<SessionChannel>(nullptr);
}

void RtmpConnection::subscribe(const QString& stream)
{
    ++_subscriptions[stream];
    _client->set(subscribed, Callback<Value(const std::vector<Value>&)>(this, [this](const auto&) {
                     dispatchEvent(subscribed);
                     return Value();
                 }));
    // The empty responder takes an error answer, which the session would otherwise report as a
    // status.
    call(u"FCSubscribe"_s, Responder(), {stream});
}

void RtmpConnection::unsubscribe(const QString& stream)
{
    // With two subscribers to a stream, the first to leave brings the count to 1 and nothing is
    // sent; the second brings it to 0, and the server is told.
    if (--_subscriptions[stream] > 0)
        return;
    _subscriptions.remove(stream);
    call(u"FCUnsubscribe"_s, std::nullopt, {stream});
}

void RtmpConnection::send(const SharedObjectMessage& message)
{
    if (isConnected())
        _session->send(message.encode(_session->encoding()));
}

void RtmpConnection::listenToSharedObject(const QString& name, const SharedObjectListener& listener)
{
    _sharedObjects.insert(name, listener);
}

bool RtmpConnection::leaveSharedObject(const QString& name, const Object* owner)
{
    // A name that nobody listens to counts as left: the result is true.
    const auto listener = _sharedObjects.value(name);
    if (listener && !listener.belongsTo(owner))
        return false;
    _sharedObjects.remove(name);
    return true;
}

void RtmpConnection::failed(const Value& info)
{
    // Let go before the report, or a `connect` from inside it would have its new session thrown
    // away.
    _session.reset();
    report(info);
}

/// First the connection, then its streams: a listener may connect anew at once, and must not hear of the old one later.
void RtmpConnection::lost()
{
    // A listener may drop this object during the report. The session is held here as well, to tell
    // its channels afterwards.
    const auto self = share(this);
    const auto session = std::exchange(_session, nullptr);
    // Set before the report, so that a listener can already ask for it.
    _hasVanished = session->hasVanished();
    report(Value::record({{u"level"_s, u"status"_s}, {u"code"_s, u"NetConnection.Connect.Closed"_s}}));
    session->tellChannelsOfEnd();
}

void RtmpConnection::endSession()
{
    if (const auto session = std::exchange(_session, nullptr))
        session->end();
}

void RtmpConnection::report(const Value& info)
{
    dispatchEvent(make<StatusEvent>(info));
}

void RtmpConnection::sharedObjectMessageReceived(const RtmpMessage& message)
{
    // A copy, so the listener may remove or replace its own entry while it runs.
    const auto listener = _sharedObjects.value(SharedObjectMessage::nameIn(message));
    if (listener)
        listener(SharedObjectMessage::decode(message));
}

}  // namespace aulivo
