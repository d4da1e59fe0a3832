#pragma once

#include "clientAnalyzer/ClientDataTimerCollector.h"

namespace aulivo {

/// Reads each second how much center and whiteboard have told everybody.
class ComStreamCollector final : public ClientDataTimerCollector {
public:
    static constexpr double INTERVAL = 1000;

    ComStreamCollector() : ClientDataTimerCollector(INTERVAL) {}

protected:
    [[nodiscard]] Samples collect() override;
};

}  // namespace aulivo
