/*
 * Plays what people write in a seminar, chat and a quick poll, to the connected clients. The
 * constructor binds both ways in, sentences of the script and calls of clients. Either way the
 * result leaves through the center, as a broadcast or as a call to the one client that asked. The
 * poll is a single record that the script's steps change, so a client that asks between two steps
 * gets the state the last one left.
 */
#include "service/seminar/Talk.h"

#include "runtime/encoding/Json.h"

namespace aulivo::service {

Talk::Talk(Center& center, RoomStatus& status, Script& script)
    : _center(center),
      _status(status),
      _poll(Value::record({{"number", 0},
                           {"isReceive", false},
                           {"openedOpinion", nullptr},
                           {"question", ""},
                           {"questionLength", 0},
                           {"useYesNo", true}}))
{
    script.teach("WHO says TEXT", this, &Talk::say);
    script.teach("the poll asks TEXT", this, &Talk::ask);
    script.teach("the poll shows VALUE", this, &Talk::showAnswers);
    script.teach("the poll closes", this, &Talk::closePoll);

    // What a client sends goes out to everybody as it came; only say() puts such a record together
    // itself.
    center.setAnswer("sendChat", [this](const auto&, const Value& message) {
        _center.broadcast("addChatMessage", message);
        return nullptr;
    });
    // The state reaches the client as a call of its own, while the answer to its request is null.
    center.setAnswer("getOpinionaireStatus", [this](const Person& asking, const auto&) {
        _center.call(asking, "setOpinionaireStatus", _poll);
        return nullptr;
    });
}

void Talk::say(const QString& name, const QString& text)
{
    const auto& person = _center.person(name);
    _center.broadcast("addChatMessage", Value::record({{"senderName", person.name},
                                                       {"senderID", person.publishId},
                                                       {"message", text},
                                                       {"publicFlag", true},
                                                       {"presenterFlag", person.isHost}}));
}

void Talk::ask(const QString& question)
{
    // Counts up from the constructor's 0, so the first question is number 1 and the next one 2.
    _poll.set("number", _poll["number"].toNumber() + 1);
    _poll.set("isReceive", true);
    // Drops the counts of the poll before, which would otherwise go out with the new question.
    _poll.set("openedOpinion", nullptr);
    _poll.set("question", question);
    _center.broadcast("setOpinionaireStatus", _poll);
}

void Talk::showAnswers(const QString& counts)
{
    // The counts come as JSON text. They stay in the record, so a client that asks later gets them
    // too, although the broadcast below carries them alone. Whether answers are still taken is
    // left as it was.
    _poll.set("openedOpinion", json::parse(counts));
    _status.set("poll result", true);
    _center.broadcast("openOpinionData", _poll["openedOpinion"]);
}

void Talk::closePoll()
{
    // Question and counts stay in the record; only the taking of answers ends.
    _poll.set("isReceive", false);
    _center.broadcast("setOpinionaireStatus", _poll);
}

}  // namespace aulivo::service
