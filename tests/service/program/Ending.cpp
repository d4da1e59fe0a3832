#include "service/program/Ending.h"

#include <unistd.h>

#include <QCoreApplication>
#include <array>
#include <csignal>

namespace aulivo::service {
namespace {

// A signal handler may do no more than write a byte; the event loop sees it arrive.
std::array<int, 2> ends;

void wake(int)
{
    const char byte = 0;
    [[maybe_unused]] const auto written = write(ends[1], &byte, 1);
}

int openPipe()
{
    return pipe(ends.data()) == 0 ? ends[0] : -1;
}

}  // namespace

Ending::Ending() : _notifier(openPipe(), QSocketNotifier::Read)
{
    QObject::connect(&_notifier, &QSocketNotifier::activated, QCoreApplication::instance(), &QCoreApplication::quit);
    std::signal(SIGINT, wake);
    std::signal(SIGTERM, wake);
}

Ending::~Ending()
{
    std::signal(SIGINT, SIG_DFL);
    std::signal(SIGTERM, SIG_DFL);
}

}  // namespace aulivo::service
