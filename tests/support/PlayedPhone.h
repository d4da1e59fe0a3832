#pragma once

#include "runtime/platform/Device.h"

namespace aulivo::testing {

/// While it lives, this machine plays a phone: where it has none itself, two cameras and a microphone stand in.
class PlayedPhone {
public:
    PlayedPhone() { Device::setCurrent(*Device::fromOption("phone")); }
    ~PlayedPhone() { Device::setCurrent(Device::ofThisMachine()); }
    PlayedPhone(const PlayedPhone&) = delete;
    PlayedPhone& operator=(const PlayedPhone&) = delete;
};

}  // namespace aulivo::testing
