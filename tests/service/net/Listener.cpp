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
    // The system holds little for whoever reads slowly or not at all. That must be so from the beginning: it drops what
    // it was to hold and no longer can, and then its own clock alone moves things on, as it does for large packets.
    const auto limit = [this](int level, int option, int bytes) {
        ::setsockopt(static_cast<int>(socketDescriptor()), level, option, &bytes, sizeof bytes);
    };
    limit(IPPROTO_TCP, TCP_MAXSEG, 1460);
    limit(SOL_SOCKET, SO_RCVBUF, 8192);
}

}  // namespace aulivo::service
