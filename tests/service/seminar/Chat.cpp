/*
 * Runs the chat of a seminar for clients and for the script. Every message ends in pass, which
 * keeps it for the logs and broadcasts it; what the script says is first built by message, while a
 * client's own message goes on as it came. Bans are kept by name in the form clients receive, and
 * each change is broadcast too.
 */
#include "service/seminar/Chat.h"

namespace aulivo::service {
namespace {

Value changeFor(const Person& person, const QString& mode)
{
    return Value::record({{"mode", mode}, {"uid", person.name}, {"pid", person.publishId}, {"sid", person.userId}});
}

}  // namespace

Chat::Chat(HttpSite& site, Center& center, const RoomStatus& status, Script& script) : _center(center), _status(status)
{
    script.teach("WHO says TEXT", this, &Chat::say);
    script.teach("WHO says TEXT to SOMEBODY", this, &Chat::whisper);
    script.teach("WHO is banned from the chat", this, &Chat::ban);
    script.teach("WHO may chat again", this, &Chat::admit);

    center.setAnswer("sendChat", [this](const auto&, const Value& message) {
        pass(message);
        return nullptr;
    });
    center.setAnswer("changeProhibitChatList", [this](const auto&, const Value& order) {
        // Clients name a person by publish id, the script by name. Translating it here lets both
        // use the same ban and admit; an id that nobody has is refused.
        const QString name = _center.target(order["pid"]).name;
        if (order["mode"].truth())
            ban(name);
        else
            admit(name);
        return nullptr;
    });
    site.setMethod("FlashGateway.getChatLog", [this](const auto& arguments) {
        auto rows = Value::list();
        for (const Value& message : _messages) {
            // The second argument is the sender's id, so the log has only what that person wrote
            // and is still kept.
            if (message["senderID"] == arguments.at(1))
                rows.append(message);
        }
        return rows;
    });
    site.set("/chatlog", [this](const HttpRequest&) {
        QStringList lines;
        for (const Value& message : _messages)
            lines.append(message["senderName"].toText() + u": "_s + message["message"].toText());
        return HttpResponse::text(lines.join(u'\n'));
    });
    for (const auto* question : {"getProhibitChatList", "getProhibitChatCollection"}) {
        center.setAnswer(question, [this](const auto&, const auto&) {
            auto list = Value::list();
            // Each entry is the "add" change that was broadcast, so those who come later read the
            // same form.
            for (const auto& [name, entry] : _banned)
                list.append(entry);
            return list;
        });
    }
}

void Chat::say(const QString& name, const QString& text)
{
    pass(message(name, text));
}

void Chat::whisper(const QString& name, const QString& text, const QString& receiver)
{
    // Looked up first, so a receiver who isn't there throws before anything is kept or told.
    const auto& person = _center.person(receiver);
    Value whispered = message(name, text);
    whispered.set("receiverName", person.name);
    whispered.set("receiverID", person.publishId);
    // A whisper is broadcast like any message; only the two receiver fields set it apart.
    pass(whispered);
}

/// Hosts write in a colour of their own. While the chat is private, only they read what the audience writes.
Value Chat::message(const QString& name, const QString& text)
{
    const auto& person = _center.person(name);
    // The status is asked for each message, so switching to private chat changes only later ones.
    // "publicFlag" is false only for somebody who isn't a host while the chat is private.
    auto message = Value::record({{"senderName", person.name},
                                  {"senderID", person.publishId},
                                  {"message", text},
                                  {"publicFlag", person.isHost || !_status.get("private chat").truth()},
                                  {"presenterFlag", person.isHost}});
    if (person.isHost) {
        message.set("color", "#c05621");
        message.set("startTag", "<font color=\"#c05621\">");
        message.set("endTag", "</font>");
    }
    return message;
}

void Chat::pass(const Value& message)
{
    constexpr std::size_t kept = 1000;
    _messages.push_back(message);
    // The 1001st message pushes out the first, so at most 1000 remain.
    if (_messages.size() > kept)
        _messages.pop_front();
    _center.broadcast("addChatMessage", message);
}

void Chat::ban(const QString& name)
{
    // The right side is evaluated first, so an unknown name throws without leaving an empty entry.
    // A second ban replaces the first and is told again.
    _banned[name] = changeFor(_center.person(name), "add");
    _center.broadcast("changeProhibitChatList", _banned[name]);
}

void Chat::admit(const QString& name)
{
    // Erasing a name that isn't banned does nothing, and the change is told all the same.
    _banned.erase(name);
    _center.broadcast("changeProhibitChatList", changeFor(_center.person(name), "remove"));
}

}  // namespace aulivo::service
