#include "service/net/Listener.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include "runtime/object/Error.h"

namespace aulivo::service {

Listener::Listener(quint16 port, Accept accept) : _accept(std::move(accept))
{
    if (!listen(QHostAddress::LocalHost, port))
        throw Error(u"Port %1: %2"_s.arg(port).arg(errorString()));
    constexpr int packetBytes = 1400;  // as elsewhere: within a machine they are too large for a slow reader's window
    ::setsockopt(static_cast<int>(socketDescriptor()), IPPROTO_TCP, TCP_MAXSEG, &packetBytes, sizeof packetBytes);
}

}  // namespace aulivo::service
