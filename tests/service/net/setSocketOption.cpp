#include "service/net/setSocketOption.h"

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

}  // namespace aulivo::service
