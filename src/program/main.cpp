#include <QApplication>
#include <QCommandLineParser>
#include <QLoggingCategory>
#include <QScreen>
#include <QWindow>
#include <cstdio>
#include <cstdlib>

#include "app/Aulivo.h"
#include "app/MainModelLocator.h"
#include "app/localData/RememberedChoices.h"
#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "program/Services.h"
#include "runtime/display/StageWindow.h"
#include "runtime/files/Folders.h"
#include "runtime/network/Proxies.h"
#include "runtime/object/Singletons.h"
#include "runtime/platform/Chassis.h"
#include "runtime/platform/Device.h"
#include "runtime/platform/Ending.h"
#include "runtime/platform/Presence.h"
#include "runtime/platform/ProcessEvents.h"
#include "runtime/platform/SingleProcess.h"
#include "runtime/platform/WaylandFront.h"
#include "runtime/platform/XServer.h"
#include "runtime/time/Clock.h"
#include "runtime/time/Schedule.h"

using namespace aulivo;

namespace {

/// Ends the process once the first screen is painted, and tells how long that took.
void timeStart(StageWindow& window)
{
    if (!MainModelLocator::getInstance()->runCompleted) {
        Schedule::instance().onNextFrame([&window] { timeStart(window); });
        return;
    }
    window.repaint();
    std::printf("The first screen was there after %d ms.\n", static_cast<int>(clock::uptimeMs()));
    QCoreApplication::quit();
}

void describe(QCommandLineParser& options)
{
    options.setApplicationDescription("Joins live seminars, plays recordings and documents.");
    options.addPositionalArgument("invocation", "what a web page of the service asks to open", "[invocation]");
    options.addOption(
        {"device",
         "Play a phone or a tablet: \"phone\", \"tablet\", or with a size and density, as in "
         "\"phone:1080x1920@480\". Test pictures and a tone stand in for missing cameras and microphones.",
         "device"});
    options.addOption({"locale", "Speak the language of this locale instead of the system's.", "locale"});
    options.addOption({"time-start", "Tell how long the start takes, and end."});
    options.addHelpOption();
    options.addVersionOption();
}

/// Qt ends the process itself when it finds no display, in words that few understand.
void tellOfMissingDisplay(QtMsgType type, const QMessageLogContext& context, const QString& message)
{
    if (type != QtFatalMsg) {
        std::fprintf(stderr, "%s\n", qUtf8Printable(qFormatLogMessage(type, context, message)));
        return;
    }
    const bool lacksWayland = qEnvironmentVariableIsSet("WAYLAND_DISPLAY") && !qEnvironmentVariableIsSet("DISPLAY");
    std::fputs(lacksWayland ? "Aulivo cannot use this Wayland desktop: install the package qt6-wayland.\n"
                            : "Aulivo needs a display for its window: start it on a desktop, or set DISPLAY or "
                              "WAYLAND_DISPLAY.\nQT_QPA_PLATFORM=offscreen runs it unseen.\n",
               stderr);
    std::_Exit(EXIT_FAILURE);
}

/// All users of the machine can read in its list of processes how each was started, and a link holds the key to a
/// seminar: only the program's name stays there. The copies that come back are what we go by.
std::vector<std::string> takeFromProcessList(int argc, char** argv)
{
    std::vector<std::string> arguments(argv, argv + argc);
    for (int i = 1; i < argc; ++i) {
        std::fill_n(argv[i], arguments[i].size(), '\0');
        argv[i] = arguments[i].data();
    }
    return arguments;
}

/// Some Wayland desktops give it to what their user opens under the name that it has on X servers, where Qt doesn't
/// look for it. Whom we open must not take it for theirs.
void findLeaveToComeToTheFront()
{
    constexpr const char* nameOnXServers = "DESKTOP_STARTUP_ID";
    if (!qEnvironmentVariableIsSet(nameOnXServers))
        return;  // or Qt has taken it, on an X server
    if (!qEnvironmentVariableIsSet(waylandFront::leaveName))
        qputenv(waylandFront::leaveName, qgetenv(nameOnXServers));
    qunsetenv(nameOnXServers);
}

/// The one that the options play, or else this machine; none when they name no device.
std::optional<Device> chooseDevice(const QCommandLineParser& options, Chassis& chassis)
{
    auto device = options.isSet("device") ? Device::fromOption(options.value("device"))
                                          : Device::ofThisMachine(chassis.kind() == u"handset");
    if (device && options.isSet("locale"))
        device->languages = {options.value("locale")};
    return device;
}

/// This size, but never more than what the desktop leaves free; the window's frame needs room, too.
QSize fitOnto(const QScreen& screen, QSize size)
{
    constexpr QSize frame(16, 48);
    return size.boundedTo(screen.availableSize() - frame);
}

/// A played device that is larger than the desktop is shown smaller, and whole.
void showWhole(StageWindow& window, const QScreen& screen)
{
    const QSize size = window.size();
    if (size == size.boundedTo(screen.availableSize()))
        return;
    window.setLeastStage(size);
    window.resize(size.scaled(fitOnto(screen, size), Qt::KeepAspectRatio));
}

/// Every state of the client fits into this size. Desktops with less room show it smaller.
void keepLeastSize(StageWindow& window)
{
    static constexpr QSize least(720, 600);
    const auto keep = [&window] { window.setMinimumSize(fitOnto(*window.screen(), least)); };
    window.setLeastStage(least);
    keep();
    QObject::connect(window.windowHandle(), &QWindow::screenChanged, &window, keep);
}

/// A played device has its size, and a phone's window is the screen, however it is held.
void openWindow(StageWindow& window, const Device& device)
{
    const QScreen& screen = *QGuiApplication::primaryScreen();
    if (device.window) {
        window.resize(*device.window);
        showWhole(window, screen);
        window.show();
    } else if (device.isHandset) {
        window.setWindowFlag(Qt::FramelessWindowHint);  // Qt would draw a frame where the desktop has none
        window.resize(screen.availableSize());
        window.showMaximized();
    } else {
        window.resize(fitOnto(screen, {1280, 800}));
        window.show();
        keepLeastSize(window);
    }
}

/// Whoever opens a link while the client runs looks for the answer in its window.
void bringToUser(QWidget& window)
{
    window.setWindowState(window.windowState() & ~Qt::WindowMinimized);
    xServer::moveToPresentDesktop(*window.windowHandle());
    window.raise();
    if (!qEnvironmentVariableIsSet(waylandFront::leaveName))  // the link came without, as from a terminal
        waylandFront::findLeave(window.windowHandle());
    window.activateWindow();
    xServer::activate(*window.windowHandle());
}

}  // namespace

