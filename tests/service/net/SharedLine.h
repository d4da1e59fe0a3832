#pragma once

#include "service/net/OneWay.h"

namespace aulivo::service {

/// What all connections to a server share between it and its clients, as those of a household do. At first it takes no
/// time at all.
struct SharedLine {
    OneWay up;
    OneWay down;

    void slowDown(double bytesPerSecond)  ///< each way; 0: nothing comes through
    {
        up.setBytesPerSecond(bytesPerSecond);
        down.setBytesPerSecond(bytesPerSecond);
    }
    void setLength(double ms)  ///< so long each way takes, beside what the speed makes of it
    {
        up.setLength(ms);
        down.setLength(ms);
    }
    void recover()
    {
        up.setBytesPerSecond({});
        down.setBytesPerSecond({});
    }
};

}  // namespace aulivo::service
