#pragma once

#include <cmath>
#include <limits>

namespace aulivo {

/// What is left of many measurements. Without any, all four are NaN.
struct AggregateData {
    static constexpr double none = std::numeric_limits<double>::quiet_NaN();

    double average = none;
    double max = none;
    double min = none;
    double sd = none;

    [[nodiscard]] bool hasData() const
    {
        return !std::isnan(average) || !std::isnan(max) || !std::isnan(min) || !std::isnan(sd);
    }
};

}  // namespace aulivo
