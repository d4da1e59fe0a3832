/*
 * Files each handler in exactly one list: under its sender, under its name alone, or among those
 * that hear everything. A post walks the matching lists from the narrowest to the widest. Numbers
 * from one shared counter let deliver keep its place while handlers add or remove entries, and
 * only entries are ever erased, so references to the lists stay valid during a post.
 */
#include "core/NotificationCenter.h"

#include <algorithm>

#include "runtime/object/Error.h"

namespace aulivo {

void NotificationCenter::addObserver(const Handler& handler, std::optional<InternedName> name, const Value& sender)
{
    // An empty handler is refused because removeFrom takes such an entry for a dead one and erases
    // it.
    if (!handler)
        throw Error(QStringLiteral("Parameter \"anObserver:Object\" and \"aSelector:String\" must be non-null."));

    Entries* entries = &_almighty;
    if (!sender.isNothing()) {
        Sender* known = findSender(sender);
        if (!known) {
            // Held by pointer, so a Sender stays where it is when _senders grows while one of its
            // lists is being delivered.
            _senders.push_back(std::make_unique<Sender>(Sender{sender, {}}));
            known = _senders.back().get();
        }
        // Without a name the key is nullopt, the list that hears each name this sender posts.
        entries = &known->observers[name];
    } else if (name) {
        entries = &_byName[*name];
    }
    removeFrom(*entries, nullptr);  // what dead observers left behind
    // The counter only rises and entries are only appended, so each list stays sorted by number,
    // as the search in deliver requires.
    entries->push_back({++_lastNumber, handler});
}

void NotificationCenter::removeObserver(const Object* observer)
{
    for (auto& [name, entries] : _byName)
        removeFrom(entries, observer);
    for (const auto& sender : _senders) {
        for (auto& [name, entries] : sender->observers)
            removeFrom(entries, observer);
    }
    removeFrom(_almighty, observer);
}

void NotificationCenter::removeObserverByNameObject(const Object* observer, std::optional<InternedName> name,
                                                    const Value& sender)
{
    if (!name && sender.isNothing()) {
        removeObserver(observer);
        return;
    }
    for (auto& [key, entries] : _byName) {
        if (!name || key == *name)
            removeFrom(entries, observer);
    }
    for (const auto& known : _senders) {
        if (!sender.isNothing() && !(known->object == sender))
            continue;
        for (auto& [key, entries] : known->observers) {
            // With a name given, the sender's list for any name is passed over, as nullopt equals
            // no name.
            if (!name || key == name)
                removeFrom(entries, observer);
        }
    }
}

void NotificationCenter::postNotification(const Notification& notification)
{
    const auto self = share(this);
    if (!notification.object.isNothing()) {
        if (Sender* sender = findSender(notification.object)) {
            // The index operator creates a missing list, so a handler that registers for it during
            // the post is still reached.
            deliver(sender->observers[notification.name], notification);
            deliver(sender->observers[std::nullopt], notification);
        }
    }
    deliver(_byName[notification.name], notification);
    deliver(_almighty, notification);
}

void NotificationCenter::postNotificationByNameObject(InternedName name, const Value& sender)
{
    postNotification({name, sender, {}});
}

void NotificationCenter::postNotificationByNameObjectUserInfo(InternedName name, const Value& sender,
                                                              const Value& userInfo)
{
    postNotification({name, sender, userInfo});
}

NotificationCenter::Sender* NotificationCenter::findSender(const Value& object)
{
    const auto found = std::ranges::find_if(_senders, [&](const auto& sender) { return sender->object == object; });
    return found == _senders.end() ? nullptr : found->get();
}

void NotificationCenter::removeFrom(Entries& entries, const Object* observer)
{
    std::erase_if(entries, [&](const Entry& entry) { return !entry.handler || entry.handler.belongsTo(observer); });
}

void NotificationCenter::deliver(const Entries& entries, const Notification& notification)
{
    std::uint64_t called = 0;
    while (true) {
        // Searches afresh after each call, since the handler may have changed the vector. With
        // entries 3, 5 and 9 and 5 just called, 9 is next, even if 3 and 5 are gone by now.
        const auto next = std::ranges::upper_bound(entries, called, {}, &Entry::number);
        if (next == entries.end())
            return;
        called = next->number;
        // Copied, because the entry may be moved or erased while its handler runs.
        const Handler handler = next->handler;
        handler(notification);
    }
}

}  // namespace aulivo
