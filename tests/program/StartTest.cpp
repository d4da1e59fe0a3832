#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QFile>
#include <QTemporaryDir>

#include "app/localData/LocalDataAccessor.h"
#include "runtime/files/Folders.h"
#include "service/contents/Shelf.h"
#include "service/seminar/Seminar.h"
#include "support/Program.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

/// Started on a desktop that sets just these variables.
QStringList client(const QStringList& desktop, const QString& option)
{
    return QStringList{"-u", "DISPLAY", "-u", "WAYLAND_DISPLAY", "-u", "QT_QPA_PLATFORM"} + desktop +
           QStringList{AULIVO_PROGRAM, option};
}

TEST(Start, needsADisplayForMoreThanHelp)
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

TEST(Start, keepsItsTracesToItself)
{
    const QTemporaryDir home;
    const QString data = "XDG_DATA_HOME=" + home.path();
    const QString sockets = "XDG_RUNTIME_DIR=" + home.path();
    testing::Program silent("env", client({data, sockets, "QT_QPA_PLATFORM=offscreen"}, "--time-start"));
    EXPECT_TRUE(silent.succeeds());
    EXPECT_FALSE(silent.output().contains("create table")) << silent.output().toStdString();
}

TEST(Start, keepsItsLinkFromOtherUsers)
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

TEST(Start, leadsToAnOrderlyEndWhenTheDesktopsSessionEnds)
{
    const QTemporaryDir home;
    QCoreApplication::setApplicationName("Aulivo");
    qputenv("XDG_DATA_HOME", home.path().toUtf8());
    service::Seminar service;
    service::shelf::fill(service.library());
    const QString gateway = service.gateway().address() + "/amf/live";
    const auto invocation = service.gateway().invocation("ondemandinfo", "recording") + "&autorun=1";
    testing::Program client("env", {"XDG_RUNTIME_DIR=" + home.path(), "QT_QPA_PLATFORM=offscreen", AULIVO_PROGRAM,
                                    "--device", "tablet", invocation});
    const auto stored = [&](const auto& question) {
        LocalDataAccessor store;
        store.init();
        return question(store);
    };
    const auto isPlaying = [&](LocalDataAccessor& store) {
        return store.getLastPlayDateOndemand(gateway, "recording").has_value();
    };
    ASSERT_TRUE(testing::waitFor([&] { return stored(isPlaying); }, 30'000)) << client.output().toStdString();
    testing::letPass(3000);
    client.interrupt();
    EXPECT_TRUE(client.succeeds()) << client.output().toStdString();
    const auto place = [&](LocalDataAccessor& store) {
        return store.getOndemandResumePosition(gateway, "recording").msecTime();
    };
    EXPECT_GT(stored(place), 0);
}

}  // namespace
}  // namespace aulivo
