#pragma once

#include "clientAnalyzer/ClientDataTimerCollector.h"

namespace aulivo {

/// Reads each second how the streams of presenter, speaker, movie and shared desktop arrive.
class StreamReceiveCollector final : public ClientDataTimerCollector {
public:
    static constexpr double INTERVAL = 1000;

    StreamReceiveCollector() : ClientDataTimerCollector(INTERVAL) {}

protected:
    [[nodiscard]] Samples collect() override;
};

}  // namespace aulivo
