#include "service/net/Listener.h"

#include "runtime/object/Error.h"

namespace aulivo::service {

Listener::Listener(quint16 port, Accept accept) : _accept(std::move(accept))
{
    if (!listen(QHostAddress::LocalHost, port))
        throw Error(u"Port %1: %2"_s.arg(port).arg(errorString()));
}

}  // namespace aulivo::service
