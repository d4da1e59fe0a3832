#pragma once

#include <qglobal.h>

namespace aulivo::service {

/// As setsockopt does; throws Error when the system refuses.
void setSocketOption(qintptr socket, int level, int option, int value);

/// Packets from the other end of a connection or, at a listener, from any newcomer.
void dropPackets(qintptr socket, bool dropped);

}  // namespace aulivo::service
