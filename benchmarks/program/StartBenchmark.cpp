#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QProcess>
#include <QTemporaryDir>

namespace {

/// From the start of the program to the painted main menu, with a store that is there already. Wanted: under 300 ms.
void startClient(benchmark::State& state)
{
    const QTemporaryDir home;
    QProcess client;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("QT_QPA_PLATFORM", "offscreen");
    environment.insert("XDG_DATA_HOME", home.path());
    environment.insert("XDG_RUNTIME_DIR", home.path());
    client.setProcessEnvironment(environment);
    const auto run = [&] {
        client.start(QCoreApplication::applicationDirPath() + "/../aulivo", {"--time-start"});
        return client.waitForFinished() && client.exitCode() == 0;
    };
    if (!run()) {
        state.SkipWithError("The client didn't start: build the target aulivo.");
        return;
    }
    for (auto _ : state) {
        if (!run())
            state.SkipWithError("The client didn't start.");
    }
}

BENCHMARK(startClient)->Unit(benchmark::kMillisecond)->UseRealTime()->MinTime(2);

}  // namespace
