#pragma once

#include <benchmark/benchmark.h>

namespace aulivo {

/// Prints what was measured beside what we promise, in one table.
class PromisesReporter final : public benchmark::BenchmarkReporter {
public:
    bool ReportContext(const Context& context) override;
    void ReportRuns(const std::vector<Run>& runs) override;
};

}  // namespace aulivo
