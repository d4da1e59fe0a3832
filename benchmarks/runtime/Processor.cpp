/*
 * Measures processor time and heap use of this process, and sets its load against that of an
 * ffmpeg run. Both waits turn an event loop, so whatever this process is busy with goes on
 * meanwhile and is counted. A comparison reads the times before ffmpeg starts and again after it
 * has ended.
 */
#include "runtime/Processor.h"

#include <malloc.h>
#include <sys/resource.h>

#include <QEventLoop>
#include <QProcess>
#include <QTimer>

#include "runtime/time/Schedule.h"

namespace aulivo::processor {
namespace {

/// Of this process, or of all its children that have ended.
double seconds(int whose)
{
    rusage usage{};
    getrusage(whose, &usage);
    const auto seconds = [](const timeval& time) {
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_usec) / 1e6;
    };
    return seconds(usage.ru_utime) + seconds(usage.ru_stime);
}

double ownSeconds()
{
    return seconds(RUSAGE_SELF);
}

// Both wait without the regular looks at a condition that tests take: they would count, too.

void runToItsEnd(const QString& program, const QStringList& arguments)
{
    QEventLoop loop;
    QProcess process;
    QObject::connect(&process, &QProcess::finished, &loop, &QEventLoop::quit);
    process.setStandardInputFile(QProcess::nullDevice());
    process.start(program, arguments);
    loop.exec();
}

void pass(int ms)
{
    QEventLoop loop;
    QTimer::singleShot(ms, &loop, &QEventLoop::quit);
    loop.exec();
}

}  // namespace

double workWhilePassing(int ms)
{
    const double begun = ownSeconds();
    pass(ms);
    return ownSeconds() - begun;
}

double megabytesInUse()
{
    // Large blocks are mapped on their own and are missing from the first figure, so the second is
    // added.
    const auto memory = mallinfo2();
    return static_cast<double>(memory.uordblks + memory.hblkhd) / 1e6;
}

Comparison compareWithDecoding(const QStringList& uris, int seconds)
{
    QStringList arguments = {"-v", "error"};
    for (const QString& uri : uris)
        arguments << "-i" << uri;
    // Without a map for each input, ffmpeg would pick one video and one audio stream from them
    // all.
    for (int i = 0; i < uris.size(); ++i)
        arguments << "-map" << QString::number(i);
    arguments << "-t" << QString::number(seconds) << "-f" << "null" << "-";

    const double own = ownSeconds();
    // The parameter hides the function of the same name, hence the qualified call.
    const double children = processor::seconds(RUSAGE_CHILDREN);
    const double begun = Schedule::instance().now();
    runToItsEnd("ffmpeg", arguments);
    // The schedule counts milliseconds: 0.5 s of work within 10,000 ms gives 0.5 / 10,000 * 1000 =
    // 0.05 of a core.
    return {.own = (ownSeconds() - own) / (Schedule::instance().now() - begun) * 1000,
            .others = (processor::seconds(RUSAGE_CHILDREN) - children) / seconds};
}

}  // namespace aulivo::processor
