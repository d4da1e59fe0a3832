#include "service/net/Listener.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

#include "runtime/object/Error.h"
#include "service/net/setSocketOption.h"

namespace aulivo::service {
namespace {

int open(const QString& address, quint16 port)
{
    sockaddr_in place{.sin_family = AF_INET, .sin_port = htons(port)};
    if (::inet_pton(AF_INET, address.toUtf8().constData(), &place.sin_addr) != 1)
        throw Error(u"%1 isn't an address like 127.0.0.1"_s.arg(address));
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    setSocketOption(socket, SOL_SOCKET, SO_REUSEADDR, 1);
    setSocketOption(socket, IPPROTO_IP, IP_FREEBIND, 1);
    if (::bind(socket, reinterpret_cast<const sockaddr*>(&place), sizeof place) != 0 ||
        ::listen(socket, SOMAXCONN) != 0) {
        const auto reason = QString::fromStdString(std::generic_category().message(errno));
        ::close(socket);
        throw Error(u"%1, port %2: %3"_s.arg(address).arg(port).arg(reason));
    }
    return socket;
}

}  // namespace

Listener::Listener(quint16 port, Accept accept, const QString& address, std::weak_ptr<SharedLine> line)
    : _accept(std::move(accept)), _line(std::move(line))
{
    setSocketDescriptor(open(address, port));
    // The system holds little for whoever reads slowly or not at all. That must be so from the beginning: it drops what
    // it was to hold and no longer can, and then its own clock alone moves things on, as it does for large packets.
    setSocketOption(socketDescriptor(), IPPROTO_TCP, TCP_MAXSEG, 1460);
    setSocketOption(socketDescriptor(), SOL_SOCKET, SO_RCVBUF, 8192);
}

void Listener::dropPackets() const
{
    service::dropPackets(socketDescriptor(), true);
}

}  // namespace aulivo::service
