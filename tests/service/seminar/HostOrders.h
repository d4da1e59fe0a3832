#pragma once

#include "service/seminar/Center.h"

namespace aulivo::service {

/// What hosts order about others in the seminar, and what they let everybody know.
struct HostOrders {
    HostOrders(Center& center, Script& script);
};

}  // namespace aulivo::service
