/*
 * Keeps the queue of those who want to speak and tells clients about each change. Script sentences
 * and clients' commands end in the same methods, so a person played by the script and a real
 * client take the same way through the queue. Being offered the floor removes a person from it; a
 * client then has to send startRemark before the stage lets them speak, while a scripted person
 * speaks at once.
 */
#include "service/seminar/Floor.h"

namespace aulivo::service {

Floor::Floor(Center& center, Stage& stage, Script& script) : _center(center), _stage(stage)
{
    script.teach("WHO asks for the floor", [this](const auto& words) { request(_center.person(words[0])); });
    script.teach("WHO is offered the floor", this, &Floor::offer);
    // The name is copied because allow takes it out of the queue before using it again; a
    // reference to the front entry would dangle by then. With nobody waiting, nothing happens.
    script.teach("who asked first is offered the floor", [this](const auto&) {
        if (!_waiting.isEmpty())
            offer(QString(_waiting.front()));
    });
    script.teach("WHO is called to the floor", this, &Floor::callOn);
    script.teach("WHO is refused the floor", this, &Floor::refuse);
    center.listenToLeaving([this](const Person& person) { forget(person); });

    // Wraps an action that has no result of its own into an answer of null. What the client learns
    // comes from the calls and broadcasts the action makes.
    const auto answer = [&](const char* method, std::function<void(const Person&)> act) {
        center.setAnswer(method, [act = std::move(act)](const Person& asking, const auto&) {
            act(asking);
            return nullptr;
        });
    };
    answer("requestRemark", [this](const Person& asking) { request(asking); });
    answer("cancelRequestRemark", [this](const Person& asking) { withdraw(asking); });
    // Agreeing changes nothing here; the stage is only reached with startRemark.
    answer("agreeRemark", [](const auto&) {});
    answer("disagreeRemark", [this](const Person& asking) {
        _center.call(asking, "cancelRemark", asking.publishId);
        _center.broadcast("disagreedStartRemark", asking.name);
    });
    answer("startRemark", [this](const Person& asking) { start(asking); });
    answer("endRemark", [this](const auto&) { _stage.stopSpeaking(); });
    // A host names the person by "pid", which the center resolves to a name. From there it is the
    // same as "WHO is called to the floor".
    center.setAnswer("coercionRemark", [this](const auto&, const Value& order) {
        callOn(_center.target(order["pid"]).name);
        return nullptr;
    });
    answer("resetWaitingUsers", [this](const auto&) {
        _waiting.clear();
        _center.broadcast("cancelRemark");
        _center.broadcast("getWaitingUsersLength", 0);
    });
    center.setAnswer("getWaitingUsersLength", [this](const auto&, const auto&) { return _waiting.size(); });
    center.setAnswer("getWaitingUsers", [this](const auto&, const auto&) {
        auto list = Value::list();
        for (const QString& name : _waiting)
            list.append(_center.person(name).status());
        return list;
    });
}

void Floor::offer(const QString& name)
{
    allow(name, false);
}

void Floor::callOn(const QString& name)
{
    allow(name, true);
}

// The only difference between an offer and a call is the flag sent with allowRemark: false for an
// offer, true for a call. Somebody without a client couldn't answer it, so the stage gets them
// directly.
void Floor::allow(const QString& name, bool startsByItself)
{
    const auto& person = _center.person(name);
    forget(person);
    if (person.client)
        _center.call(person, "allowRemark", Value::list({startsByItself}));
    else
        _stage.speak(name);
}

/// Who couldn't be seen or heard is told so.
void Floor::start(const Person& person)
{
    // One of the two flags is enough to be turned away, and both are sent so that the client can
    // tell why: away but not muted gives [true, false].
    if (person.isAway || person.isMuted)
        _center.call(person, "alertInvalidUserStatusForRemark", Value::list({person.isAway, person.isMuted}));
    else
        _stage.speak(person.name);
}

void Floor::refuse(const QString& name)
{
    const auto& person = _center.person(name);
    _center.call(person, "dissolvedAssignRemark");
    _center.call(person, "cancelRemark", person.publishId);
}

// Asking twice keeps the first place in the queue, but the messages go out again with the person's
// present status.
void Floor::request(const Person& person)
{
    if (!_waiting.contains(person.name))
        _waiting.append(person.name);
    _center.call(person, "requestRemark", person.status());
    _center.callHosts("requestRemark", person.status());
    _center.broadcast("getWaitingUsersLength", _waiting.size());
}

void Floor::withdraw(const Person& person)
{
    forget(person);
    _center.call(person, "cancelRemark", person.publishId);
}

// Does nothing for somebody who isn't waiting, so allow and the leaving listener can call it for
// anybody without sending hosts a false removal.
void Floor::forget(const Person& person)
{
    if (!_waiting.removeOne(person.name))
        return;
    _center.callHosts("removeRequestingRemark", person.publishId);
    _center.broadcast("getWaitingUsersLength", _waiting.size());
}

}  // namespace aulivo::service
