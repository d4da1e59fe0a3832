#pragma once

#include "clientAnalyzer/ClientDataCollector.h"

namespace aulivo {

/// Counts the client's own frames: one rate each five seconds, or later when frames stay away.
class PlayerFpsCollector final : public ClientDataCollector {
public:
    static constexpr double INTERVAL = 5000;

    void activate() override;
    void deactivate() override;

private:
    void begin();
    void countFrame();

    double _begunMs = 0;
    int _frameCount = 0;
};

}  // namespace aulivo
