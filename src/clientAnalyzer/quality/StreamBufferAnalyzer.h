#pragma once

#include "clientAnalyzer/quality/AggregateAnalyzer.h"

namespace aulivo {

/// Tells how many seconds were buffered. Too many are an error: the user sees what has long passed.
class StreamBufferAnalyzer final : public AggregateAnalyzer {
public:
    static constexpr double THRESHOLD_BUFFER_SECOND = 30;

    StreamBufferAnalyzer();

protected:
    [[nodiscard]] Result analyze(const DataPoolDataSet& datas) override;
};

}  // namespace aulivo
