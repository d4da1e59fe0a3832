#include "service/net/setSocketOption.h"

#include <netinet/in.h>
#include <sys/socket.h>

#include <cerrno>
#include <system_error>

#include "runtime/object/Error.h"

namespace aulivo::service {

void setSocketOption(qintptr socket, int level, int option, int value)
{
    if (::setsockopt(static_cast<int>(socket), level, option, &value, sizeof value) != 0) {
        const auto reason = QString::fromStdString(std::generic_category().message(errno));
        throw Error(u"The system refuses the option %1/%2 of a socket: %3"_s.arg(level).arg(option).arg(reason));
    }
}

/// The system drops packets that may have come from farther away than allowed, as all do that don't begin with this
/// many hops to go. A filter would need root on some machines.
void dropPackets(qintptr socket, bool dropped)
{
    constexpr int mostHops = 255;
    setSocketOption(socket, IPPROTO_IP, IP_MINTTL, dropped ? mostHops : 0);
}

}  // namespace aulivo::service
