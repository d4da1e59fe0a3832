#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// One bit-rate variant of a recorded stream file.
struct AdaptiveBitrateOndemandStreamData {
    explicit AdaptiveBitrateOndemandStreamData(const Value& entry);

    QString streamName;
    double resolution;
    double bitRate;
};

}  // namespace aulivo
