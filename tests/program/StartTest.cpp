#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "support/Program.h"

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

}  // namespace
}  // namespace aulivo
