#pragma once

#include "support/PlayedTime.h"

namespace aulivo::testing {

/// While it lives, the machine's clocks rule: for tests beside programs of others, which know no other time. There
/// `waitFor` goes on for as long as it takes. So wait for what is expected, and never for a while.
class MachineTime {
public:
    MachineTime() { PlayedTime::current()->followMachine(true); }
    ~MachineTime() { PlayedTime::current()->followMachine(false); }
    MachineTime(const MachineTime&) = delete;
    MachineTime& operator=(const MachineTime&) = delete;
};

}  // namespace aulivo::testing
