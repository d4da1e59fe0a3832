/*
 * Starts the client as a process of its own, by way of env, and judges it from outside: by its
 * exit code and output, its entry in /proc, what a played service heard or what a played display
 * shows. Tests that need a bus, a display or a Wayland desktop make a played one first and pass
 * its address on in environment variables. Many waits also end when the client stops, so that a
 * crash doesn't use up the whole waiting time. OrderlyEnd adds a seminar that the test process
 * serves, and reads the place that the client has kept from the store that both share.
 */
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QDBusVariant>
#include <QFile>
#include <QLibraryInfo>
#include <QRegularExpression>
#include <QTcpServer>
#include <QTemporaryDir>
#include <QVersionNumber>
#include <random>

#include "app/localData/LocalDataAccessor.h"
#include "runtime/files/Folders.h"
#include "runtime/platform/SingleProcess.h"
#include "service/seminar/Seminar.h"
#include "support/MachineTime.h"
#include "support/PlayedBus.h"
#include "support/PlayedDisplay.h"
#include "support/PlayedWaylandDesktop.h"
#include "support/Program.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

class Start : public ::testing::Test {
    testing::MachineTime _time;
};

/// Started on a desktop that sets just these variables.
QStringList client(const QStringList& desktop, const QString& option)
{
    // With -u, env drops what the machine itself has set. It does so before it takes the
    // assignments, so a desktop that names WAYLAND_DISPLAY, say, still gets it.
    return QStringList{"-u", "DISPLAY", "-u", "WAYLAND_DISPLAY", "-u", "QT_QPA_PLATFORM"} + desktop +
           QStringList{AULIVO_PROGRAM, option};
}

TEST_F(Start, needsADisplayForMoreThanHelp)
{
    testing::Program help("env", client({}, "--help"));
    EXPECT_TRUE(help.succeeds());
    EXPECT_TRUE(help.output().contains("--device"));

    testing::Program unseen("env", client({}, "--time-start"));
    EXPECT_EQ(unseen.exitCode(), 1);
    EXPECT_TRUE(unseen.output().contains("Aulivo needs a display"));

    // This time a display is named, so the output has to say which package to install.
    testing::Program withoutPlugin(
        "env", client({"WAYLAND_DISPLAY=wayland-0", "QT_QPA_PLATFORM_PLUGIN_PATH=/nonexistent"}, "--time-start"));
    EXPECT_EQ(withoutPlugin.exitCode(), 1);
    EXPECT_TRUE(withoutPlugin.output().contains("install the package qt6-wayland"));
}

TEST_F(Start, keepsItsTracesToItself)
{
    const QTemporaryDir home;
    const QString data = "XDG_DATA_HOME=" + home.path();
    const QString sockets = "XDG_RUNTIME_DIR=" + home.path();
    // The data folder is empty, so a store has to be created in this run, which is when a traced
    // statement would hold these words. The offscreen platform spares the test a display.
    testing::Program silent("env", client({data, sockets, "QT_QPA_PLATFORM=offscreen"}, "--time-start"));
    EXPECT_TRUE(silent.succeeds());
    EXPECT_FALSE(silent.output().contains("create table")) << silent.output().toStdString();
}

TEST_F(Start, keepsItsLinkFromOtherUsers)
{
    const QTemporaryDir home;
    testing::Program client("env", {"XDG_RUNTIME_DIR=" + home.path(), "XDG_DATA_HOME=" + home.path(),
                                    "QT_QPA_PLATFORM=offscreen", AULIVO_PROGRAM, "--device", "phone",
                                    "quazel-seminar2://liveinfo?amfUrl=http://127.0.0.1:1/&session_key=secret"});
    // The arguments of a process as every user of the machine can read them, with a null byte
    // after each; empty when the process has gone.
    const auto inProcessList = [&] {
        QFile file(u"/proc/%1/cmdline"_s.arg(client.processId()));
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    };
    // env turns into the client by exec and keeps its process id. Until then the list belongs to
    // env, which no client can clear of the secret.
    ASSERT_TRUE(testing::waitFor([&] { return inProcessList().startsWith(AULIVO_PROGRAM); }));
    EXPECT_TRUE(testing::waitFor([&] { return !inProcessList().contains("secret"); }));
    // The list of a process that has ended holds no secret either, so this makes sure that the
    // client is still there, and under its own name.
    EXPECT_TRUE(inProcessList().startsWith(AULIVO_PROGRAM));
}

