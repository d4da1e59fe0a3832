/*
 * Checks how a host shares a desktop through a separate tool, with both the tool and the center
 * played. The host's script asks for sharing or for its end, the model passes orders to the tool,
 * and the tool's status reports decide what the center is told. The tool has to be heard with a
 * "ping" before orders can go to it. The tests compare three records: the tool's orders, the
 * center's calls and the model's problems.
 */
#include "business/sharing/LiveSkiro3ControlModel.h"

#include "PlayedSharingTool.h"
#include "business/sharing/LiveSkiro3ControlModelErrorEvent.h"
#include "business/sharing/Skiro3ControlProxyErrorEvent.h"
#include "host/Host.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;
using Status = Skiro3Status;

class LiveSkiro3ControlModelTest : public ::testing::Test {
protected:
    using Failed = Skiro3ControlProxyErrorEvent;

    // Fetches the model anew and listens to it, since a second join in the same test brings
    // another instance.
    void join()
    {
        ASSERT_TRUE(host.joins("Carl"));
        model = LiveSkiro3ControlModel::getInstance();
        problems.listenTo(*model, {LiveSkiro3ControlModelErrorEvent::DID_CALLING_WHILE_DISCONNECTING_FROM_SKIRO3,
                                   Failed::DID_ERROR_ALREADY_CONNECTED_BY_OTHER_CLIENT});
    }

    void share()
    {
        // Without this ping the model doesn't know of the tool and refuses to share.
        ASSERT_TRUE(tool.says("ping"));
        host.script().play("share a desktop");
        ASSERT_TRUE(waitFor([this] { return tool.orders.contains("showCaptureFrame2"); }));
    }

    /// What the center was told, as "on" and "off", each followed by a star when it isn't about the present stream.
    QString told()
    {
        QString all;
        for (const auto& client : seminar.server().application("center").clients()) {
            for (const auto& call : client->calls("setSkiro3Client")) {
                // Compares with the key in use at the time of asking, so a call made for an
                // earlier stream gets its star once the key has changed.
                const bool isPresent = call[0]["sharingKey"] == Value(Skiro3ControlProxy::getInstance()->sharingKey());
                all += (call[0]["mode"] == Value(true) ? u"on"_s : u"off"_s) + (isPresent ? u" "_s : u"* "_s);
            }
        }
        return all.trimmed();
    }

    /// What the center's log has got.
    QStringList warnings()
    {
        QStringList all;
        // One submission may carry several lines, so they are laid out into one list.
        for (const auto& arguments : seminar.server().application("center").calls("submitErrorLog")) {
            for (const Value& line : arguments.at(2).items())
                all.append(line["message"].toText());
        }
        return all;
    }

    service::Seminar seminar;
    // Stands after the seminar, whose gateway address it needs when it is constructed.
    testing::Host host{seminar.gateway().address()};
    testing::PlayedSharingTool tool;
    std::shared_ptr<LiveSkiro3ControlModel> model;
    testing::Heard problems;
};

TEST_F(LiveSkiro3ControlModelTest, asksTheToolForADesktopAndTellsTheCenter)
{
    join();
    share();
    ASSERT_EQ(tool.frame.size(), 2);
    const Value publish = tool.frame[0]["publishSettings"];
    const QString key = Skiro3ControlProxy::getInstance()->sharingKey();
    EXPECT_TRUE(key.startsWith("Sharing_"));
    // The tool publishes under the sharing key, the same key by which the center is told of the
    // stream.
    EXPECT_EQ(publish["streamName"], Value(key));
    EXPECT_EQ(publish["serverUrl"], Value(seminar.server().uri("center/seminar1")));
    EXPECT_EQ(publish["targetBitRate"], Value(772.5));
    EXPECT_EQ(publish["forceKeyFrameEvery"], Value(25));
    EXPECT_EQ(tool.frame[0]["cropSize"]["h"], Value(768));
    // The same order also carries a line of text with the host's name and key; its 1024 and 768
    // are the size of the cropped area, whose height was checked above.
    EXPECT_EQ(tool.frame[1].toText(), u"SHARING_SENDER,Carl,%1,false,true,1024,768,1920,1080,800,5"_s.arg(key));

    ASSERT_TRUE(tool.reports(Status::START_ACCEPT));
    // Asked after the tool has accepted but before it has started: this brings neither a problem
    // nor an end, and the sharing still starts.
    host.script().play("stop sharing");
    ASSERT_TRUE(tool.reports(Status::STARTED));
    // A repeated report changes nothing, so the center hears "on" once.
    ASSERT_TRUE(tool.reports(Status::STARTED));
    EXPECT_TRUE(waitFor([this] { return told() == u"on"; })) << told().toStdString();
    host.script().play("share a desktop");
    EXPECT_EQ(problems.take(), QStringList("didCallingWhileDisconnectingFromSkiro3")) << "it shares one already";
    host.script().play("stop sharing");
    EXPECT_TRUE(waitFor([this] { return told() == u"on off"; }));
    // Two requests to stop and two to share have led to one order of each kind.
    EXPECT_TRUE(waitFor([this] { return tool.orders == QStringList({"showCaptureFrame2", "stopSharing"}); }));
}

