#pragma once

#include "clientAnalyzer/quality/AggregateAnalyzer.h"
#include "clientAnalyzer/quality/qualitySamples.h"

namespace aulivo {

/// Tells how many frames a second the client itself had.
class PlayerFpsAnalyzer final : public AggregateAnalyzer {
public:
    PlayerFpsAnalyzer() : AggregateAnalyzer({{u"PFR"_s, typeid(PlayerFpsCollectedData)}}) {}
};

}  // namespace aulivo
