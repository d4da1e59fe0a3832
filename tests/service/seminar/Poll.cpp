/*
 * Runs one poll at a time and keeps its state in the very record that clients receive. Starting or
 * closing a poll changes that record and broadcasts it whole, while showing the answers sends
 * their counts separately. Answers from the script and from clients are gathered by name in the
 * same map.
 */
#include "service/seminar/Poll.h"

namespace aulivo::service {

Poll::Poll(Center& center, RoomStatus& status, Script& script)
    : _center(center),
      _status(status),
      _poll(Value::record({{"number", 0},
                           {"isReceive", false},
                           {"openedOpinion", nullptr},
                           {"question", ""},
                           {"questionLength", 0},
                           {"useYesNo", true}}))
{
    script.teach("the poll asks TEXT", this, &Poll::ask);
    script.teach("the poll asks TEXT with NUMBER choices", this, &Poll::askForNumber);
    script.teach("WHO answers TEXT", this, &Poll::answer);
    script.teach("the poll shows the answers", this, &Poll::showAnswers);
    script.teach("the poll hides the answers", this, &Poll::hideAnswers);
    script.teach("the poll closes", this, &Poll::close);

    center.setAnswer("sendOpinion", [this](const Person& asking, const Value& opinion) {
        answer(asking.name, opinion["ans"].toText());
        return nullptr;
    });
    // The status goes out as a call of its own to the one who asked; the reply itself is null.
    center.setAnswer("getOpinionaireStatus", [this](const Person& asking, const auto&) {
        _center.call(asking, "setOpinionaireStatus", _poll);
        return nullptr;
    });
}

void Poll::ask(const QString& question)
{
    begin(question, 0);
}

// Text that isn't a number becomes 0, which makes it a yes-or-no question.
void Poll::askForNumber(const QString& question, const QString& choices)
{
    begin(question, choices.toInt());
}

// The number goes up with each question, so the first poll is 1. Old answers and shown results are
// dropped before the broadcast, so that they can't appear under the new question.
void Poll::begin(const QString& question, int choices)
{
    _answers.clear();
    _poll.set("number", _poll["number"].toNumber() + 1);
    _poll.set("isReceive", true);
    _poll.set("openedOpinion", nullptr);
    _poll.set("question", question);
    _poll.set("questionLength", choices);
    _poll.set("useYesNo", choices == 0);
    _center.broadcast("setOpinionaireStatus", _poll);
}

// A second answer from the same person replaces the first, and the number broadcast stays the
// same.
void Poll::answer(const QString& name, const QString& answer)
{
    _answers[name] = answer;
    _center.broadcast("getOpinionDataLength", _answers.size());
}

// Counts how often each text was given: the answers A, B and A become {A: 2, B: 1}. The counts are
// a snapshot, so later answers appear only when they are shown again.
void Poll::showAnswers()
{
    auto counts = Value::record();
    for (const auto& [name, answer] : _answers)
        counts.set(answer, counts.has(answer) ? counts[answer].toNumber() + 1 : 1);
    _poll.set("openedOpinion", counts);
    _status.set("poll result", true);
    _center.broadcast("changeOpenOpinionaireStatus", true);
    _center.broadcast("openOpinionData", counts);
}

// The answers themselves are kept, so they can be counted and shown again.
void Poll::hideAnswers()
{
    _poll.set("openedOpinion", nullptr);
    _status.set("poll result", false);
    _center.broadcast("changeOpenOpinionaireStatus", false);
}

void Poll::close()
{
    _poll.set("isReceive", false);
    _center.broadcast("setOpinionaireStatus", _poll);
}

}  // namespace aulivo::service
