#pragma once

namespace aulivo {

/// A time taken apart. The field's odd spelling is the one that the service's records use.
struct Time {
    int hour = 0;
    int miniute = 0;
    int second = 0;
    int milliSecond = 0;
};

}  // namespace aulivo
