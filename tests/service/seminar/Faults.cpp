/*
 * Teaches the script sentences that make servers, the network and the gateway misbehave, and those
 * that end it. A sentence acts at once on the clients a server has now, or leaves a handler in
 * that server's onCommand, which runs when a client sends the given command. Gateway faults work
 * on the web site instead: they either disturb the finished response or put another method in
 * place of the real one. What a sentence has changed holds until the matching "recovers" sentence
 * undoes it or a later sentence overwrites it.
 */
#include "service/seminar/Faults.h"

#include "runtime/encoding/Json.h"
#include "runtime/object/Error.h"

namespace aulivo::service {
namespace {

void hangUp(RtmpPeer& client)
{
    client.link().cutAfter(0);
}

void fallSilent(RtmpPeer& client)
{
    client.link().fallSilent();
}

void slowDown(RtmpPeer& client)
{
    constexpr double bytesPerSecond = 2000;
    client.link().setBytesPerSecond(bytesPerSecond);
}

// A RATE of "500" gives 500 * 1000 / 8 = 62500. Text that is no number gives 0, the value with
// which "the SERVER recovers" resets a client's link.
double bytesPerSecond(const QString& kilobits)
{
    return kilobits.toDouble() * 1000 / 8;
}

}  // namespace

Faults::Faults(RtmpServer& server, Script& script) : _server(server)
{
    // Ahead of the sentences that hold for every server
    teachNetwork(script);
    teachGateway(script);
    const std::pair<QString, void (*)(RtmpPeer&)> faults[] = {
        {"hangs up", hangUp},
        {"falls silent", fallSilent},
        {"slows down", slowDown},
    };
    // The table is local to the constructor but the sentences run later, so each handler takes its
    // own copy of the function pointer.
    for (const auto& [verb, fault] : faults) {
        script.teach(u"the SERVER "_s + verb, [this, fault = fault](const auto& words) { happenNow(words[0], fault); });
        script.teach(u"the SERVER "_s + verb + u" at COMMAND"_s,
                     [this, fault = fault](const auto& words) { happenAt(words[0], words[1], fault); });
    }
    // The rate is worked out once and then set on each present client's link. Clients that connect
    // later don't get it.
    script.teach("the SERVER slows down to RATE kbit/s", [this](const auto& words) {
        happenNow(words[0],
                  [limit = bytesPerSecond(words[1])](RtmpPeer& client) { client.link().setBytesPerSecond(limit); });
    });
    // The refusal is thrown from inside onCommand, so it leaves through whoever called that
    // handler. It is thrown anew for each matching command until the server recovers.
    script.teach("the SERVER refuses COMMAND with TEXT", [this](const auto& words) {
        happenAt(words[0], words[1], [text = words[2]](RtmpPeer&) {
            throw Refusal{Value::record({{"application", Value::record({{"message", text}})}})};
        });
    });
    script.teach("the SERVER clears objects before it sends them",
                 [this](const auto& words) { find(words[0]).clearsSharedObjectsFirst = true; });
    // Clears the one onCommand handler, whichever sentence set it, and then frees the links of the
    // clients that are still listed. The loop runs over a copy of that list.
    script.teach("the SERVER recovers", [this](const auto& words) {
        auto& recovered = find(words[0]);
        recovered.onCommand = {};
        recovered.clearsSharedObjectsFirst = false;
        for (const auto& client : std::vector(recovered.clients())) {
            client->link().speakAgain();
            client->link().setBytesPerSecond(0);
        }
    });
}

void Faults::teachNetwork(Script& script)
{
    script.teach("the network slows down to RATE kbit/s",
                 [this](const auto& words) { _server.line().slowDown(bytesPerSecond(words[0])); });
    script.teach("the network recovers", [this](const auto&) { _server.line().recover(); });
}

void Faults::teachGateway(Script& script)
{
    script.teach("the gateway refuses METHOD with TEXT", [this](const auto& words) {
        setGatewayMethod(
            words[0], [text = words[1]](const auto&) -> Value { throw Refusal{Value::record({{"details", text}})}; });
    });
    // The JSON is parsed when the script says the sentence, not when a request comes, and each
    // call then gets that same value.
    script.teach("the gateway answers METHOD with VALUE", [this](const auto& words) {
        setGatewayMethod(words[0], [value = json::parse(words[1])](const auto&) { return value; });
    });
    teachGatewayFault(script, u"falls silent"_s, [](HttpResponse& response) { response.never = true; });
    teachGatewayFault(script, u"hangs up"_s, [](HttpResponse& response) { response.cutAfter = 0; });
    // Taking the map's content out with exchange leaves it empty, so the next replacement saves
    // the real method again. The methods go back through the site directly, as setGatewayMethod
    // would add the prefix a second time and record the replacement as an original.
    script.teach("the gateway recovers", [this](const auto&) {
        _server.web().disturb = {};
        for (auto& [name, method] : std::exchange(_replaced, {}))
            _server.web().setMethod(name, std::move(method));
    });
}

// The site has a single disturb handler, so a second gateway fault takes the place of the first,
// whether or not it names a method.
void Faults::teachGatewayFault(Script& script, const QString& verb, void (*fault)(HttpResponse&))
{
    auto& site = _server.web();
    script.teach(u"the gateway "_s + verb, [&site, fault](const auto&) {
        site.disturb = [fault](const auto&, HttpResponse& response) { fault(response); };
    });
    // The call is recognised by its full name, such as "FlashGateway.getSessionKey", anywhere in
    // the request's body. Other requests pass unchanged.
    script.teach(u"the gateway "_s + verb + u" at METHOD"_s, [&site, fault](const auto& words) {
        site.disturb = [fault, call = "FlashGateway." + words[0].toUtf8()](const HttpRequest& request, auto& response) {
            if (request.body.contains(call))
                fault(response);
        };
    });
}

// Only the first replacement of a method saves it, since try_emplace leaves an existing entry
// alone. If the script first refuses getSessionKey and then gives it an answer, recovery still
// brings back the real method and not the refusal.
void Faults::setGatewayMethod(const QString& name, HttpSite::Method method)
{
    const QString fullName = u"FlashGateway."_s + name;
    _replaced.try_emplace(fullName, _server.web().method(fullName));
    _server.web().setMethod(fullName, std::move(method));
}

RtmpApplication& Faults::find(const QString& server) const
{
    // The one that clients ask first which ways to a server are open
    if (auto* application = _server.find(server == u"probe" ? u"p_Check"_s : server))
        return *application;
    throw Error(u"There is no server called "_s + server);
}

// The list of clients is copied first, so the loop holds even if a fault makes a client leave it.
// Clients that are no longer connected are passed over.
void Faults::happenNow(const QString& server, const Fault& fault) const
{
    for (const auto& client : std::vector(find(server).clients())) {
        if (client->isConnected())
            fault(*client);
    }
}

// There is one handler per server: a fault at a second command replaces the one at the first.
// Command and fault are captured by value because the handler outlives this call.
void Faults::happenAt(const QString& server, const QString& command, const Fault& fault) const
{
    find(server).onCommand = [command, fault](RtmpPeer& client, const QString& given) {
        if (given == command)
            fault(client);
    };
}

}  // namespace aulivo::service
