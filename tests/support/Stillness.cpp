#include "support/Stillness.h"

#include <dirent.h>
#include <fcntl.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <QAbstractEventDispatcher>
#include <QCoreApplication>
#include <QThread>
#include <array>
#include <cerrno>
#include <cstdlib>
#include <memory>
#include <string_view>

#include "runtime/object/Error.h"
#include "support/doSocketsMove.h"

namespace aulivo::testing {
namespace {

constexpr const char* threadsFolder = "/proc/self/task";

bool handleEvents()
{
    const bool hasHandled = QAbstractEventDispatcher::instance()->processEvents(QEventLoop::AllEvents);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    return hasHandled;
}

/// How often other threads have gone to sleep or made place for others.
long restsOfOtherThreads()
{
    const auto rests = [](int who) {
        rusage usage{};
        ::getrusage(who, &usage);
        return usage.ru_nvcsw + usage.ru_nivcsw;
    };
    return rests(RUSAGE_SELF) - rests(RUSAGE_THREAD);
}

/// Movies are made by programs.
bool doProgramsWork()
{
    siginfo_t ended{};
    return ::waitid(P_ALL, 0, &ended, WEXITED | WNOHANG | WNOWAIT | __WALL) == 0;
}

/// Threads that have something to do are in state R or D, also while they wait for a processor.
bool isAsleep(std::string_view stat)
{
    const auto state = stat.rfind(')') + 2;
    return state < stat.size() && stat[state] != 'R' && stat[state] != 'D';
}

}  // namespace

Stillness::~Stillness()
{
    closeThreads();
}

bool Stillness::settle()
{
    if (handleEvents())
        return false;
    // What moves may bring an event until the moment at which it rests, so events are looked for once more behind it.
    const long rests = restsOfOtherThreads();
    const bool isStill = !doSocketsMove() && doOtherThreadsSleep() && !doProgramsWork();
    if (isStill && !handleEvents() && restsOfOtherThreads() == rests)
        return true;
    if (!isStill)
        QThread::usleep(50);
    return false;
}

bool Stillness::doOtherThreadsSleep()
{
    struct stat folder{};
    constexpr std::size_t ownLinks = 2;
    if (::stat(threadsFolder, &folder) != 0 || folder.st_nlink != _threads.size() + 1 + ownLinks)
        findThreads();
    for (const auto& [thread, file] : _threads) {
        std::array<char, 64> stat{};  // the name is short
        const ssize_t size = ::pread(file, stat.data(), stat.size(), 0);
        if (size <= 0) {  // it has ended
            findThreads();
            return false;
        }
        if (!isAsleep({stat.data(), static_cast<std::size_t>(size)}))
            return false;
    }
    return true;
}

void Stillness::findThreads()
{
    closeThreads();
    const std::unique_ptr<DIR, int (*)(DIR*)> folder(::opendir(threadsFolder), ::closedir);
    if (!folder)
        throw Error("The system doesn't tell what threads do.");
    while (const dirent* entry = ::readdir(folder.get())) {
        const int thread = std::atoi(entry->d_name);
        if (thread == 0 || thread == ::gettid())
            continue;
        const std::string path = std::string(threadsFolder) + '/' + entry->d_name + "/stat";
        if (const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC); file >= 0)
            _threads[thread] = file;
    }
}

void Stillness::closeThreads()
{
    for (const auto& [thread, file] : std::exchange(_threads, {}))
        ::close(file);
}

}  // namespace aulivo::testing
