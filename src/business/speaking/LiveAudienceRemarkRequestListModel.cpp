/*
 * Mirrors the center server's queue of people who want to speak. Remote events drive it: an answer
 * replaces the whole list, a request appends one user, a removal erases one, and a clear puts an
 * empty list in place. Requests and removals are then told on with the pid, after the list has
 * changed; answers and clears change it without an event.
 */
#include "business/speaking/LiveAudienceRemarkRequestListModel.h"

#include "business/speaking/LiveAudienceRemarkRequestListModelEvent.h"
#include "business/users/LiveAudienceListModel.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"

namespace aulivo {
namespace {

using Told = LiveAudienceRemarkRequestListModelEvent;

// Takes the vector as non-const so that onRemoval() can erase at the iterator it gets back. Gives
// end() when nobody has that pid.
auto find(std::vector<Value>& users, const QString& pid)
{
    return std::ranges::find_if(users, [&](const Value& user) { return user["pid"].toText() == pid; });
}

}  // namespace

void LiveAudienceRemarkRequestListModel::initialize()
{
    ComponentModel::initialize();
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    dispatcher->addEventListener(RemoteEvent::ACCEPT_WAITING_USERS_RESULT,
                                 {this, &LiveAudienceRemarkRequestListModel::onAnswer});
    dispatcher->addEventListener(RemoteEvent::ACCEPT_SOMEONE_REQUESTS_TO_BE_SPEAKER,
                                 {this, &LiveAudienceRemarkRequestListModel::onRequest});
    dispatcher->addEventListener(RemoteEvent::REMOVE_REQUESTING_REMARK,
                                 {this, &LiveAudienceRemarkRequestListModel::onRemoval});
    dispatcher->addEventListener(RemoteEvent::CLEAR_REQUEST_TO_BE_SPEAKER_LIST,
                                 {this, &LiveAudienceRemarkRequestListModel::clear});
    // Comes after the listeners are registered, so that whatever it sets off finds them in place.
    LiveAudienceListModel::getInstance()->requestRequestingAudienceRemarkUsers();
}

bool LiveAudienceRemarkRequestListModel::isAudienceRemarkWaiting(const QString& pid) const
{
    return _list && find(_list->data, pid) != _list->data.end();
}

void LiveAudienceRemarkRequestListModel::clear()
{
    // A new object instead of emptying the old one: whoever still holds the pointer from list()
    // keeps the former queue unchanged.
    _list = make<LiveAudienceRemarkRequestListData>();
}

void LiveAudienceRemarkRequestListModel::onAnswer(RemoteEvent& event)
{
    // A payload that yields no record leaves the present list standing.
    if (const auto list = event.record<LiveAudienceRemarkRequestListData>())
        _list = list;
}

void LiveAudienceRemarkRequestListModel::onRequest(RemoteEvent& event)
{
    const Value user = event.value();
    const QString pid = user["pid"].toText();
    if (!_list)
        clear();
    // Someone who waits already keeps the first entry and its place, but the event below goes out
    // again all the same.
    if (!isAudienceRemarkWaiting(pid))
        _list->data.push_back(user);
    dispatchEvent(make<Told>(Told::ACCEPT_SOMEONE_REQUESTS_TO_BE_SPEAKER, pid));
}

void LiveAudienceRemarkRequestListModel::onRemoval(RemoteEvent& event)
{
    const QString pid = event.value().toText();
    // The check also covers a list that doesn't exist yet, so _list may be dereferenced behind it.
    // The event follows even for a pid that wasn't waiting.
    if (isAudienceRemarkWaiting(pid))
        _list->data.erase(find(_list->data, pid));
    dispatchEvent(make<Told>(Told::REMOVE_REQUESTING_REMARK, pid));
}

}  // namespace aulivo