int main(int argc, char** argv)
{
    const auto arguments = takeFromProcessList(argc, argv);
    QCoreApplication::setApplicationName("Aulivo");
    QCoreApplication::setApplicationVersion(AULIVO_VERSION);
    QLoggingCategory::setFilterRules("default.debug=false");  // traces are for those who ask with QT_LOGGING_RULES
    QCommandLineParser options;
    describe(options);
    {
        const QCoreApplication withoutDisplay(argc, argv);
        if (options.parse(QCoreApplication::arguments()))
            options.process(withoutDisplay);  // ends here when asked for help or version
    }

    Chassis chassis;  // answers while the display gets ready
    qInstallMessageHandler(tellOfMissingDisplay);
    QApplication application(argc, argv);
    qInstallMessageHandler(nullptr);
    findLeaveToComeToTheFront();
    QGuiApplication::setDesktopFileName("aulivo");
    options.process(application);

    const Ending ending;
    SingleProcess process("aulivo");
    if (process.handOver(options.positionalArguments())) {
        std::puts("Aulivo is open already, and its window goes on. To start it with other options, close it first.");
        return 0;
    }

    const auto device = chooseDevice(options, chassis);
    if (!device)
        options.showHelp(2);
    Device::setCurrent(*device);

    const auto stage = make<Stage>(1280, 800);
    StageWindow window(stage);
    window.setWindowTitle("Aulivo");
    window.setWindowIcon(QIcon(folders::package() + "/assets/icon.png"));
    openWindow(window, *device);
    if (!device->window)  // tablets have the same desktops as phones
        window.followPhoneKeyboard(QDBusConnection::sessionBus());

    const auto presence = Presence::getInstance();
    presence->followSession();
    if (options.isSet("device"))
        presence->followWindowFocus();
    const auto events = ProcessEvents::getInstance();
    events->addEventListener(ProcessEvents::invoke, [&window] { bringToUser(window); });
    RememberedChoices::setErrorLog(
        [](const QString& message, const Value& detail) { ClientEventLogger::submit(message, detail); });
    const auto root = make<Aulivo>(stage, make<Services>());
    events->tellOfStart(options.positionalArguments());
    if (options.isSet("time-start"))
        timeStart(window);
    const int result = QApplication::exec();
    Singletons::clear();
    proxies::endWithoutAnswer(result);
    return result;
}
