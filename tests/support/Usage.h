#pragma once

#include <QtGlobal>
#include <cstddef>
#include <functional>

namespace aulivo::testing {

/// What the program holds at one moment. What people do again and again must not make it grow:
///
///     const Usage before;
///     …                        // join and leave, play and close
///     before.expectNoGrowth();
struct Usage {
    Usage();

    /// What this thread has done since, in milliseconds.
    [[nodiscard]] double workSince() const;
    /// Compares with the present moment. Sockets, for one, keep a little for a while after their end.
    void expectNoGrowth(std::size_t toleratedBytes = 0, int toleratedFiles = 0) const;
    void expectNoMoreMemory(std::size_t toleratedBytes) const;

    std::size_t plannedCalls;
    qsizetype openFiles;
    std::size_t heapBytes;
    double workMs;  ///< of this thread; what else the machine does adds nothing to it
};

/// In milliseconds of this thread.
[[nodiscard]] double workOf(const std::function<void()>& task);

/// Ten times as much must take about ten times the work, not a hundred times, as if each part looked at all others.
void expectSteadyWork(const std::function<void(int size)>& task, int size);

}  // namespace aulivo::testing
