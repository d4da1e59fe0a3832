/*
 * Installs a host mapping that notes who was asked for and answers with the one server's address,
 * but with another port where the lists say unreachable.
 */
#include "service/net/PlayedHosts.h"

#include "runtime/network/Hosts.h"

namespace aulivo::service {

PlayedHosts::PlayedHosts(quint16 port, const QString& address)
{
    hosts::setMapping([=, this](const hosts::Address& sought) {
        const QString askedPort = u':' + QString::number(sought.port);
        const QString full = sought.host + askedPort;
        if (!asked.contains(full))
            asked.append(full);
        const bool isDown = areAllUnreachable || unreachable.contains(sought.host) || unreachable.contains(askedPort) ||
                            unreachable.contains(full);
        constexpr int closedPort = 1;
        return hosts::Address{address, isDown ? closedPort : port};
    });
}

PlayedHosts::~PlayedHosts()
{
    // The mapping reads this object's lists, so it mustn't outlive them.
    hosts::setMapping({});
}

}  // namespace aulivo::service
