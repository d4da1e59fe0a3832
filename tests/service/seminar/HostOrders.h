#pragma once

#include "service/seminar/Center.h"

namespace aulivo::service {

/// What hosts order about each other and the presenter's picture.
struct HostOrders {
    explicit HostOrders(Center& center);
};

}  // namespace aulivo::service
