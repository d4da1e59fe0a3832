#pragma once

#include "runtime/value/Value.h"

namespace aulivo::service {

/// Thrown by a handler that turns a client down: the record that the client gets to see.
struct Refusal {
    Value info;
};

}  // namespace aulivo::service
