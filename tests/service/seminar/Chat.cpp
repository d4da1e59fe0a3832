#include "service/seminar/Chat.h"

namespace aulivo::service {
namespace {

Value changeFor(const Person& person, const QString& mode)
{
    return Value::record({{"mode", mode}, {"uid", person.name}, {"pid", person.publishId}, {"sid", person.userId}});
}

}  // namespace

Chat::Chat(Center& center, Script& script) : _center(center)
{
    script.teach("WHO says TEXT", this, &Chat::say);
    script.teach("WHO is banned from the chat", this, &Chat::ban);
    script.teach("WHO may chat again", this, &Chat::admit);

    center.setAnswer("sendChat", [this](const auto&, const Value& message) {
        _center.broadcast("addChatMessage", message);
        return nullptr;
    });
    for (const auto* question : {"getProhibitChatList", "getProhibitChatCollection"}) {
        center.setAnswer(question, [this](const auto&, const auto&) {
            auto list = Value::list();
            for (const auto& [name, entry] : _banned)
                list.append(entry);
            return list;
        });
    }
}

void Chat::say(const QString& name, const QString& text)
{
    const auto& person = _center.person(name);
    _center.broadcast("addChatMessage", Value::record({{"senderName", person.name},
                                                       {"senderID", person.publishId},
                                                       {"message", text},
                                                       {"publicFlag", true},
                                                       {"presenterFlag", person.isHost}}));
}

void Chat::ban(const QString& name)
{
    _banned[name] = changeFor(_center.person(name), "add");
    _center.broadcast("changeProhibitChatList", _banned[name]);
}

void Chat::admit(const QString& name)
{
    _banned.erase(name);
    _center.broadcast("changeProhibitChatList", changeFor(_center.person(name), "remove"));
}

}  // namespace aulivo::service
