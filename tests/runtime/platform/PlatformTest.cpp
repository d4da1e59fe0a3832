#include <gtest/gtest.h>

#include <QTemporaryDir>
#include <QThread>
#include <atomic>
#include <barrier>
#include <cmath>

#include "runtime/platform/Device.h"
#include "runtime/platform/ProcessEvents.h"
#include "runtime/platform/SingleProcess.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

TEST(Device, isPlayedByAnOption)
{
    const auto phone = Device::fromOption("phone:1080x1920@480");
    ASSERT_TRUE(phone);
    EXPECT_EQ(phone->screen, QSize(1080, 1920));
    EXPECT_EQ(phone->dotsPerInch, 480);
    EXPECT_TRUE(phone->versionText.startsWith("AND "));
    EXPECT_TRUE(Device::fromOption("tablet"));
    EXPECT_FALSE(Device::fromOption("toaster"));
    EXPECT_FALSE(Device::fromOption("phone:big"));
}

TEST(Device, knowsTheDensityOfAHandset)
{
    struct Case {
        const char* screen;
        QSize pixels;
        QSizeF millimetres;
        int density;
    };
    for (const Case& c : {Case{"upright", {720, 1440}, {65, 130}, 281},
                          {"across, but measured upright", {1440, 720}, {65, 130}, 281},
                          {"of unknown size", {720, 1440}, {0, 0}, 268},
                          {"of a size that was made up", {720, 1440}, {190, 381}, 268},
                          {"of a size that Qt made up for a phone's desktop", {720, 1440}, {91.44, 182.88}, 268}})
        EXPECT_EQ(std::lround(Device::densityOfHandset(c.pixels, c.millimetres)), c.density) << c.screen;
}

TEST(SingleProcess, handsLaterStartsToTheFirst)
{
    const QTemporaryDir folder;
    qputenv("XDG_RUNTIME_DIR", folder.path().toUtf8());
    QString heard;
    ProcessEvents::getInstance()->addEventListener(ProcessEvents::invoke,
                                                   [&](const Event& event) { heard = event.value().toText(); });
    {
        SingleProcess first("aulivo-test");
        EXPECT_FALSE(first.handOver({"ignored"}));
        SingleProcess second("aulivo-test");
        qputenv("XDG_ACTIVATION_TOKEN", "may-come-to-the-front");
        EXPECT_TRUE(second.handOver({"aulivo://liveinfo?a=1", "x"}));
        qunsetenv("XDG_ACTIVATION_TOKEN");
        EXPECT_TRUE(testing::waitFor([&] { return !heard.isEmpty(); }));
        EXPECT_EQ(heard, u"aulivo://liveinfo?a=1,x"_s);
        EXPECT_EQ(qgetenv("XDG_ACTIVATION_TOKEN"), "may-come-to-the-front");
        qunsetenv("XDG_ACTIVATION_TOKEN");
    }
    SingleProcess next("aulivo-test");
    EXPECT_FALSE(next.handOver({}));
}

TEST(SingleProcess, isOneOfManyThatStartAtTheSameMoment)
{
    const QTemporaryDir folder;
    qputenv("XDG_RUNTIME_DIR", folder.path().toUtf8());
    constexpr int starts = 4;
    for (int round = 0; round < 5; ++round) {
        std::atomic<int> staying = 0;
        std::barrier together(starts);
        const auto run = [&] {
            SingleProcess process("aulivo-test");
            together.arrive_and_wait();
            staying += process.handOver({}) ? 0 : 1;
            together.arrive_and_wait();
        };
        std::vector<std::unique_ptr<QThread>> processes;
        for (int i = 0; i < starts; ++i)
            processes.emplace_back(QThread::create(run))->start();
        for (const auto& process : processes)
            process->wait();
        EXPECT_EQ(staying, 1);
    }
}

}  // namespace
}  // namespace aulivo
