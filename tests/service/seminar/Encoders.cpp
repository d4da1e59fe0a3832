/*
 * Decides which encoder stream is on the air and tells its client, the host and everybody else. A
 * host's notice first leaves the ordered id and the host's name; publish then accepts that id
 * alone, and unpublish ends only the one on the air. The presenting itself is done by playing
 * sentences of the script.
 */
#include "service/seminar/Encoders.h"

namespace aulivo::service {

Encoders::Encoders(RtmpServer& server, Center& center, Script& script) : _center(center), _script(script)
{
    auto& manager = server.application("encoders");
    manager.setMethod("getFmleStats", [this](const auto&, const auto&) {
        auto list = Value::list();
        for (const auto& [id, streams] : _streams)
            list.append(Value::record({{"id", id}, {"streamLength", streams}, {"activation", id == _onAir}}));
        return list;
    });
    manager.setMethod("publishFMLE", [this](RtmpPeer& client, const auto& arguments) {
        publish(client, arguments.at(1).toText());
        return nullptr;
    });
    manager.setMethod("unpublishFMLE", [this](RtmpPeer& client, const auto& arguments) {
        unpublish(client, arguments.at(0).toText());
        return nullptr;
    });

    center.setAnswer("noticeFmleStreamLength", [this](const Person& asking, const Value& notice) {
        // A notice whose first item is false takes the order back. Whoever sent it becomes the
        // host in either case.
        _orderedId = notice[0].truth() ? notice[1].toText() : QString();
        _host = asking.name;
        return nullptr;
    });
    center.listenToLeaving([this](const Person& person) {
        // Without this, the stream of a host who has left would keep blocking publish with
        // "alreadyPublishingFromFmle".
        if (person.name == _host)
            _onAir.clear();
    });
    for (const auto* report : {"completeActivationFromFmle", "requestUnpublishFmle"})
        center.setAnswer(report, [](const auto&, const auto&) { return nullptr; });
    center.setAnswer("setFmleScreenName", [this](const auto&, const Value& name) {
        return Value::list({_streams.contains(name[0].toText()), name[0], name[1]});
    });
}

void Encoders::publish(RtmpPeer& client, const QString& id)
{
    // The first check that fails decides the answer: an unknown id, then an occupied air, then an
    // id that wasn't ordered.
    const auto found = _streams.find(id);
    if (found == _streams.end())
        return client.call("connectionNotFoundFromFmle");
    if (!_onAir.isEmpty())
        return client.call("alreadyPublishingFromFmle");
    if (id != _orderedId)
        return client.call("failedConnectingFromFmle");
    _onAir = id;
    _script.play(u"\"%1\" presents with an encoder"_s.arg(_host));
    _center.call(_center.person(_host), "successPublishFromFmle", id);
    _center.broadcast("setNewFmleOrigin", Value::record({{"id", id}, {"length", found->second}}));
}

void Encoders::unpublish(RtmpPeer& client, const QString& id)
{
    // While nothing is on the air _onAir is empty, so an empty id would match it; hence the second
    // condition.
    if (id != _onAir || id.isEmpty())
        return client.call("failedUnpublishingFromFmle");
    _onAir.clear();
    _script.play(u"\"%1\" stops presenting"_s.arg(_host));
    _center.person(_host).encoderStreams = 0;
    // An empty id with length 0 is the counterpart of the news in publish.
    _center.broadcast("setNewFmleOrigin", Value::record({{"id", ""}, {"length", 0}}));
}

}  // namespace aulivo::service
