/*
 * Checks which device the client takes itself for, and that one process stays while later ones
 * hand their arguments over to it. The processes are played by threads, each with a SingleProcess
 * object of the same name, in a runtime folder that belongs to the test. handOver() returns true
 * when another process has taken the arguments, and false when the caller has to stay.
 */
#include <gtest/gtest.h>

#include <QGuiApplication>
#include <QTemporaryDir>
#include <QThread>
#include <atomic>
#include <barrier>
#include <cmath>

#include "runtime/platform/Device.h"
#include "runtime/platform/ProcessEvents.h"
#include "runtime/platform/SingleProcess.h"
#include "support/MachineTime.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

TEST(Device, isPlayedByAnOption)
{
    // The option is a kind, which may be followed by a size in pixels and the density after the @.
    // The kind alone is enough, but an unknown kind or a size that isn't one gives no device.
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
    // 720 pixels on 65 mm are 720 / 65 * 25.4 = 281.35 dots per inch, rounded to 281. The made-up
    // sizes would give about 96 and 200 if they were believed; they and the unknown one lead to
    // 268 instead.
    for (const Case& c : {Case{"upright", {720, 1440}, {65, 130}, 281},
                          {"across, but measured upright", {1440, 720}, {65, 130}, 281},
                          {"of unknown size", {720, 1440}, {0, 0}, 268},
                          {"of a size that was made up", {720, 1440}, {190, 381}, 268},
                          {"of a size that Qt made up for a phone's desktop", {720, 1440}, {91.44, 182.88}, 268}})
        EXPECT_EQ(std::lround(Device::densityOfHandset(c.pixels, c.millimetres)), c.density) << c.screen;
}

class SingleProcessTest : public ::testing::Test {
protected:
    SingleProcessTest() { qputenv("XDG_RUNTIME_DIR", _folder.path().toUtf8()); }

private:
    const QTemporaryDir _folder;
    testing::MachineTime _time;
};

/// Waits for the first process as another one does.
class LaterStart {
public:
    // handOver() blocks its own thread while the test goes on playing the first process. The
    // arguments are copied into the function because it runs on after the constructor has
    // returned.
    explicit LaterStart(const QStringList& arguments)
        : _thread(QThread::create([=, this] { _isTaken = SingleProcess("aulivo-test").handOver(arguments); }))
    {
        _thread->start();
    }

    [[nodiscard]] bool isOver() const { return _thread->isFinished(); }
    // Blocks the calling thread, which is the one that has to answer as the first process. The
    // tests therefore call it after isOver() is true or after the first process has gone.
    [[nodiscard]] bool isTaken() const
    {
        _thread->wait();
        return _isTaken;
    }

private:
    std::atomic<bool> _isTaken = false;
    const std::unique_ptr<QThread> _thread;
};

TEST_F(SingleProcessTest, handsLaterStartsToTheFirst)
{
    QString heard;
    ProcessEvents::getInstance()->addEventListener(ProcessEvents::invoke,
                                                   [&](const Event& event) { heard = event.value().toText(); });
    {
        SingleProcess first("aulivo-test");
        EXPECT_FALSE(first.handOver({"ignored"}));
        qputenv("XDG_ACTIVATION_TOKEN", "may-come-to-the-front");
        const LaterStart second({"aulivo://liveinfo?a=1", "x"});
        EXPECT_TRUE(testing::waitFor([&] { return second.isOver(); }));
        EXPECT_TRUE(second.isTaken());
        // The arguments arrive as a list, whose text has commas between the items.
        EXPECT_EQ(heard, u"aulivo://liveinfo?a=1,x"_s);
        EXPECT_EQ(qgetenv("XDG_ACTIVATION_TOKEN"), "may-come-to-the-front");
        qunsetenv("XDG_ACTIVATION_TOKEN");
    }
    SingleProcess next("aulivo-test");
    EXPECT_FALSE(next.handOver({}));
}

TEST_F(SingleProcessTest, leavesToTheNextWhatComesWhileItCloses)
{
    auto first = std::make_unique<SingleProcess>("aulivo-test");
    EXPECT_FALSE(first->handOver({}));
    const LaterStart second({"aulivo://liveinfo?a=1"});
    // Sleeps without handling events, so the request of the second process lies unanswered and it
    // keeps waiting.
    QThread::msleep(200);  // no event loop looks at it any more
    EXPECT_FALSE(second.isOver());
    first.reset();
    // The first process went without taking the arguments, so the second one learns that it has to
    // stay itself.
    EXPECT_FALSE(second.isTaken());
}

TEST_F(SingleProcessTest, leavesToTheNextWhatComesWhenItsWindowHasClosed)
{
    bool isHeard = false;
    ProcessEvents::getInstance()->addEventListener(ProcessEvents::invoke, [&] { isHeard = true; });
    auto first = std::make_unique<SingleProcess>("aulivo-test");
    EXPECT_FALSE(first->handOver({}));
    // The first process still exists and isn't blocked this time, yet from this signal on it must
    // take nothing more, because it is about to end.
    Q_EMIT qGuiApp->lastWindowClosed();
    const LaterStart second({"aulivo://liveinfo?a=1"});
    testing::letPass(300);
    EXPECT_FALSE(isHeard || second.isOver());
    first.reset();
    EXPECT_FALSE(second.isTaken());
}

TEST_F(SingleProcessTest, isTheOnlyOneOfManyThatStartAtTheSameMoment)
{
    constexpr int starts = 4;
    for (int round = 0; round < 5; ++round) {
        std::atomic<int> staying = 0;
        // Holds the threads until all four have made their object, so that they call handOver()
        // together.
        std::barrier together(starts);
        const auto run = [&] {
            SingleProcess process("aulivo-test");
            together.arrive_and_wait();
            if (process.handOver({}))
                return;
            // Several may stay one after the other, since each gives up its place at the end of
            // the function. Two at once must not happen: a second one within these 20 ms would
            // count to 2.
            EXPECT_EQ(++staying, 1);
            QThread::msleep(20);
            // Comes before process is destroyed, so the count has gone down when the next one can
            // take the place.
            --staying;
        };
        std::vector<std::unique_ptr<QThread>> processes;
        for (int i = 0; i < starts; ++i)
            processes.emplace_back(QThread::create(run))->start();
        // The threads use staying and together by reference, so they have to end before the round
        // does.
        for (const auto& process : processes)
            process->wait();
    }
}

}  // namespace
}  // namespace aulivo