TEST_F(LiveSkiro3ControlModelTest, reportsAToolThatShowsNoFrame)
{
    join();
    // Set before sharing, because the tool answers the order with this value. The order itself is
    // still recorded, so share succeeds and the failure shows up just in the center's log.
    tool.showsFrame = false;
    share();
    EXPECT_TRUE(waitFor(
        [this] { return warnings().contains("WARNING_SKIRO3_FAILED_CREATE_FRAME\tSkiro3 failed create frame."); }));
}

TEST_F(LiveSkiro3ControlModelTest, refusesWithoutATool)
{
    join();
    host.script().play("stop sharing");
    EXPECT_TRUE(problems.isEmpty()) << "nothing is shared";
    host.script().play("share a desktop");
    // A status report doesn't stand in for the ping: the tool still counts as absent, so stopping
    // now is the second problem and no order goes out.
    ASSERT_TRUE(tool.reports(Status::STARTED));
    host.script().play("stop sharing");
    EXPECT_EQ(problems.size(), 2);
    letPass(0);
    EXPECT_TRUE(tool.orders.isEmpty());
}

TEST_F(LiveSkiro3ControlModelTest, isSilentAboutASharingOfAnEarlierClient)
{
    join();
    ASSERT_TRUE(tool.says("ping"));
    // The tool reports a sharing that this client never asked for. The model takes it as running
    // and can stop it, but the center is told nothing, neither "on" nor "off".
    ASSERT_TRUE(tool.reports(Status::STARTED));
    EXPECT_TRUE(model->isRunningSharingSending());
    host.script().play("stop sharing");
    EXPECT_TRUE(waitFor([this] { return tool.orders == QStringList("stopSharing"); }));
    EXPECT_EQ(told(), QString());
}

TEST_F(LiveSkiro3ControlModelTest, endsTheSharingBeforeItLeaves)
{
    join();
    share();
    ASSERT_TRUE(tool.reports(Status::STARTED));
    // Nobody asks for a stop here; leaving alone has to send it to the tool and tell the center.
    ASSERT_TRUE(testing::Member::leave());
    EXPECT_TRUE(waitFor([this] { return told() == u"on off"; })) << told().toStdString();
    EXPECT_TRUE(waitFor([this] { return tool.orders.count("stopSharing") == 1; }));
    ASSERT_TRUE(tool.reports(Status::TERMINATED));

    // Keeps the old model alive, so the new one can't get the same address and the comparison
    // means something.
    const auto former = model;
    join();
    EXPECT_NE(model, former);
    // The new model hears the tool under the same connection name as the former one did.
    ASSERT_TRUE(tool.reports(Status::STARTED));
    EXPECT_TRUE(model->isRunningSharingSending());
}

TEST_F(LiveSkiro3ControlModelTest, saysWhenAnotherClientHasTheTool)
{
    // Takes the client's own connection name before the host joins, and has to hold it until the
    // end of the test.
    const auto other = make<LocalConnectionProxy>(Skiro3ControlProxy::OWN_CONNECTION);
    join();
    host.script().play("share a desktop");
    EXPECT_EQ(problems.front(), u"didErrorAlreadyConnectedByOtherClient"_s);
}

}  // namespace
}  // namespace aulivo
