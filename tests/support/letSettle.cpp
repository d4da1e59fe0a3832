#include "support/letSettle.h"

#include <unistd.h>

#include <QAbstractEventDispatcher>
#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QDir>
#include <QFile>
#include <QThread>

#include "runtime/object/Error.h"

namespace aulivo::testing {
namespace {

/// Decoders, and Qt's thread for HTTP. Threads that have something to do are in state R or D, also while they wait for
/// a processor.
bool doOtherThreadsRest()
{
    const QString self = QString::number(::gettid());
    for (const QString& thread : QDir(u"/proc/self/task"_s).entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        QFile file(u"/proc/self/task/"_s + thread + u"/stat"_s);
        if (thread == self || !file.open(QIODevice::ReadOnly))  // it may have ended meanwhile
            continue;
        const QByteArray stat = file.readAll();
        const char state = stat.mid(stat.lastIndexOf(')') + 2, 1).front();
        if (state == 'R' || state == 'D')
            return false;
    }
    return true;
}

bool handleEvents()
{
    const bool hasHandled = QAbstractEventDispatcher::instance()->processEvents(QEventLoop::AllEvents);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    return hasHandled;
}

}  // namespace

void letSettle()
{
    constexpr int quietRounds = 3;  // the system may be about to deliver something
    const QDeadlineTimer deadline(30'000);
    for (int quiet = 0; quiet < quietRounds;) {
        if (deadline.hasExpired())
            throw Error("The test never comes to rest.");
        const bool isQuiet = !handleEvents() && doOtherThreadsRest();
        quiet = isQuiet ? quiet + 1 : 0;
        if (isQuiet)
            QThread::usleep(500);
    }
}

}  // namespace aulivo::testing
