/*
 * Receives broadcasts in onMulticast(), which drops those without a method or for others, joins
 * the uid to the result and has the table's reader make the event's value of it. The listener adds
 * itself to the dispatcher when it is initialized and takes itself out in destroy(). listenTo()
 * makes it the client of one server's stream, so a single listener can serve several connections.
 */
#include "foundation/messages/LiveCommunicationStreamListener.h"

#include "data/BroadcastMessage.h"
#include "data/settings/LiveDefine.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/messages/RemoteMessages.h"
#include "foundation/users/MyUserData.h"
#include "net/LiveCommunicationStream.h"

namespace aulivo {
namespace {

/// A message may name the user or the drawing that it is about beside the result, where readers don't look.
Value resultWithUid(const Value& message)
{
    Value result = message["result"];
    const Value uid = message["uid"];
    if (uid.isNothing())
        return result;
    // A record {x: 1} with uid 7 becomes {x: 1, uid: 7}; a list [4] can't take a key and becomes
    // {uid: 7, result: [4]}. A result of another kind, such as a number, goes on without the uid.
    if (result.isRecord())
        result.set(u"uid"_s, uid);
    else if (result.isList() || result.kind() == Value::Kind::Null)
        result = Value::record({{u"uid"_s, uid}, {u"result"_s, result}});
    return result;
}

bool isForMe(const BroadcastMessage& message)
{
    const auto me = MyUserData::getInstance();
    // A message without a sender can't be matched with the own pid, so it is taken as someone
    // else's.
    if (message.to == BroadcastMessage::TO_WITHOUT_USER)
        return message.from.isEmpty() || message.from != me->pid;
    if (message.to == BroadcastMessage::TO_PRESENTER_ONLY)
        return me->isPresenter();
    if (message.to == BroadcastMessage::TO_ASSISTANT_ONLY)
        return me->isAssistant();
    if (message.to == BroadcastMessage::TO_HOSTS)
        return me->asHost();
    if (message.to == BroadcastMessage::TO_AUDIENCE_ONLY)
        return me->asAudience();
    // An addressee that is none of the above means everybody.
    return true;
}

}  // namespace

void LiveCommunicationStreamListener::initialize()
{
    LiveRemoteEventDispatcher::getInstance()->addCommunicationStreamListener(share(this));
}

void LiveCommunicationStreamListener::listenTo(std::uint32_t connectionType)
{
    const QString name = LiveDefine::getInstance()->communicationstreamName();
    LiveCommunicationStream::getCommunicationStream(connectionType, name)->setClient(getInstance());
}

void LiveCommunicationStreamListener::destroy()
{
    // Holds on to the listener, since the dispatcher gives up its reference in the next line while
    // this method still has to run.
    const auto self = share(this);
    LiveRemoteEventDispatcher::getInstance()->removeCommunicationStreamListener(self);
    forget();
}

void LiveCommunicationStreamListener::onMulticast(const Value& data)
{
    BroadcastMessage message = BroadcastMessage::create(data);
    if (message.method.isEmpty() || !isForMe(message))
        return;
    message.result = resultWithUid(data);
    // The reader is null for a method that the table doesn't have; its result then goes out
    // unread, in an event that the dispatcher hasn't subscribed to.
    const auto read = remoteMessages::broadcasts().value(message.method);
    dispatchEvent(make<RemoteEvent>(message.method, read ? read(message.result) : message.result));
}

}  // namespace aulivo
