#include "runtime/rtmp/Transport.h"

#include "runtime/rtmp/SocketTransport.h"
#include "runtime/rtmp/TunnelTransport.h"

namespace aulivo {

std::shared_ptr<Transport> Transport::to(const RtmpAddress& address)
{
    if (address.protocol == u"rtmp")
        return make<SocketTransport>(address, SocketTransport::Security::None);
    if (address.protocol == u"rtmps")
        return make<SocketTransport>(address, SocketTransport::Security::Tls);
    if (address.protocol == u"rtmpt")
        return make<TunnelTransport>(address);
    return nullptr;
}

}  // namespace aulivo
