/*
 * Times how long the list of contents takes to appear once the server has answered. Each round
 * opens the list, waits for a visible row, paints and reports a time of its own, since waiting for
 * the answers isn't to count.
 */
#include <benchmark/benchmark.h>

#include "account/contents/QidContentsListCellRenderer.h"
#include "mobile/controls.h"
#include "runtime/display/StageWindow.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "walk/Guest.h"

namespace aulivo {
namespace {

/// From the portal's last answer to the painted list of an account with more contents than it holds.
void listContents(benchmark::State& state)
{
    using Clock = std::chrono::steady_clock;
    testing::Guest client;
    StageWindow window(client.stage);
    window.resize(static_cast<int>(client.stage->width()), static_cast<int>(client.stage->height()));
    window.show();
    client.login(service::knownAccounts()[1]);
    Clock::time_point lastAnswer;
    // Each call overwrites the time, so the last one before the list is painted counts.
    client.seminar.server().web().disturb = [&](const auto&, auto&) { lastAnswer = Clock::now(); };
    for ([[maybe_unused]] auto _ : state) {
        client.tap(SkinConst::MenuContentsButtonSkin());
        const bool hasCome = testing::waitFor(
            [] { return testing::findVisible<QidContentsListCellRenderer>(testing::Client::shown()) != nullptr; });
        if (!hasCome)
            return state.SkipWithError("no contents");
        // Paints before it returns, so the clock below is read after the painting.
        window.repaint();
        state.SetIterationTime(std::chrono::duration<double>(Clock::now() - lastAnswer).count());
        // Leads away from the list; rows still visible would end the next wait at once.
        client.tap(SkinConst::MenuButtonSkin());
    }
}
BENCHMARK(listContents)->Iterations(10)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace aulivo
