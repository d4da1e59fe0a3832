/*
 * Builds one ordered list out of three sources: the members the server sends, the speaker from
 * UserList and the queue from LiveAudienceRemarkRequestListModel. A full search result replaces
 * the members and an update patches them; both then run sort() and dispatch the whole list.
 * Speaker and queue are read only at those moments, so a change in either shows with the next
 * result or update.
 */
#include "business/users/LiveAudienceListDataManager.h"

#include "business/speaking/LiveAudienceRemarkRequestListModel.h"
#include "data/users/LiveAudienceSearchResultData.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/UserList.h"

namespace aulivo {

using Told = LiveAudienceListDataManagerEvent;

void LiveAudienceListDataManager::setEventListeners()
{
    // Empty, but no longer absent: activation() becomes true, and onUpdate() takes changes even
    // before the first result.
    _list = List();
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    dispatcher->addEventListener(RemoteEvent::ACCEPT_SEARCH_AUDIENCE_RESULT,
                                 {this, &LiveAudienceListDataManager::onSearchResult});
    dispatcher->addEventListener(RemoteEvent::UPDATE_AUDIENCES, {this, &LiveAudienceListDataManager::onUpdate});
}

void LiveAudienceListDataManager::removeEventListeners()
{
    // The list itself stays, and activation() stays true with it.
    LiveRemoteEventDispatcher::getInstance()->removeEventListenersOf(this);
}

void LiveAudienceListDataManager::setData(List list)
{
    _list = std::move(list);
    sort();
    dispatchEvent(make<Told>(Told::DID_ACCEPT_AUDIENCE_LIST, *_list));
}

void LiveAudienceListDataManager::onSearchResult(RemoteEvent& event)
{
    const auto found = event.record<LiveAudienceSearchResultData>();
    // An empty search word marks the answer to a search for everybody. The result of a search by
    // name is only a part, and would wrongly replace the whole.
    if (found && found->searchWord.isEmpty())
        setData(found->result);
}

void LiveAudienceListDataManager::onUpdate(RemoteEvent& event)
{
    if (!_list)
        return;
    // Two lists: rows of members who came or changed at 0, and the sids of those who left at 1.
    const Value change = event.value();
    for (const Value& sid : change[1].items()) {
        const auto gone = std::ranges::find(*_list, sid.toText(), &AudienceMember::sid);
        if (gone != _list->end())
            _list->erase(gone);
    }
    const auto speaker = UserList::getInstance()->speaker();
    const auto queue = LiveAudienceRemarkRequestListModel::getInstance();
    for (const Value& row : change[0].items()) {
        const auto member = AudienceMember::create(row);
        if ((speaker && speaker->pid == member.pid) || queue->isAudienceRemarkWaiting(member.pid))
            continue;  // they get their places below
        // Replaces by sid and appends, so a member who is updated moves to the end: a, b, c
        // becomes b, c, a after an update of a.
        std::erase_if(*_list, [&](const AudienceMember& known) { return known.sid == member.sid; });
        _list->push_back({member.uid, member.pid, member.sid});
    }
    sort();
    dispatchEvent(make<Told>(Told::DID_UPDATE_AUDIENCE_LIST, *_list));
}

/// By who speaks and who waits at this moment.
void LiveAudienceListDataManager::sort()
{
    // Needs a list to be there; both callers see to that.
    const auto speaker = UserList::getInstance()->speaker();
    const auto queue = LiveAudienceRemarkRequestListModel::getInstance();
    List first;
    List others;
    for (const AudienceMember& member : *_list) {
        if (speaker && member.pid == speaker->pid)
            first.insert(first.begin(), {member.uid, member.pid, member.sid});
        else if (!queue->isAudienceRemarkWaiting(member.pid))
            others.push_back(member);
    }
    // The speaker heads the list even if the server's rows don't include them; this entry has no
    // sid. It also makes sure that there is an element to insert behind below.
    if (speaker && first.empty())
        first.push_back({speaker->uid, speaker->pid});

    List sorted = first;
    sorted.insert(sorted.end(), others.begin(), others.end());
    if (const auto waiting = queue->list()) {
        // Each insertion goes to the same position, which reverses the queue: with speaker S,
        // another member X and the queue A, B, the list grows from S, X to S, A, X and then S, B,
        // A, X.
        for (const Value& user : waiting->data)  // each goes ahead of those who wait already
            sorted.insert(sorted.begin() + (speaker ? 1 : 0),
                          {wire::text(user["uid"]), wire::text(user["pid"]), wire::text(user["sid"])});
    }

    _list->clear();
    for (auto member = sorted.begin(); member != sorted.end(); ++member) {
        // Of entries that are the same, the last one stays: P, Q, P becomes Q, P.
        const bool comesAgain =
            std::any_of(member + 1, sorted.end(), [&](const AudienceMember& later) { return later.isSame(*member); });
        if (!comesAgain)
            _list->push_back(*member);
    }
}

}  // namespace aulivo
