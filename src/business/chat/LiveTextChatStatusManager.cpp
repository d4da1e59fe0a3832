/*
 * Keeps the chat rights of the live seminar and the list of banned users. The center's messages
 * replace that list or change one entry; either way setList stores the result and tells listeners,
 * and then the user's own ban is worked out again from the new list. Ban messages are heard only
 * after setEventListeners().
 */
#include "business/chat/LiveTextChatStatusManager.h"

#include "business/chat/TextChatProhibitUserEvent.h"
#include "business/room/resetAtEachLogin.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"

namespace aulivo {

void LiveTextChatStatusManager::initialize()
{
    ComponentModel::initialize();
    resetAtEachLogin(this);
    defaultCenter()->addObserver({this, [this] { reset(); }}, SeminarSDKNotificationNames::nWillDisconnectSeminar);
}

void LiveTextChatStatusManager::setEventListeners()
{
    // Removing first keeps a second call from registering the handlers twice, which would handle
    // each message twice.
    removeEventListeners();
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    dispatcher->addEventListener(RemoteEvent::ACCEPT_PROHIBIT_CHAT_LIST,
                                 {this, &LiveTextChatStatusManager::acceptList});
    dispatcher->addEventListener(RemoteEvent::UPDATE_PROHIBIT_CHAT_LIST,
                                 {this, &LiveTextChatStatusManager::acceptChange});
}

void LiveTextChatStatusManager::removeEventListeners()
{
    LiveRemoteEventDispatcher::getInstance()->removeEventListenersOf(this);
}

void LiveTextChatStatusManager::reset()
{
    resetProperties();
    // Cleared directly rather than through setList, which would dispatch a change.
    _banned.clear();
}

// The bans

bool LiveTextChatStatusManager::isProhibit(const QString& pid) const
{
    return std::ranges::any_of(_banned, [&](const auto& entry) { return entry->publishId == pid; });
}

void LiveTextChatStatusManager::setProhibitChatList(const std::shared_ptr<ProhibitChatListData>& list)
{
    // A missing list counts as an empty one, which lifts all bans.
    setList(list ? list->data : List());
    checkOwnBan();
}

void LiveTextChatStatusManager::acceptList(RemoteEvent& event)
{
    setProhibitChatList(event.record<ProhibitChatListData>());
}

/// Entries are known by the user's name.
void LiveTextChatStatusManager::acceptChange(RemoteEvent& event)
{
    using Told = TextChatProhibitUserEvent;
    using Change = ProhibitChatData;
    const auto change = event.record<Change>();
    if (!change)
        return;
    // Works on a copy, so that setList can still read the old entries from the member for its
    // event.
    List list = _banned;
    const auto known = std::ranges::find(list, change->targetUserName, &Change::targetUserName);
    const bool isBan = change->mode == Change::ADD || change->mode == Change::INSERT;
    const bool isPardon = change->mode == Change::REMOVE || change->mode == Change::EJECT;
    // Only real changes are told: a ban for a name already listed, or a pardon for one that isn't,
    // leaves the list as it is and sends no event.
    if (isBan && known == list.end()) {
        list.push_back(change);
        setList(list);
        dispatchEvent(make<Told>(Told::ADD_PROHIBIT_USER, change->publishId));
    } else if (isPardon && known != list.end()) {
        list.erase(known);
        setList(list);
        dispatchEvent(make<Told>(Told::REMOVE_PROHIBIT_USER, change->publishId));
    }
    checkOwnBan();
}

void LiveTextChatStatusManager::setList(List list)
{
    const auto listed = [](const List& entries) { return Value::list({entries.begin(), entries.end()}); };
    // Must be taken before the move below, or the event would show the new list as the old one
    // too.
    const Value before = listed(_banned);
    _banned = std::move(list);
    dispatchEvent(
        make<Changed>(Changed::DID_UPDATE_PROHIBITED_CHAT_LIST,
                      PropertyChangeEvent::Change{u"prohibitedChatUserList"_s, before, listed(_banned), share(this)}));
}

void LiveTextChatStatusManager::checkOwnBan()
{
    const auto define = LiveDefine::getInstance();
    // Compares by publish id, not by name as acceptChange does. Without settings the own id is
    // unknown, and the user counts as not banned.
    _prohibited.set(define && isProhibit(define->publishID()));
}

}  // namespace aulivo
