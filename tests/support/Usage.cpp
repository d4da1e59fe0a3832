#include "support/Usage.h"

#include <gtest/gtest.h>
#include <malloc.h>
#include <time.h>

#include <QDir>

#include "runtime/time/Schedule.h"

/// Sanitizers keep a heap of their own, of which mallinfo2 knows nothing. Null without them.
extern "C" [[gnu::weak]] std::size_t __sanitizer_get_current_allocated_bytes();

namespace aulivo::testing {
namespace {

double threadTimeMs()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

/// Without those by which the tests' clock looks at the threads.
QStringList openFilesNow()
{
    QStringList names;
    for (const QFileInfo& file : QDir(u"/proc/self/fd"_s).entryInfoList(QDir::AllEntries | QDir::System)) {
        if (const QString name = file.symLinkTarget(); !name.contains(u"/task/"))
            names += name;
    }
    return names;
}

/// Qt keeps as many for later tasks as it sees fit. Each holds a file for its events.
qsizetype pooledThreads()
{
    return std::ranges::count_if(QDir(u"/proc/self/task"_s).entryList(QDir::Dirs | QDir::NoDotAndDotDot),
                                 [](const QString& thread) {
                                     QFile name(u"/proc/self/task/%1/comm"_s.arg(thread));
                                     return name.open(QFile::ReadOnly) && name.readAll().trimmed() == "Thread (pooled)";
                                 });
}

}  // namespace

Usage::Usage()
    : plannedCalls(Schedule::instance().plannedCalls()),
      openFiles(openFilesNow().size() - pooledThreads()),
      heapBytes(__sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes()
                                                        : mallinfo2().uordblks),
      workMs(threadTimeMs())
{
}

double Usage::workSince() const
{
    return threadTimeMs() - workMs;  // to look at the rest would be work, too
}

void Usage::expectNoGrowth(std::size_t toleratedBytes, int toleratedFiles) const
{
    const Usage now;
    EXPECT_LE(now.plannedCalls, plannedCalls);
    EXPECT_LE(now.openFiles, openFiles + toleratedFiles) << openFilesNow().join(u'\n').toStdString();
    expectNoMoreMemory(toleratedBytes);
}

void Usage::expectNoMoreMemory(std::size_t toleratedBytes) const
{
    EXPECT_GT(heapBytes, 0U) << "can't be measured here";
    EXPECT_LE(Usage().heapBytes, heapBytes + toleratedBytes);
}

double workOf(const std::function<void()>& task)
{
    const Usage before;
    task();
    return before.workSince();
}

void expectSteadyWork(const std::function<void(int size)>& task, int size)
{
    const auto workFor = [&](int part) { return workOf([&] { task(part); }); };
    workFor(size / 10);  // also loads what all need
    const double workForLess = workFor(size / 10);
    EXPECT_LT(workFor(size), 40 * workForLess);
}

}  // namespace aulivo::testing
