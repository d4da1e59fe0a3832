/*
 * Buffers a tunnel's bytes between requests: reading takes them from the front, and aborting drops
 * what was not fetched.
 */
#include "service/rtmp/TunnelLink.h"

namespace aulivo::service {

void TunnelLink::receive(const QByteArray& bytes)
{
    _incoming += bytes;
    bytesArrived();
}

QByteArray TunnelLink::read(qint64 most)
{
    const auto bytes = _incoming.left(most);
    _incoming.remove(0, bytes.size());
    return bytes;
}

void TunnelLink::abort()
{
    _outgoing.clear();
    _finished = true;
}

}  // namespace aulivo::service
