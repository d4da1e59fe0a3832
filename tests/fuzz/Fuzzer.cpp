/*
 * Hands the inputs of libFuzzer to the one reader that the command line names.
 * LLVMFuzzerInitialize runs first and sets chosen, on which LLVMFuzzerTestOneInput then relies
 * without asking; if no known name is given, it prints the names and ends the process.
 */
#include <QCoreApplication>
#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "fuzz/Readers.h"

namespace {

const aulivo::testing::Reader* chosen = nullptr;

}  // namespace

// The two functions that the fuzzer calls; `fuzz --reader=xml …` says what it feeds.

extern "C" int LLVMFuzzerInitialize(int* argc, char*** argv)
{
    static const QCoreApplication application(*argc, *argv);
    qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString&) {});  // complaints are expected
    // The search does not stop at a match, so the last --reader argument that names a reader wins.
    for (const std::string_view argument : std::span(*argv, *argc)) {
        for (const auto& reader : aulivo::testing::readers()) {
            if (argument == "--reader=" + std::string(reader.name))
                chosen = &reader;
        }
    }
    if (chosen)
        return 0;
    for (const auto& reader : aulivo::testing::readers())
        std::puts(reader.name);
    std::exit(EXIT_FAILURE);
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
    chosen->read({reinterpret_cast<const char*>(data), static_cast<qsizetype>(size)});
    return 0;
}
