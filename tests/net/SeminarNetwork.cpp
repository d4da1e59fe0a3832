/*
 * Sends every host of a seminar to one local server while the object lives, notes in asked which
 * addresses were wanted, and makes chosen ones fail.
 */
#include "SeminarNetwork.h"

#include "runtime/network/Hosts.h"

namespace aulivo::testing {

SeminarNetwork::SeminarNetwork()
{
    LiveSession::setCurrent(session);
    server.application("p_Check");
    hosts::setMapping([this](const hosts::Address& address) {
        const QString port = u':' + QString::number(address.port);
        const QString full = address.host + port;
        if (!asked.contains(full))
            asked.append(full);
        // An entry may name a host, a port such as ":1935", or both.
        const bool isDown =
            unreachable.contains(address.host) || unreachable.contains(port) || unreachable.contains(full);
        constexpr int closedPort = 1;
        return hosts::Address{u"127.0.0.1"_qs, isDown ? closedPort : server.port()};
    });
}

SeminarNetwork::~SeminarNetwork()
{
    // The mapping uses this object, so it must go with it.
    hosts::setMapping({});
}

}  // namespace aulivo::testing
