#include "runtime/platform/Ending.h"

#include <fcntl.h>
#include <poll.h>
#include <unistd.h>
#include <wayland-client.h>

#include <QCoreApplication>
#include <QLibraryInfo>
#include <QThread>
#include <QVersionNumber>
#include <array>
#include <cerrno>
#include <csignal>
#include <cstdlib>
#include <memory>

#include "runtime/network/Proxies.h"
#include "runtime/object/Singletons.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/platform/ProcessEvents.h"

namespace aulivo {
namespace {

constexpr int orders[] = {SIGINT, SIGTERM, SIGHUP};

// A signal handler may do no more than write a byte; the event loop sees it arrive.
std::array<int, 2> ends;

void wake(int)
{
    const int error = errno;
    const char byte = 0;
    [[maybe_unused]] const auto written = write(ends[1], &byte, 1);
    errno = error;
}

int openPipe()
{
    return pipe2(ends.data(), O_CLOEXEC | O_NONBLOCK) == 0 ? ends[0] : -1;
}

void answer(int order, void (*handler)(int))
{
    struct sigaction before = {};
    sigaction(order, nullptr, &before);
    if (before.sa_handler == SIG_IGN)
        return;  // started to outlive its terminal
    struct sigaction action = {};
    action.sa_handler = handler;
    action.sa_flags = static_cast<int>(SA_RESTART | SA_RESETHAND);
    sigaction(order, &action, nullptr);
}

void takeLeave()
{
    if (Singletons::exists<ProcessEvents>())
        UncaughtErrors::guard([] { ProcessEvents::getInstance()->dispatchEvent(ProcessEvents::exiting); });
    Singletons::clear();
}

/// What belongs to a thread ends ahead of all that is static: there everything can still be used.
struct ThreadsEnd {
    ~ThreadsEnd()
    {
        if (!QCoreApplication::instance())
            return;  // `main` has returned
        takeLeave();
        proxies::endWithoutAnswer(EXIT_FAILURE);
    }
};

QtMessageHandler writeMessage;

/// Some Wayland desktops come back when they have broken down. They say so by a variable, and newer versions of Qt go
/// there again, but crash where nobody answers.
bool comesBack()
{
    if (!qEnvironmentVariableIsSet("QT_WAYLAND_RECONNECT") || QLibraryInfo::version() < QVersionNumber(6, 8))
        return false;
    const std::unique_ptr<wl_display, decltype(&wl_display_disconnect)> desktop(wl_display_connect(nullptr),
                                                                                &wl_display_disconnect);
    if (!desktop)
        return false;
    wl_callback_destroy(wl_display_sync(desktop.get()));  // the question is asked all the same
    wl_display_flush(desktop.get());
    constexpr int patienceMs = 30'000;
    pollfd answer{wl_display_get_fd(desktop.get()), POLLIN, 0};
    return poll(&answer, 1, patienceMs) == 1 && answer.revents == POLLIN;
}

/// When a Wayland desktop has gone, these words are all that Qt lets us know. Whichever thread they come from ends the
/// process right after them, and asks nobody, unless the desktop comes back.
void hear(QtMsgType type, const QMessageLogContext& context, const QString& message)
{
    writeMessage(type, context, message);
    if (!message.startsWith(u"The Wayland connection "))
        return;
    if (message.startsWith(u"The Wayland connection broke. ") && comesBack())
        return;
    const auto end = [] {
        takeLeave();
        std::_Exit(EXIT_FAILURE);
    };
    if (QThread::currentThread() == QCoreApplication::instance()->thread())
        end();
    constexpr int patienceS = 3;
    QMetaObject::invokeMethod(QCoreApplication::instance(), end, Qt::QueuedConnection);
    QThread::sleep(patienceS);
}

}  // namespace

Ending::Ending() : _notifier(openPipe(), QSocketNotifier::Read)
{
    QObject::connect(&_notifier, &QSocketNotifier::activated, QCoreApplication::instance(), [this] {
        _notifier.setEnabled(false);
        QCoreApplication::quit();
    });
    for (const int order : orders)
        answer(order, wake);
    writeMessage = qInstallMessageHandler(hear);
    static thread_local const ThreadsEnd threadsEnd;
}

Ending::~Ending()
{
    qInstallMessageHandler(nullptr);
    for (const int order : orders)
        answer(order, SIG_DFL);
}

}  // namespace aulivo
