/*
 * Times the client program from its start to its exit, as a process with a home of its own. A
 * first run, not timed, proves that the program can be started and leaves its store behind; for
 * the variant with a login, storeLogin() then writes an account through the client's own classes.
 * The loop starts the client again and again on the same home.
 */
#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QProcess>
#include <QTemporaryDir>

#include "account/login/QidDefine.h"
#include "app/localData/LocalDataAccessor.h"
#include "app/localData/LocalDataManager.h"
#include "runtime/files/Folders.h"
#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

/// As if the user had logged in to an account service that doesn't answer now.
void storeLogin(const QString& home)
{
    folders::setStorage(home + u"/Aulivo"_s);
    LocalDataManager::setLocalDataAccessorClass([] { return std::make_unique<LocalDataAccessor>(); });
    LocalDataManager::getInstance()->init();
    const auto account = QidDefine::getInstance();
    account->setQidAuthToken("token");
    account->setContracts(std::vector(50, QidAccountData{"contract", "One of many"}));
    // Closed and cleared before the client starts again, so that this process neither holds on to
    // the store nor stays pointed at a temporary folder.
    LocalDataManager::getInstance()->close();
    Singletons::clear();
    folders::setStorage({});
}

/// From the start of the program to the painted main menu, with a store that is there already.
void startClient(benchmark::State& state)
{
    const QTemporaryDir home;
    QProcess client;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    // Qt then needs no display.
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
    if (state.range(0) == 1)
        storeLogin(home.path());
    for (auto _ : state) {
        if (!run())
            state.SkipWithError("The client didn't start.");
    }
}

// Real time, as the work is done in another process: the processor time of this one would cover
// little but starting and waiting.
BENCHMARK(startClient)->ArgName("loggedIn")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->UseRealTime()->MinTime(2);

}  // namespace
}  // namespace aulivo
