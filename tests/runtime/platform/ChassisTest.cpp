#include "runtime/platform/Chassis.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QElapsedTimer>

#include "support/PlayedBus.h"

namespace aulivo {
namespace {

class ChassisTest : public ::testing::Test {
protected:
    ChassisTest() { service.answerWhileTheTestIsBusy(); }  // or rather waits

    testing::PlayedBus bus;
    testing::PlayedProgram service{
        bus, "org.freedesktop.hostname1", {{"Get", {QVariant::fromValue(QDBusVariant("handset"))}}}};
};

TEST_F(ChassisTest, isWhatTheServiceSays)
{
    EXPECT_EQ(Chassis(bus.connect()).kind(), u"handset");
    EXPECT_EQ(service.heard, QStringList{"Get org.freedesktop.hostname1 Chassis"});
}

TEST_F(ChassisTest, doesntWaitForAServiceThatHangs)
{
    service.isHanging = true;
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
    write("proc/device-tree/", "chassis-type", QByteArray("handset", 8));
    EXPECT_EQ(kind(), u"handset");
    write("etc/", "machine-info", "PRETTY_HOSTNAME=\"CHASSIS=handset\"\nCHASSIS=\"tablet\"\n");
    EXPECT_EQ(kind(), u"tablet");
}

}  // namespace
}  // namespace aulivo
