#pragma once

#include "support/Program.h"

namespace aulivo::testing {

/// An X server of the test's own, which nobody sees. Needs `MachineTime`.
class PlayedDisplay {
public:
    PlayedDisplay();

    [[nodiscard]] const QString& name() const { return _name; }
    void end() { _server.interrupt(); }

private:
    Program _server{"Xvfb", {"-displayfd", "1", "-nolisten", "tcp"}};
    QString _name;
};

}  // namespace aulivo::testing
