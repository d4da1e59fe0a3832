#include "service/net/PlayedHosts.h"

#include "runtime/network/Hosts.h"

namespace aulivo::service {

PlayedHosts::PlayedHosts(quint16 port)
{
    hosts::setMapping([this, port](const hosts::Address& address) {
        const QString askedPort = u':' + QString::number(address.port);
        const QString full = address.host + askedPort;
        if (!asked.contains(full))
            asked.append(full);
        const bool isDown = areAllUnreachable || unreachable.contains(address.host) ||
                            unreachable.contains(askedPort) || unreachable.contains(full);
        constexpr int closedPort = 1;
        return hosts::Address{u"127.0.0.1"_s, isDown ? closedPort : port};
    });
}

PlayedHosts::~PlayedHosts()
{
    hosts::setMapping({});
}

}  // namespace aulivo::service
