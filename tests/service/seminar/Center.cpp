/*
 * Keeps the people of a seminar by name and carries answers and news to their clients. A
 * connection is first checked by admit; enter then records its person and tells the listeners, and
 * leave tells the others before it forgets the person. Connections for streams alone pass through
 * without becoming people. Methods set with setAnswer therefore serve recorded people only, while
 * call reaches one of them and broadcast goes to the common stream.
 */
#include "service/seminar/Center.h"

#include "runtime/object/Error.h"

namespace aulivo::service {
namespace {

Value modeOf(const RtmpPeer& client)
{
    return client.connectArguments().empty() ? Value() : client.connectArguments()[0];
}

/// Hosts and speakers have a second connection, for their streams alone; so has who shares a desktop.
bool isForStreams(const RtmpPeer& client)
{
    // A connection that names no mode counts as one for streams too.
    const auto mode = modeOf(client);
    return mode.isMissing() || mode == Value("VIDEO") || mode == Value("SHARING_SENDER");
}

Value loginOf(const RtmpPeer& client)
{
    return client.connectArguments().size() > 1 ? client.connectArguments()[1] : Value();
}

}  // namespace

Center::Center(RtmpApplication& application, const Settings& settings) : _application(application), _settings(settings)
{
    application.admit = [this](RtmpPeer& client) { admit(client); };
    application.onConnected = [this](RtmpPeer& client) { enter(client); };
    application.onDisconnected = [this](RtmpPeer& client) { leave(client); };
    for (const auto* report :
         {"submitErrorLog", "submitOperationLog", "submitRelayServerUserLog", "noticeStreamingTrouble",
          "noticeChangeCamera", "noticeUpdateCameraMode", "noticeUpdateCameraQuality", "noticeChangeMic"})
        setAnswer(report, [](const auto&, const auto&) { return nullptr; });
    // Set on the application directly, not with setAnswer, so connections for streams, which have
    // no person, get an answer too.
    application.setMethod("monitorAlive", [](RtmpPeer&, const auto&) { return nullptr; });
    _ping->addEventListener(Timer::timer, [this](Event&) {
        for (const auto& [name, person] : _people) {
            // People made by add have no client and are passed over.
            if (person.client)
                person.client->call("ping");
        }
    });
    _ping->start();
}

Person* Center::find(const QString& name)
{
    // A map doesn't move its entries, so the pointer stays good while others come and go, until
    // this person is erased.
    const auto found = _people.find(name);
    return found == _people.end() ? nullptr : &found->second;
}

Person* Center::find(const RtmpPeer& client)
{
    // Compares addresses: the person belongs to this very connection, and one without a client
    // never matches.
    const auto found =
        std::ranges::find_if(_people, [&](const auto& entry) { return entry.second.client.get() == &client; });
    return found == _people.end() ? nullptr : &found->second;
}

Person& Center::person(const QString& name)
{
    if (auto* person = find(name))
        return *person;
    throw Error(name + u" is not in the seminar."_s);
}

Person& Center::add(const QString& name)
{
    auto& person = _people[name];
    // An empty name shows that the line above has just made the entry. The first such person gets
    // "played1" and "playedUser1"; somebody who is there already comes back unchanged and uses up
    // no number. The entering listeners aren't called.
    if (person.name.isEmpty()) {
        const auto number = QString::number(++_lastNumber);
        person = {.name = name, .publishId = u"played"_s + number, .userId = u"playedUser"_s + number};
    }
    return person;
}

Person& Center::target(const Value& publishId)
{
    const auto found =
        std::ranges::find_if(_people, [&](const auto& entry) { return publishId == Value(entry.second.publishId); });
    if (found == _people.end())
        throw Refusal{Value::record({{"code", "NetConnection.Call.Failed"}})};
    return found->second;
}

void Center::setAnswer(const QString& method, Answer answer)
{
    _application.setMethod(method, [this, answer = std::move(answer)](RtmpPeer& client, const auto& arguments) {
        // The person is looked up at each call, as people change after the method is set. Of the
        // arguments only the first is handed on, or a missing value if there is none.
        auto* asking = find(client);
        if (!asking)
            throw Refusal{Value::record({{"code", "NetConnection.Call.Failed"}})};
        return answer(*asking, arguments.empty() ? Value() : arguments.front());
    });
}

void Center::call(const Person& person, const QString& method, const Value& argument) const
{
    if (!person.client)
        return;
    // A missing argument is left out of the call, not sent as an empty one.
    if (argument.isMissing())
        person.client->call("callGateway", {method});
    else
        person.client->call("callGateway", {method, argument});
}

void Center::callHosts(const QString& method, const Value& argument) const
{
    for (const auto& [name, person] : _people) {
        if (person.isHost)
            call(person, method, argument);
    }
}

void Center::broadcast(const QString& method, const Value& result, const Value& about)
{
    auto news = Value::record({{"method", method}, {"result", result}, {"to", "0"}});
    if (!about.isMissing())
        news.set("uid", about);
    _application.stream(communicationStream).send({"onMulticast", news});
}

void Center::admit(const RtmpPeer& client)
{
    const auto refuse = [](const char* why) {
        throw Refusal{Value::record({{"application", Value::record({{"message", why}})}})};
    };
    if (!_isOpen)
        refuse("ALREADY_END_SEMINAR");
    // enter would overwrite the entry of the same name, so a second client is turned away. A name
    // taken through add counts as well.
    if (!isForStreams(client) && find(loginOf(client)["userName"].toText()))
        refuse("ALREADY");
}

void Center::enter(RtmpPeer& client)
{
    if (isForStreams(client))
        return;
    const auto login = loginOf(client);
    const auto name = login["userName"].toText();
    const auto publishId = login["publishID"].toText();
    // Either the mode or the publish id makes a host. The entry is complete before the listeners
    // run, so they can already find the person.
    auto& person = _people[name] = {.name = name,
                                    .publishId = publishId,
                                    .userId = login["seminarUserId"].toText(),
                                    .isHost = modeOf(client) == Value("MEETING") || _settings.isHost(publishId),
                                    .client = share(&client)};
    for (const auto& listener : _entering)
        listener(person);
}

void Center::leave(const RtmpPeer& client)
{
    auto* person = find(client);
    if (!person)
        return;
    // The listeners come before the erasing, so they can still look the person up.
    for (const auto& listener : _leaving)
        listener(*person);
    // The name is copied because erasing destroys the person, and with it the string that would
    // serve as the key.
    _people.erase(QString(person->name));
}

}  // namespace aulivo::service