TEST_F(Start, waitsForNoneOfTheDesktopsServices)
{
    testing::PlayedBus bus;
    // They own their names on the bus, but aren't told to answer while the test is busy, as the
    // service of the phone test is. A client that waits for a reply therefore waits until the call
    // times out.
    std::vector<std::unique_ptr<testing::PlayedProgram>> services;
    for (const char* const name : {"org.freedesktop.ScreenSaver", "org.freedesktop.portal.Desktop",
                                   "org.freedesktop.login1", "org.freedesktop.hostname1"})
        services.push_back(std::make_unique<testing::PlayedProgram>(bus, name));
    const QTemporaryDir home;
    // Both addresses lead to the one played bus, so the services of the session and those of the
    // system are found alike.
    testing::Program client(
        "env", {"DBUS_SESSION_BUS_ADDRESS=" + bus.address(), "DBUS_SYSTEM_BUS_ADDRESS=" + bus.address(),
                "XDG_RUNTIME_DIR=" + home.path(), "XDG_DATA_HOME=" + home.path(), AULIVO_PROGRAM, "--time-start"});
    EXPECT_TRUE(client.succeeds()) << client.output().toStdString();
    static const QRegularExpression time("after (\\d+) ms");
    EXPECT_LT(time.match(QString::fromUtf8(client.output())).captured(1).toInt(), 20'000);  // each would cost 25 s
    // A client that asked nobody would start as quickly; this shows that the screen saver's
    // service did get a call.
    EXPECT_FALSE(services.front()->heard.isEmpty());
}

TEST_F(Start, canBeEndedWhileTheSettingsForProxiesHang)
{
    // Takes connections but never sends a reply, so whoever fetches the script for proxies from it
    // is left hanging.
    QTcpServer silent;
    ASSERT_TRUE(silent.listen(QHostAddress::LocalHost));
    for (const bool isByDisplay : {false, true}) {
        testing::PlayedDisplay display;
        const QTemporaryDir home;
        testing::Program client(
            "env", {u"http_proxy=pac+http://127.0.0.1:%1/"_s.arg(silent.serverPort()), "XDG_DATA_HOME=" + home.path(),
                    "XDG_RUNTIME_DIR=" + home.path(), "DBUS_SESSION_BUS_ADDRESS=unix:path=/none", "QT_QPA_PLATFORM=xcb",
                    "DISPLAY=" + display.name(), AULIVO_PROGRAM,
                    "quazel-seminar2://liveinfo?amfUrl=http://0.0.0.0:1/&session_key=a"});
        // The end has to come while the lookup hangs, so it is held back until the output has got
        // as far as the proxies.
        EXPECT_TRUE(testing::waitFor([&] { return client.output().contains("[proxies]") || !client.isRunning(); }));
        if (isByDisplay)
            display.end();
        else
            client.interrupt();
        // The first round interrupts the client, which counts as an orderly end with 0. The second
        // takes its display away, which gives 1. In both the client must not wait for the silent
        // server first.
        EXPECT_EQ(client.exitCode(), isByDisplay ? 1 : 0) << client.output().toStdString();
    }
}

TEST_F(Start, bringsTheWindowToTheDesktopWhereALinkIsOpened)
{
    testing::PlayedDisplay display;
    const QTemporaryDir home;
    const QStringList desktop{"DISPLAY=" + display.name(), "QT_QPA_PLATFORM=xcb", "XDG_RUNTIME_DIR=" + home.path(),
                              "XDG_DATA_HOME=" + home.path(),
                              "DBUS_SESSION_BUS_ADDRESS=unix:path=/none"};  // else a bus is started, and stays
    // Runs one xdotool on the played display. A failure gives an empty answer, which the waits
    // below take as not yet, for instance while there is no window to be found.
    const auto ask = [&](const QStringList& question) {
        testing::Program tool("env", desktop + QStringList{"xdotool"} + question);
        return tool.succeeds() ? tool.output().trimmed() : QByteArray();
    };
    testing::Program windowManager("env", desktop + QStringList{"openbox", "--config-file", "/dev/null"});
    // The window manager looks after the desktops, so the client is started only when there are
    // two of them, numbered 0 and 1.
    ASSERT_TRUE(testing::waitFor([&] { return !ask({"set_num_desktops", "2", "get_num_desktops"}).isEmpty(); }));
    testing::Program client("env", desktop + QStringList{AULIVO_PROGRAM});
    // The search hands the window it finds to the next command in the same call, which prints the
    // number of the desktop that the window is on.
    const QStringList whereIsIt{"search", "--onlyvisible", "--name", "^Aulivo$", "get_desktop_for_window"};
    ASSERT_TRUE(testing::waitFor([&] { return ask(whereIsIt) == "0" || !client.isRunning(); }));

    ask({"set_desktop", "1"});
    const QString leaveQtAlone = "ASAN_OPTIONS=detect_leaks=0";  // it forgets something where no event loop has run
    // It shares XDG_RUNTIME_DIR with the client that runs already, so it can hand its link over
    // and end, while the window that moves is the one of the first client.
    testing::Program link("env", desktop + QStringList{leaveQtAlone, AULIVO_PROGRAM, "quazel-seminar2://checkerinfo"});
    EXPECT_TRUE(link.succeeds()) << link.output().toStdString();
    EXPECT_TRUE(testing::waitFor([&] { return ask(whereIsIt) == "1" || !client.isRunning(); }));
    // The window has to come to the user; taking the user back to desktop 0 would show it as well,
    // but is not what is wanted.
    EXPECT_EQ(ask({"get_desktop"}), "1");
}

/// Which Wayland desktops give to the link, some under the name that it has on X servers.
TEST_F(Start, passesTheLeaveToComeToTheFrontOn)
{
    // With nobody there to hand over to, the test itself becomes the client that runs already. The
    // links below get no XDG_RUNTIME_DIR of their own, so they look for it where the test does.
    SingleProcess first("aulivo");
    ASSERT_FALSE(first.handOver({}));
    for (const QString name : {"XDG_ACTIVATION_TOKEN", "DESKTOP_STARTUP_ID"}) {
        testing::Program link("env", {"WAYLAND_DISPLAY=wayland-0", "QT_QPA_PLATFORM=offscreen", name + "=from " + name,
                                      AULIVO_PROGRAM, "quazel-seminar2://checkerinfo"});
        EXPECT_TRUE(link.succeeds()) << link.output().toStdString();
        // What the link handed over is taken in by the event loop of this process, which has to
        // run once for it.
        testing::letPass(0);
        // Whichever variable brought the token, it arrives under the one name: the second round
        // finds "from DESKTOP_STARTUP_ID" in XDG_ACTIVATION_TOKEN.
        EXPECT_EQ(qgetenv("XDG_ACTIVATION_TOKEN"), "from " + name.toUtf8());
        // Otherwise the next link would inherit this token and the second round could pass or fail
        // because of the first.
        qunsetenv("XDG_ACTIVATION_TOKEN");
    }
}

bool keepsScreenOn(const testing::PlayedWaylandDesktop& desktop)
{
    // The desktop describes its windows as text, in which this is true as soon as one of them
    // keeps the screen on.
    return desktop.windows().contains("\"inhibit_idle\": true");
}

TEST_F(Start, keepsTheScreenOfAWaylandDesktopOn)
{
    const testing::PlayedWaylandDesktop desktop;
    const QTemporaryDir home;
    testing::Program client(
        "env", desktop.environment() + QStringList{"QT_QPA_PLATFORM=wayland", "XDG_DATA_HOME=" + home.path(),
                                                   "DBUS_SESSION_BUS_ADDRESS=unix:path=/none", AULIVO_PROGRAM});
    EXPECT_TRUE(testing::waitFor([&] { return keepsScreenOn(desktop) || !client.isRunning(); }));
    EXPECT_TRUE(client.isRunning()) << client.output().toStdString();
}

/// From a terminal, say: the desktop may not let the window come to the front, but can point to it.
TEST_F(Start, isSeenWhereALinkCameWithoutLeave)
{
    const testing::PlayedWaylandDesktop desktop;
    const QTemporaryDir home;
    const QStringList start =
        desktop.environment() + QStringList{"QT_QPA_PLATFORM=wayland", "XDG_DATA_HOME=" + home.path(),
                                            "DBUS_SESSION_BUS_ADDRESS=unix:path=/none", "ASAN_OPTIONS=detect_leaks=0",
                                            AULIVO_PROGRAM};
    testing::Program client("env", start);
    ASSERT_TRUE(testing::waitFor([&] { return desktop.windows().contains("Aulivo") || !client.isRunning(); }));
    // A window in view would need no pointing to, so it is left behind on its workspace before the
    // link comes.
    desktop.goToEmptyWorkspace();
    const auto isPointedTo = [&] { return desktop.windows().contains("\"urgent\": true"); };
    // Not urgent yet, so what is seen further down is the link's doing.
    EXPECT_FALSE(isPointedTo());

    testing::Program link("env", start + QStringList{"quazel-seminar2://checkerinfo"});
    EXPECT_TRUE(link.succeeds()) << link.output().toStdString();
    EXPECT_TRUE(testing::waitFor([&] { return isPointedTo() || !client.isRunning(); }));
    EXPECT_TRUE(client.isRunning()) << client.output().toStdString();
}

/// A client that has a small display for itself.
class Phone {
public:
    // What start holds comes after the common variables, so it can begin with further ones, and
    // has to name the program after them.
    explicit Phone(const QStringList& start)
        : client("env", QStringList{"QT_QPA_PLATFORM=xcb", "DISPLAY=" + display.name(),
                                    "DBUS_SESSION_BUS_ADDRESS=unix:path=/none", "XDG_DATA_HOME=" + _home.path(),
                                    "XDG_RUNTIME_DIR=" + _home.path()} +
                            start)
    {
    }

private:
    // Declared before the display and the client because members are made in this order and
    // destroyed in the reverse one. The client's command line needs the folder and the display's
    // name, and the client has to be gone before either of them is.
    const QTemporaryDir _home;

public:
    const testing::PlayedDisplay display{{720, 1440}};
    testing::Program client;
};

/// A phone's desktop counts the pixels of its screen in pairs; the played one has as many on a desktop that doesn't.
TEST_F(Start, showsThePagesOfAPhoneOnAPhone)
{
    testing::PlayedBus bus;
    // The client learns from this answer that it runs on a handset; it gets no --device option, as
    // the played phone does.
    testing::PlayedProgram service(bus, "org.freedesktop.hostname1",
                                   {{"Get", {QVariant::fromValue(QDBusVariant("handset"))}}});
    // The client asks while the test is starting the other client or comparing pixels, so the
    // answer can't wait for the test to be idle.
    service.answerWhileTheTestIsBusy();
    Phone real({"DBUS_SYSTEM_BUS_ADDRESS=" + bus.address(), "QT_SCALE_FACTOR=2", AULIVO_PROGRAM});
    // Both displays have 720 x 1440 pixels. The factor of 2 leaves the real phone 360 x 720 units
    // to lay its pages out in, and the played one has to arrive at the same pixels without that
    // factor.
    const Phone played({AULIVO_PROGRAM, "--device", "phone:720x1440@268"});
    const auto areAlike = [&] {
        const auto pixels = real.display.pixels();
        const auto ground = static_cast<std::size_t>(std::ranges::count(pixels, pixels.front()));
        // Two displays that are still blank would be alike too. Of the 1,036,800 pixels, fewer
        // than 984,960 may have the colour of the first one, so more than a twentieth must show
        // something else.
        const bool showsButtons = ground < pixels.size() / 20 * 19;
        return showsButtons && pixels == played.display.pixels();
    };
    EXPECT_TRUE(testing::waitFor([&] { return areAlike() || !real.client.isRunning(); }));
    EXPECT_TRUE(real.client.isRunning()) << real.client.output().toStdString();
}

/// At a desktop's scale of 225 %, say, some windows are a pixel larger than the picture that Qt paints of them.
TEST_F(Start, leavesNoLineOfAnotherColourAtTheEdgeOfItsWindow)
{
    constexpr int across = 800;
    const testing::PlayedDisplay display{{across, across}};
    const QTemporaryDir home;
    const QStringList desktop{"DISPLAY=" + display.name(),    "QT_QPA_PLATFORM=xcb",
                              "QT_SCALE_FACTOR=2.25",         "XDG_RUNTIME_DIR=" + home.path(),
                              "XDG_DATA_HOME=" + home.path(), "DBUS_SESSION_BUS_ADDRESS=unix:path=/none"};
    testing::Program client("env", desktop + QStringList{AULIVO_PROGRAM});
    // Moves the window into the corner of the display, so that its pixels can be looked up by its
    // own width and height. It fails as long as there is no window, which the first wait makes use
    // of.
    const auto fitWindow = [&](int width, int height) {
        testing::Program tool(
            "env", desktop + QStringList{"xdotool", "search", "--onlyvisible", "--name", "^Aulivo$", "windowmove", "0",
                                         "0", "windowsize", QString::number(width), QString::number(height)});
        return tool.succeeds();
    };
    ASSERT_TRUE(testing::waitFor([&] { return fitWindow(300, 300) || !client.isRunning(); }));
    ASSERT_TRUE(client.isRunning()) << client.output().toStdString();
    // Without a seed it gives the same sizes in each run, so a failure can be repeated.
    std::mt19937 random;
    const auto more = [&] { return static_cast<int>(1 + random() % 3); };
    // Width and height grow apart from each other, by 1 to 3 pixels a step, to meet many ways of
    // rounding: 400 pixels are 177.78 units at 2.25, for example. Height gets no further than 517,
    // well within the display.
    for (int width = 400, height = 400; width < 440; width += more(), height += more()) {
        ASSERT_TRUE(fitWindow(width, height));
        const auto isCovered = [&] {
            const auto pixels = display.pixels();
            const auto at = [&](int x, int y) { return pixels[static_cast<std::size_t>(y) * across + x]; };
            // The last column and the last row must have the window's own colour. The column after
            // them must not, which proves that the window has already taken its new size.
            return at(width - 1, 0) == at(0, 0) && at(0, height - 1) == at(0, 0) && at(width, 0) != at(0, 0);
        };
        ASSERT_TRUE(testing::waitFor(isCovered)) << width << " x " << height;
    }
}

TEST_F(Start, outlivesAWaylandDesktopThatComesBack)
{
    if (QLibraryInfo::version() < QVersionNumber(6, 8))
        GTEST_SKIP() << "Here Qt waits for none.";
    testing::PlayedWaylandDesktop before;
    const testing::PlayedWaylandDesktop after;
    const QTemporaryDir home;
    // A symbolic link that the client takes for the desktop's socket. It can be turned to another
    // desktop while the client keeps the same WAYLAND_DISPLAY.
    const QString door = home.filePath("door");
    const auto leadTo = [&](const testing::PlayedWaylandDesktop& desktop) {
        QFile::remove(door);
        // The last variable of the environment is the one with the socket; what follows its first
        // equals sign is the path.
        EXPECT_TRUE(QFile::link(desktop.environment().last().section('=', 1), door));
    };
    leadTo(before);
    testing::Program client(
        "env", {"-u", "DISPLAY", "WAYLAND_DISPLAY=" + door, "QT_QPA_PLATFORM=wayland", "QT_WAYLAND_RECONNECT=1",
                "XDG_DATA_HOME=" + home.path(), "XDG_RUNTIME_DIR=" + home.path(), AULIVO_PROGRAM});
    for (const auto* const desktop : {&std::as_const(before), &after}) {
        EXPECT_TRUE(testing::waitFor([&] { return keepsScreenOn(*desktop) || !client.isRunning(); }));
        ASSERT_TRUE(client.isRunning()) << client.output().toStdString();
        // The door is turned before the first desktop ends, so that a client which tries again at
        // once already finds the second one behind it. The second round is there for its checks,
        // which show that the client has arrived.
        leadTo(after);
        before.end();
    }
}

/// A recording that plays in a client of its own.
class OrderlyEnd : public ::testing::Test {
protected:
    OrderlyEnd()
    {
        // The test opens the client's store itself, and finds it by the application's name and the
        // data folder. The client gets the folder by inheriting this variable, so its own list
        // doesn't name it.
        QCoreApplication::setApplicationName("Aulivo");
        qputenv("XDG_DATA_HOME", _home.path().toUtf8());
        service::RecordedSeminar seminar;
        for (int page = 1; page <= 3; ++page)
            seminar.page(u"board/%1.jpg"_s.arg(page));
        auto& scene = seminar.scene(60);
        scene.turnsTo(0, 0);
        scene.turnsTo(2, 1);  // whereupon the client gets the picture of the next page
        scene.turnsTo(50, 2);
        _service.library().add("recording", seminar);
    }

    /// `end` gets it going.
    void expectThePlaceIsKept(const QStringList& desktop, const std::function<void(testing::Program& client)>& end)
    {
        const auto invocation = _service.gateway().invocation("ondemandinfo", "recording") + "&autorun=1";
        testing::Program client("env", desktop + QStringList{"XDG_RUNTIME_DIR=" + _home.path(), AULIVO_PROGRAM,
                                                             "--device", "tablet", invocation});
        // The client has to be some way into the recording, as a place at the very start couldn't
        // be told from none.
        ASSERT_TRUE(testing::waitFor([&] { return hasPlayedTwoSeconds() || !client.isRunning(); }));
        ASSERT_TRUE(client.isRunning()) << client.output().toStdString();
        end(client);
        EXPECT_TRUE(client.exitCode()) << client.output().toStdString();
        EXPECT_GT(keptPlace(), 0);
    }

    [[nodiscard]] int keptPlace() const
    {
        // A fresh accessor on each call reads what the client has written by then. The place is
        // filed under the gateway's address and the recording's name, and the tests take 0 for
        // none.
        LocalDataAccessor store;
        store.init();
        return store.getOndemandResumePosition(_gateway, "recording").msecTime();
    }

private:
    [[nodiscard]] bool hasPlayedTwoSeconds()
    {
        // Pictures are fetched one page ahead. The third page shows only at second 50, so a
        // request for it means that the second one has come up, which is at second 2.
        return std::ranges::any_of(_service.server().web().requests(), [](const service::HttpRequest& request) {
            return request.path.endsWith(u"board/3.jpg"_s);
        });
    }

    testing::MachineTime _time;
    const QTemporaryDir _home;
    service::Seminar _service;
    // Part of the key that the place is filed under, so it must match the address that the client
    // is given. It is declared after the service because it is built from it.
    const QString _gateway = _service.gateway().address() + "/amf/live";
};

TEST_F(OrderlyEnd, comesWithThatOfTheDesktopsSession)
{
    expectThePlaceIsKept({"QT_QPA_PLATFORM=offscreen"}, [](testing::Program& client) {
        client.interrupt();
        EXPECT_TRUE(client.succeeds());
    });
}

TEST_F(OrderlyEnd, isNotNeededWhenTheMachineSleeps)
{
    testing::PlayedBus bus;
    testing::PlayedProgram logind(bus, "org.freedesktop.login1", {{"Inhibit", {}}});
    expectThePlaceIsKept(
        {"QT_QPA_PLATFORM=offscreen", "DBUS_SYSTEM_BUS_ADDRESS=" + bus.address()}, [&](testing::Program& client) {
            logind.tell("/org/freedesktop/login1", "org.freedesktop.login1.Manager", "PrepareForSleep", {true});
            // Checked before the interrupt, since an orderly end keeps the place as well and would
            // hide that the signal went unheeded.
            EXPECT_TRUE(testing::waitFor([&] { return keptPlace() > 0 || !client.isRunning(); }));
            client.interrupt();
        });
}

TEST_F(OrderlyEnd, comesWithThatOfTheDisplay)
{
    testing::PlayedDisplay display;
    expectThePlaceIsKept({"QT_QPA_PLATFORM=xcb", "DISPLAY=" + display.name()}, [&](auto&) { display.end(); });
}

TEST_F(OrderlyEnd, comesWithThatOfAWaylandDesktop)
{
    // The first is a variable without meaning, there to fill the place of the second. Even a
    // client that may wait for the desktop to return has to keep its place and end when none does.
    for (const char* const maySayItComesBack : {"A=B", "QT_WAYLAND_RECONNECT=1"}) {
        testing::PlayedWaylandDesktop desktop;
        expectThePlaceIsKept(desktop.environment() + QStringList{"QT_QPA_PLATFORM=wayland", maySayItComesBack},
                             [&](auto&) { desktop.end(); });
    }
}

}  // namespace
}  // namespace aulivo
