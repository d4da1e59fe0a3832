/*
 * Sends the user's chat lines to the center, takes in those of others and fetches the chat log. An
 * outgoing message passes a chain of checks, and the first that fails is reported by an event; a
 * message that gets through starts the wait before the next. Incoming messages go through the
 * permission check into the history of the base class. The right to chat is read from the shared
 * status manager, which initialize() must have set before the status can be asked for.
 */
#include "business/chat/LiveTextChatComponentModel.h"

#include "business/chat/ChatListEvent.h"
#include "business/chat/LiveTextChatSendErrorEvent.h"
#include "business/chat/LiveTextChatStatusManager.h"
#include "core/StringUtils.h"
#include "core/gateway/AMFGetChatLogAction.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/chat/RemoteChatMessageCollection.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveCore.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "net/LiveServerConnectionManager.h"

namespace aulivo {
namespace {

using Told = TextChatComponentModelEvent;

// Also compared with the method name of calls that failed while disconnecting, so both uses must
// stay the same.
const QString REMOTE_METHOD_ORDER_SEND_CHAT = u"sendChat"_s;

}  // namespace

void LiveTextChatComponentModel::initialize()
{
    TextChatComponentModel::initialize();
    _status = LiveTextChatStatusManager::getInstance();
    _core = LiveCore::getInstance();
    // The settings may be there already or arrive later. Taking them in both cases makes the order
    // of the two irrelevant, and a later initialization replaces the old values.
    if (LiveDefine::initialized())
        takeSettings();
    defaultCenter()->addObserver({this, [this] { takeSettings(); }},
                                 SeminarSDKNotificationNames::nDidLiveDefineInitialize);

    using Changed = TextChatStatusPropertyChangeEvent;
    // Changes of the status are sent on as clones, so a view can listen to this model alone.
    _status->addEventListener({Changed::DID_UPDATE_CLOSED_MODE, Changed::DID_UPDATE_PERMITTED,
                               Changed::DID_UPDATE_PROHIBITED, Changed::DID_UPDATE_PROHIBITED_CHAT_LIST},
                              {this, [this](Event& event) { dispatchEvent(event.clone()); }});
    LiveRemoteEventDispatcher::getInstance()->addEventListener(RemoteEvent::ACCEPT_CHAT_MESSAGE,
                                                               {this, &LiveTextChatComponentModel::didAddChatMessage});
    _core->addEventListener(LiveCoreEvent::DID_CALLING_WHILE_DISCONNECTING_FROM_CENTER_SERVER,
                            {this, &LiveTextChatComponentModel::didCallWhileDisconnecting});
}

void LiveTextChatComponentModel::takeSettings()
{
    const auto define = LiveDefine::getInstance();
    setMaxPreservedMessageLength(Value(define->maxPreservedChatMessageLength()).toUInt32());
    _repeatWaitSeconds = define->limitRepeatedSendDurationSeconds();
}

void LiveTextChatComponentModel::destroy()
{
    // Dropping the wait and the pending log request first leaves nothing of them for the base to
    // deal with; the history is emptied without an event.
    _repeatWait.reset();
    clear();
    _chatLog.reset();
    LiveRoomModel::destroy();
}

bool LiveTextChatComponentModel::permitted() const
{
    return _status->permitted();
}

bool LiveTextChatComponentModel::isClosed() const
{
    return _status->isClosed();
}

bool LiveTextChatComponentModel::prohibited() const
{
    return _status->prohibited();
}

bool LiveTextChatComponentModel::isProhibit(const QString& pid) const
{
    return _status->isProhibit(pid);
}

// Messages of others

void LiveTextChatComponentModel::didAddChatMessage(RemoteEvent& event)
{
    const auto messages = event.record<RemoteChatMessageCollection>();
    if (!messages)
        return;
    for (const Message& message : messages->collection)
        accept(message);
}

/// What others of the same name write to the hosts alone is not for the user. Who wrote it is known by name only where
/// the message doesn't say more.
bool LiveTextChatComponentModel::checkChatMessageAcceptPermission(const ChatMessageData& message) const
{
    const auto me = MyUserData::getInstance();
    // A message counts as being for all only if it is public and names no receiver. With a closed
    // chat, a line from one guest has publicFlag false, so a second guest doesn't get it, while
    // its writer and the hosts do. A presenter's message passes even when it is addressed to
    // somebody else.
    const bool isForAll = message.publicFlag && message.receiverID.isEmpty();
    const bool isFromMe = message.senderID.isEmpty() ? message.senderName == me->uid : message.senderID == me->pid;
    const bool isMine = message.receiverID == me->pid || isFromMe;
    return TextChatComponentModel::checkChatMessageAcceptPermission(message) &&
           (me->asHost() || isForAll || message.presenterFlag || isMine);
}

// The own messages

void LiveTextChatComponentModel::sendChatMessage(const QString& message, const QString& senderName,
                                                 const QString& senderPid, const Receiver& receiver, bool asHost,
                                                 int color)
{
    // Observers are turned away before a message is built, so this event carries none, unlike the
    // refusals below.
    if (MyUserData::getInstance()->isObserver()) {
        dispatchEvent(make<LiveTextChatSendErrorEvent>(LiveTextChatSendErrorEvent::IS_OBSERVER));
        return;
    }
    const auto chat = make<ChatMessageData>();
    chat->senderName = senderName;
    chat->senderID = senderPid;
    chat->receiverName = receiver.name;
    chat->receiverID = receiver.pid;
    chat->message = message;
    // Whether the line is public is fixed at the moment of sending; closing or opening the chat
    // later doesn't change it.
    chat->publicFlag = !isClosed();
    chat->presenterFlag = asHost;
    if (color >= 0)
        chat->setColor(color);

    const auto refuse = [&](const QString& reason) { dispatchEvent(make<Told>(reason, chat)); };
    // Hosts may write while the audience may not, but a ban stops them as well.
    if (!(asHost || permitted()) || prohibited())
        return refuse(Told::DID_ERROR_PERMISSION_SENDING_MESSAGE);
    if (StringUtils::hasSurrogatePair(message))
        return refuse(Told::DID_ERROR_INCLUDE_INVALID_CHARACTER);
    // The limit counts bytes, not characters, and a message of exactly the maximum length still
    // passes.
    if (StringUtils::getBytesTotal(message) > LiveDefine::getInstance()->maxChatMessageByteLength())
        return refuse(Told::DID_ERROR_VALIDATION_SENDING_MESSAGE_LENGTH);
    // A wait that is running holds back the audience only; hosts may send again at once.
    if (_repeatWait && !asHost)
        return refuse(Told::DID_ERROR_REPEATED_SENDING_MESSAGE);

    tellCenter(REMOTE_METHOD_ORDER_SEND_CHAT, {chat->toValue()});
    // The wait begins only here, so a refused message costs the user none. A setting of 3 seconds
    // gives one run of 3000 ms; 0 means no wait at all.
    if (_repeatWaitSeconds != 0) {
        _repeatWait = make<Timer>(_repeatWaitSeconds * 1000, 1);
        _repeatWait->addEventListener(
            Timer::timer, {this, [this] {
                               // Cleared before the event goes out, because a listener that sends
                               // at once would otherwise be refused as repeating.
                               _repeatWait.reset();
                               dispatchEvent(make<Told>(Told::DID_REMOVE_RESTRICTION_REPEATED_SENDING_MESSAGE));
                           }});
        _repeatWait->start();
    }
    dispatchEvent(make<Told>(Told::WILL_SEND_MESSAGE, chat));
}

void LiveTextChatComponentModel::didCallWhileDisconnecting(LiveCoreEvent& event)
{
    const Value call = event.value();
    // Other calls may fail in the same way and are ignored here. The first argument is the value
    // that sendChatMessage passed, so the message can be rebuilt from it for the event.
    if (call["methodName"].toText() == REMOTE_METHOD_ORDER_SEND_CHAT)
        dispatchEvent(make<Told>(Told::DID_ERROR_SENDING_MESSAGE_WHILE_DISCONNECTING,
                                 ChatMessageData::create(call["argument"][0])));
}

// The log

void LiveTextChatComponentModel::getChatLog(const QString& targetPid)
{
    if (_chatLog)
        return;
    const auto define = LiveDefine::getInstance();
    // The member both keeps the action and marks the request as open, so both outcomes must reset
    // it or no further log could be asked for.
    _chatLog = make<AMFGetChatLogAction>();
    _chatLog->addEventListener(AMFGetResultEvent::SUCCESS, {this, &LiveTextChatComponentModel::didGetChatLog});
    _chatLog->addEventListener({AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT},
                               {this, &LiveTextChatComponentModel::didNotGetChatLog});
    _chatLog->doAMF(define->amfURL, define->publicKey(), targetPid, define->isRehearsal());
}

void LiveTextChatComponentModel::didGetChatLog(AMFGetResultEvent& event)
{
    const Value rows = event.data();
    // An answer that arrives but holds no list is treated like an error or a timeout.
    if (!rows.isList())
        return didNotGetChatLog();
    _chatLog.reset();
    ChatListEvent::List messages;
    for (const Value& row : rows.items()) {
        // Rows that yield no message are skipped, so the list can be shorter than the answer.
        if (const auto message = ChatMessageData::createFromLog(row))
            messages.push_back(message);
    }
    dispatchEvent(make<ChatListEvent>(ChatListEvent::DID_GET_CHAT_LIST, messages));
}

void LiveTextChatComponentModel::didNotGetChatLog()
{
    _chatLog.reset();
    dispatchEvent(make<ChatListEvent>(ChatListEvent::DID_ERROR_GET_CHAT_LIST));
}

}  // namespace aulivo
