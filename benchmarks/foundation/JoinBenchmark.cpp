#include <benchmark/benchmark.h>

#include "member/Member.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

/// From the decision to join to the last answer about the room, with servers on this machine. Promised: at most 150 ms.
void joinSeminar(benchmark::State& state)
{
    service::Seminar seminar;
    seminar.play("Anna hosts");
    testing::Member member(seminar);
    for ([[maybe_unused]] auto _ : state) {
        state.PauseTiming();
        member.login();
        state.ResumeTiming();
        member.join();
        if (!testing::waitFor([&] { return member.isInRoom(); }))
            return state.SkipWithError("the join doesn't end");
        state.PauseTiming();
        (void)testing::Member::leave();
        state.ResumeTiming();
    }
}
BENCHMARK(joinSeminar)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace aulivo
