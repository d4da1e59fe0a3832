#include "service/net/Listener.h"

#include <netinet/in.h>
#include <netinet/tcp.h>

#include "runtime/object/Error.h"
#include "service/net/setSocketOption.h"

namespace aulivo::service {

Listener::Listener(quint16 port, Accept accept) : _accept(std::move(accept))
{
    if (!listen(QHostAddress::LocalHost, port))
        throw Error(u"Port %1: %2"_s.arg(port).arg(errorString()));
    // The system holds little for whoever reads slowly or not at all. That must be so from the beginning: it drops what
    // it was to hold and no longer can, and then its own clock alone moves things on, as it does for large packets.
    setSocketOption(socketDescriptor(), IPPROTO_TCP, TCP_MAXSEG, 1460);
    setSocketOption(socketDescriptor(), SOL_SOCKET, SO_RCVBUF, 8192);
}

}  // namespace aulivo::service
