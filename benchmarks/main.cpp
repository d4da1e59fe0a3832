#include <benchmark/benchmark.h>

#include <QApplication>
#include <cstdio>

#include "PromisesReporter.h"
#include "runtime/object/Singletons.h"
#include "service/rtmp/RtmpServer.h"

namespace {

/// A server in a process of its own, for figures that must not include it.
int serve()
{
    aulivo::service::RtmpServer server;
    server.setKeepsHistory(false);
    server.application("live");
    std::printf("%s\n", qPrintable(server.uri("live")));
    std::fflush(stdout);
    return QApplication::exec();
}

}  // namespace

int main(int argc, char** argv)
{
    const QApplication application(argc, argv);
    if (QApplication::arguments().contains("--serve"))
        return serve();
    benchmark::Initialize(&argc, argv);
    aulivo::PromisesReporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    aulivo::Singletons::clear();  // as the client ends
}
