#pragma once

#include <limits>

#include "clientAnalyzer/ClientAnalyzeData.h"
#include "core/TimeAdjuster.h"

namespace aulivo {

/// Base of all samples: one measured value or one line for a log, with the time at which it was made.
class ClientAnalyzeCollectedData : public ClientAnalyzeData {
public:
    [[nodiscard]] Date collectedTime() const { return _collectedTime; }
    /// For statistics.
    [[nodiscard]] virtual double number() const { return std::numeric_limits<double>::quiet_NaN(); }

protected:
    ClientAnalyzeCollectedData() = default;

private:
    Date _collectedTime = TimeAdjuster::currentTime();
};

}  // namespace aulivo
