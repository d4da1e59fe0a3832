#include "service/rtmp/SharedRecord.h"

#include "service/rtmp/RtmpPeer.h"

namespace aulivo::service {

void SharedRecord::set(const std::vector<Value::Entry>& changes)
{
    for (const auto& [key, value] : changes)
        _data.set(key, value);
    broadcast({.type = EventType::Change, .changes = changes});
}

void SharedRecord::remove(const QString& key)
{
    _data.remove(key);
    broadcast({.type = EventType::Remove, .text = key});
}

void SharedRecord::clear()
{
    _data = Value::record();
    broadcast({.type = EventType::Clear});
}

void SharedRecord::join(const std::shared_ptr<RtmpPeer>& user)
{
    _users.push_back(user);
    const auto content = _data.entries();
    send(*user, {{.type = EventType::UseSuccess},
                 {.type = EventType::Clear},
                 {.type = EventType::Change, .changes = {content.begin(), content.end()}}});
}

void SharedRecord::leave(const RtmpPeer* user)
{
    std::erase_if(_users, [&](const auto& other) { return other.get() == user; });
}

void SharedRecord::broadcast(const Event& event)
{
    ++_version;
    for (const auto& user : std::vector(_users))
        send(*user, {event});
}

void SharedRecord::send(RtmpPeer& user, std::vector<Event> events) const
{
    user.send(SharedObjectMessage{.name = _name, .version = _version, .events = std::move(events)}.encode(
        user.objectEncoding()));
}

}  // namespace aulivo::service
