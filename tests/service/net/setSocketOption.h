#pragma once

#include <qglobal.h>

namespace aulivo::service {

/// As setsockopt does; throws Error when the system refuses.
void setSocketOption(qintptr socket, int level, int option, int value);

}  // namespace aulivo::service
