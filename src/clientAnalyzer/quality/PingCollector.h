#pragma once

#include "clientAnalyzer/ClientDataCollector.h"

namespace aulivo {

/// Notes each ping of the center server.
class PingCollector final : public ClientDataCollector {
public:
    void activate() override;
    void deactivate() override;

private:
    void pinged();
};

}  // namespace aulivo
