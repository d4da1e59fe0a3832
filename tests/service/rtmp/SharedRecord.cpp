/*
 * Keeps the server's copy of a shared object and tells its users of each change. A change is first
 * made in the record and then broadcast under a new version, while a joining client gets the
 * present content under the current one. Each message is built separately for each user, since
 * their encodings may differ.
 */
#include "service/rtmp/SharedRecord.h"

#include "runtime/amf/appendText.h"
#include "service/rtmp/MessageWriter.h"
#include "service/rtmp/RtmpApplication.h"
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
    std::vector<Event> events = {{.type = EventType::UseSuccess}};
    // Here success and clearing go in a message of their own, and the content follows in a second
    // one, which is left out when the record is empty.
    if (user->application().clearsSharedObjectsFirst) {
        events.push_back({.type = EventType::Clear});
        send(*user, std::exchange(events, {}));
    }
    // Each entry becomes its own event: two entries and the success make three events in one
    // message.
    for (const auto& entry : _data.entries())
        events.push_back({.type = EventType::Change, .changes = {entry}});
    if (!events.empty())
        send(*user, events);
}

void SharedRecord::leave(const RtmpPeer* user)
{
    std::erase_if(_users, [&](const auto& other) { return other.get() == user; });
}

void SharedRecord::broadcast(const Event& event)
{
    // Raised before sending, so that the messages carry the new number.
    ++_version;
    // Works on a copy, because a user may leave while messages are being sent.
    for (const auto& user : std::vector(_users))
        send(*user, {event});
}

void SharedRecord::send(RtmpPeer& user, const std::vector<Event>& events) const
{
    const AmfVersion form = user.objectEncoding();
    // Encodes only the head, with name and version; the events are appended below. Each is a type
    // byte, a length of four bytes and the content, so a Clear takes 5 bytes with length 0.
    RtmpMessage message = SharedObjectMessage{.name = _name, .version = _version}.encode(form);
    MessageWriter writer(form);
    for (const Event& event : events) {
        QByteArray content;
        if (!event.text.isEmpty())
            appendText(content, event.text);
        for (const auto& [key, value] : event.changes) {
            appendText(content, key);
            content += writer.write(value);
        }
        appendNumber(message.body, static_cast<std::uint8_t>(event.type));
        appendNumber(message.body, static_cast<std::uint32_t>(content.size()));
        message.body += content;
    }
    user.send(message);
}

}  // namespace aulivo::service
