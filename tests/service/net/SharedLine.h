#pragma once

#include "service/net/OneWay.h"

namespace aulivo::service {

/// What all connections to a server share between it and its clients, as those of a household do. At first it takes no
/// time at all.
struct SharedLine {
    OneWay up{16 * 1024};  // what is in the queue counts as arrived for the client's system: the rest waits there
    OneWay down{32 * 1024};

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
