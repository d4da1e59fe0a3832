/*
 * Puts the parts of a seminar together around one script and one server, and adds what belongs to
 * no single part. Parts that get the script can teach it their own sentences. Besides those,
 * teachWireForms() adds sentences that send a message to clients as it is written, and
 * serveProbes() ends test connections after the time they ask for.
 */
#include "service/seminar/Seminar.h"

#include "runtime/encoding/Json.h"

namespace aulivo::service {

// Members are built in the order in which the class declares them, so a part may use only those
// above it. The gateway, for one, asks _server for its port, which need not be the one passed in:
// 0 leaves the choice open.
Seminar::Seminar(quint16 port, const QString& address)
    : _server(port, address),
      _gateway(_server.web(), u"http://%1:%2"_s.arg(address).arg(_server.port())),
      _accounts(_server.web(), _gateway.address(), *_script),
      _portal(_server.web(), _gateway.address(), _accounts),
      _settings(_server, *_script),
      _center(_server.application("center"), _settings),
      _status(_center, *_script),
      _stage(_server, _center, _status, *_script),
      _floor(_center, _stage, *_script),
      _chat(_server.web(), _center, _status, *_script),
      _poll(_center, _status, *_script),
      _research(_server.web(), _settings, _center, _status, *_script),
      _cabinet(_server.web(), _center),
      _banners(_server.web(), _settings, _gateway.address(), *_script),
      _hostOrders(_center, *_script),
      _encoders(_server, _center, *_script),
      _desktop(_server, _center, *_script),
      _movies(_server, _center, _status, *_script),
      _library(_server, _gateway, _settings),
      _board(_server, *_script),
      _relays(_server, *_script),
      _networkCheck(_server),
      _faults(_server, *_script)
{
    serveProbes();
    teachWireForms();
}

/// Who only tries whether a server can be reached says for how long.
void Seminar::serveProbes()
{
    for (const char* application : {"p_Check", "checker", "cdn"}) {
        _server.application(application).onConnected = [](RtmpPeer& client) {
            // Without a number in front, the connection is left open.
            if (client.connectArguments().empty() || !client.connectArguments().front().isNumber())
                return;
            const double ms = client.connectArguments().front().toNumber();
            Schedule::instance().after(ms, Callback<void()>(&client, &RtmpPeer::close));
        };
    }
}

/// For everything that has no sentence of its own.
void Seminar::teachWireForms()
{
    const auto call = [this](const QString& server, const std::vector<Value>& arguments) {
        _server.application(server).callAll("callGateway", arguments);
    };
    _script->teach("the SERVER calls METHOD", [call](const auto& words) { call(words[0], {words[1]}); });
    // For example, the line: the center calls show with {"a": 1} reaches clients as callGateway
    // with "show" and the record.
    _script->teach("the SERVER calls METHOD with VALUE",
                   [call](const auto& words) { call(words[0], {words[1], json::parse(words[2])}); });
    // Goes out as a message on the communication stream, not as a call to the clients.
    _script->teach("the SERVER broadcasts VALUE", [this](const auto& words) {
        _server.application(words[0]).stream(Center::communicationStream).send({"onMulticast", json::parse(words[1])});
    });
}

}  // namespace aulivo::service
