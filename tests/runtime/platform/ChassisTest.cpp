/*
 * Asks for the kind of machine, first from a played service on the bus, then from files in a
 * temporary folder. A service that hangs must lead to the same result as the files.
 */
#include "runtime/platform/Chassis.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QElapsedTimer>

#include "support/PlayedBus.h"

namespace aulivo {
namespace {

constexpr auto name = "org.freedesktop.hostname1";

TEST(Chassis, isWhatTheServiceSays)
{
    testing::PlayedBus bus;
    testing::PlayedProgram service(bus, name, {{"Get", {QVariant::fromValue(QDBusVariant("handset"))}}});
    service.answerWhileTheTestIsBusy();  // or rather waits
    EXPECT_EQ(Chassis(bus.connect()).kind(), u"handset");
    EXPECT_EQ(service.heard, QStringList{"Get org.freedesktop.hostname1 Chassis"});
}

TEST(Chassis, doesntWaitForAServiceThatHangs)
{
    testing::PlayedBus bus;
    // It is given no answers, so the question to it stays open.
    const testing::PlayedProgram service(bus, name);
    QElapsedTimer time;
    time.start();
    EXPECT_EQ(Chassis(bus.connect()).kind(), Chassis::kindInFiles());
    EXPECT_LT(time.elapsed(), 2000);  // Qt waits for 25 s if nobody tells it
}

TEST(Chassis, isInFilesToo)
{
    const QTemporaryDir root;
    const auto write = [&](const QString& folder, const QString& name, const QByteArray& text) {
        QDir(root.path()).mkpath(folder);
        QFile file(root.filePath(folder + name));
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(text);
    };
    const auto kind = [&] { return Chassis::kindInFiles(root.path() + u'/'); };
    EXPECT_EQ(kind(), u"");
    // The length of 8 takes in the zero byte after the seven letters, as texts in a device tree
    // end with one. The result must not contain it.
    write("proc/device-tree/", "chassis-type", QByteArray("handset", 8));
    EXPECT_EQ(kind(), u"handset");
    // The first line has the same words inside another value, so a plain search would find
    // handset. That tablet comes out also shows that the quotes go and that this file counts
    // before the device tree.
    write("etc/", "machine-info", "PRETTY_HOSTNAME=\"CHASSIS=handset\"\nCHASSIS=\"tablet\"\n");
    EXPECT_EQ(kind(), u"tablet");
}

}  // namespace
}  // namespace aulivo
