#pragma once

#include "clientAnalyzer/quality/AggregateAnalyzer.h"

namespace aulivo {

/// Tells how much sound and picture came, in kilobits per second, and how many pictures were shown.
class StreamReceiveAnalyzer final : public AggregateAnalyzer {
public:
    StreamReceiveAnalyzer();
};

}  // namespace aulivo
