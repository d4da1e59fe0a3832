#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QDBusVariant>
#include <QFile>
#include <QRegularExpression>
#include <QRgb>
#include <QSize>
#include <QTemporaryDir>

#include "app/localData/LocalDataAccessor.h"
#include "runtime/files/Folders.h"
#include "service/seminar/Seminar.h"
#include "support/MachineTime.h"
#include "support/PlayedBus.h"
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
    const auto inProcessList = [&] {
        QFile file(u"/proc/%1/cmdline"_s.arg(client.processId()));
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    };
    ASSERT_TRUE(testing::waitFor([&] { return inProcessList().startsWith(AULIVO_PROGRAM); }));
    EXPECT_TRUE(testing::waitFor([&] { return !inProcessList().contains("secret"); }));
    EXPECT_TRUE(inProcessList().startsWith(AULIVO_PROGRAM));
}

/// An X server without a window manager.
class Display {
public:
    explicit Display(QSize size)
        : _size(size),
          _server("Xvfb", {"-displayfd", "1", "-nolisten", "tcp", "-fbdir", _folder.path(), "-screen", "0",
                           u"%1x%2x24"_s.arg(size.width()).arg(size.height())})
    {
        // It complains about displays that others have, before it tells its own.
        static const QRegularExpression line("^(\\d+)\n", QRegularExpression::MultilineOption);
        QRegularExpressionMatch number;
        EXPECT_TRUE(testing::waitFor([&] {
            number = line.match(QString::fromLatin1(_server.output()));
            return number.hasMatch() || !_server.isRunning();
        }));
        EXPECT_TRUE(number.hasMatch()) << _server.output().toStdString();
        _name = "DISPLAY=:" + number.captured(1);
    }

    [[nodiscard]] QStringList environment() const { return {"QT_QPA_PLATFORM=xcb", _name}; }
    [[nodiscard]] std::vector<QRgb> pixels() const
    {
        std::vector<QRgb> pixels(static_cast<std::size_t>(_size.width()) * _size.height());
        const auto bytes = static_cast<qint64>(pixels.size() * sizeof(QRgb));
        QFile file(_folder.filePath("Xvfb_screen0"));  // they are at its end
        EXPECT_TRUE(file.open(QFile::ReadOnly) && file.seek(file.size() - bytes));
        EXPECT_EQ(file.read(reinterpret_cast<char*>(pixels.data()), bytes), bytes);
        return pixels;
    }
    void close() { _server.interrupt(); }

private:
    const QSize _size;
    const QTemporaryDir _folder;
    testing::Program _server;
    QString _name;
};

/// A client that has a small display for itself.
class Phone {
public:
    explicit Phone(const QStringList& start)
        : client("env", display.environment() +
                            QStringList{"XDG_DATA_HOME=" + _home.path(), "XDG_RUNTIME_DIR=" + _home.path()} + start)
    {
    }

private:
    const QTemporaryDir _home;

public:
    const Display display{{720, 1440}};
    testing::Program client;
};

/// A phone's desktop counts the pixels of its screen in pairs; the played one has as many on a desktop that doesn't.
TEST_F(Start, showsThePagesOfAPhoneOnAPhone)
{
    testing::PlayedBus bus;
    testing::PlayedProgram service(bus, "org.freedesktop.hostname1",
                                   {{"Get", {QVariant::fromValue(QDBusVariant("handset"))}}});
    service.answerWhileTheTestIsBusy();
    Phone real({"DBUS_SYSTEM_BUS_ADDRESS=" + bus.address(), "QT_SCALE_FACTOR=2", AULIVO_PROGRAM});
    const Phone played({AULIVO_PROGRAM, "--device", "phone:720x1440@268"});
    const auto areAlike = [&] {
        const auto pixels = real.display.pixels();
        const auto ground = static_cast<std::size_t>(std::ranges::count(pixels, pixels.front()));
        const bool showsButtons = ground < pixels.size() / 20 * 19;
        return showsButtons && pixels == played.display.pixels();
    };
    EXPECT_TRUE(testing::waitFor([&] { return areAlike() || !real.client.isRunning(); }));
    EXPECT_TRUE(real.client.isRunning()) << real.client.output().toStdString();
}

/// A recording that plays in a client of its own.
class OrderlyEnd : public ::testing::Test {
protected:
    OrderlyEnd()
    {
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
        ASSERT_TRUE(testing::waitFor([&] { return hasPlayedTwoSeconds() || !client.isRunning(); }));
        ASSERT_TRUE(client.isRunning()) << client.output().toStdString();
        end(client);
        EXPECT_TRUE(client.exitCode()) << client.output().toStdString();
        EXPECT_GT(keptPlace(), 0);
    }

private:
    [[nodiscard]] bool hasPlayedTwoSeconds()
    {
        return std::ranges::any_of(_service.server().web().requests(), [](const service::HttpRequest& request) {
            return request.path.endsWith(u"board/3.jpg"_s);
        });
    }
    [[nodiscard]] int keptPlace() const
    {
        LocalDataAccessor store;
        store.init();
        return store.getOndemandResumePosition(_gateway, "recording").msecTime();
    }

    testing::MachineTime _time;
    const QTemporaryDir _home;
    service::Seminar _service;
    const QString _gateway = _service.gateway().address() + "/amf/live";
};

TEST_F(OrderlyEnd, comesWithThatOfTheDesktopsSession)
{
    expectThePlaceIsKept({"QT_QPA_PLATFORM=offscreen"}, [](testing::Program& client) {
        client.interrupt();
        EXPECT_TRUE(client.succeeds());
    });
}

TEST_F(OrderlyEnd, comesWithThatOfTheDisplay)
{
    Display display({1280, 1024});
    expectThePlaceIsKept(display.environment(), [&](auto&) { display.close(); });
}

}  // namespace
}  // namespace aulivo
