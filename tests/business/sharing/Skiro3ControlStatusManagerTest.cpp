/*
 * Checks how the manager derives the state of a sharing from two sources: what the sharing tool
 * says, played by tool, and what the seminar says, sent by announce(). The tool's reports set the
 * status, its pings keep it counted as alive, and the seminar's announcement that the sharing is
 * over starts a wait after which the status ends by itself. The tests let time pass in exact
 * steps, so their numbers pin down the manager's deadlines.
 */
#include "business/sharing/Skiro3ControlStatusManager.h"

#include "PlayedSharingTool.h"
#include "business/sharing/Skiro3ApplicationStatusChangeEvent.h"
#include "business/sharing/Skiro3ControlStatusManagerEvent.h"
#include "data/sharing/DesktopSharingStatusData.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

using Status = Skiro3Status;

class Skiro3ControlStatusManagerTest : public ::testing::Test {
protected:
    void SetUp() override
    {
        Skiro3ControlProxy::getInstance()->connect();
        using Told = Skiro3ControlStatusManagerEvent;
        heard.listenTo(*manager, {Told::DID_SUCCESS_KEEP_ALIVE, Told::DID_FAIL_KEEP_ALIVE});
        // Status events are noted as the status they carry, the keep-alive events above as their
        // type, so one list shows both in their order.
        heard.listenTo<Skiro3ApplicationStatusChangeEvent>(*manager, {Skiro3ApplicationStatusChangeEvent::DID_CHANGE},
                                                           &Skiro3ApplicationStatusChangeEvent::status);
    }

    // Stands for the seminar's side: the record goes through the dispatcher for remote events,
    // past the tool.
    static void announce(bool isActive)
    {
        const auto status = DesktopSharingStatusData::create(Value::record({{"activation", isActive}}));
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(
            make<RemoteEvent>(RemoteEvent::UPDATE_SHARING_ACTIVATION, status));
    }

    testing::PlayedSharingTool tool;
    std::shared_ptr<Skiro3ControlStatusManager> manager = Skiro3ControlStatusManager::getInstance();
    testing::Heard heard;
};

TEST_F(Skiro3ControlStatusManagerTest, followsWhatTheToolSays)
{
    // One manager goes through these steps in turn, so a row depends on those above it.
    // Sharing.Started, for example, is news the first time and none the second, and a refused
    // connection becomes Sharing.Rejected while a failed one becomes Sharing.Terminated.
    const struct {
        QString said;
        QStringList heard;
    } steps[] = {
        {"Sharing.Stopping", {}},  // of a sharing that is over
        {"Sharing.StartAccept", {"Sharing.StartAccept"}},
        {"Sharing.Started", {"Sharing.Started"}},
        {"Sharing.Started", {}},
        {"something else", {}},
        {"Sharing.Stopping", {"Sharing.Stopping"}},
        {"Sharing.Terminated", {"Sharing.Terminated"}},
        {"NetConnection.Connect.Rejected", {"Sharing.Rejected"}},
        {"NetConnection.Connect.Failed", {"Sharing.Terminated"}},
    };
    for (const auto& step : steps) {
        ASSERT_TRUE(tool.reports(step.said));
        EXPECT_EQ(heard.take(), step.heard) << step.said.toStdString();
    }
}

TEST_F(Skiro3ControlStatusManagerTest, noticesASilentTool)
{
    EXPECT_FALSE(manager->keepAlive());
    for (int second = 0; second < 20; ++second) {
        ASSERT_TRUE(tool.says("ping"));
        letPass(1000);
    }
    // The last ping is already 1000 ms old here. The tool therefore counts as silent 1000 + 9999 +
    // 1 = 11,000 ms after it. The pings themselves were no news.
    EXPECT_TRUE(manager->keepAlive());
    letPass(9999);
    EXPECT_TRUE(heard.isEmpty());
    letPass(1);
    EXPECT_EQ(heard, QStringList("didFailKeepAlive"));
    EXPECT_FALSE(manager->keepAlive());
    // A lasting silence is told once. The next ping after it brings didSuccessKeepAlive.
    letPass(60'000);
    ASSERT_TRUE(tool.says("ping"));
    EXPECT_EQ(heard, QStringList({"didFailKeepAlive", "didSuccessKeepAlive"}));
}

TEST_F(Skiro3ControlStatusManagerTest, endsASharingWhoseToolDoesNot)
{
    ASSERT_TRUE(tool.reports(Status::STARTED));
    announce(true);
    letPass(20'000);
    EXPECT_EQ(manager->status(), Status::STARTED);
    announce(false);
    letPass(5000);
    announce(false);
    ASSERT_TRUE(tool.reports(Status::STOPPING));
    // The end comes 5000 + 6999 + 1 = 12,000 ms after the first announcement and 7000 ms after the
    // second. The tool's STOPPING in between doesn't prevent it.
    letPass(6999);
    EXPECT_EQ(manager->status(), Status::STOPPING);
    letPass(1);
    EXPECT_EQ(manager->status(), Status::TERMINATED);
}

TEST_F(Skiro3ControlStatusManagerTest, leavesASharingThatBeganMeanwhile)
{
    for (const QString& begun : {Status::START_ACCEPT, Status::STARTED}) {
        ASSERT_TRUE(tool.reports(Status::TERMINATED));
        announce(false);
        letPass(6000);
        // The new sharing begins 6000 ms into the wait that belongs to the old one. That wait must
        // not end it, however long it goes on.
        ASSERT_TRUE(tool.reports(begun));
        letPass(20'000);
        EXPECT_EQ(manager->status(), begun);
    }
}

}  // namespace
}  // namespace aulivo
