/*
 * Runs two connection actions against a local RTMP server and checks which events they announce,
 * which address they reach and what they send on connecting. The fixture prepares the server, the
 * settings and the user before each test, since the actions get none of these from the tests. Each
 * test attaches the recorder before calling run, waits for the closing event, then counts what was
 * heard.
 */
#include <gtest/gtest.h>

#include "data/ConnectLiveErrorEvent.h"
#include "data/ConnectLiveEvent.h"
#include "data/settings/LiveDefine.h"
#include "foundation/join/ConnectLiveFMLEManagerServerAction.h"
#include "foundation/join/ConnectLiveStreamingServerAction.h"
#include "foundation/users/MyUserData.h"
#include "runtime/encoding/Json.h"
#include "service/net/PlayedHosts.h"
#include "service/rtmp/RtmpServer.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;
using Done = ConnectLiveEvent;
using Failed = ConnectLiveErrorEvent;

class ConnectExtraServerActionTest : public ::testing::Test {
protected:
    ConnectExtraServerActionTest()
    {
        for (const char* name : {"p_Check", "center", "encoders"})
            server.application(name);
        // Port 1935 is listed before 80, so the first test can block the former and expect the
        // latter to be used.
        LiveDefine::createWithObject(
            json::parse(uR"({
            "centerFmsAddress": "center", "centerApplicationName": "center", "seminarId": "7",
            "fmleManagementServerAddress": "encoders", "fmleManagementApplicationName": "encoders", "roomId": "room",
            "protocolList": [{"protocol": "rtmp", "port": 1935}, {"protocol": "rtmp", "port": 80}]
        })"_s));
        MyUserData::getInstance()->pid = u"me"_s;
    }

    // Waits until the newest recorded event is the outcome, so an event that follows it would hide
    // it. The empty check keeps back() from being called on an empty record.
    [[nodiscard]] bool goesOnTo(const QString& outcome)
    {
        return waitFor([&] { return !news.isEmpty() && news.back() == outcome; });
    }

    service::RtmpServer server;
    // Must stay below server: members are initialised in declaration order, and this one reads the
    // server's port.
    service::PlayedHosts hosts{server.port()};
    testing::Heard news;
};

TEST_F(ConnectExtraServerActionTest, takesTheWayThatLeadsToTheCenter)
{
    hosts.unreachable = {":1935"};
    const auto encoders = make<ConnectLiveFMLEManagerServerAction>();
    news.listenTo(*encoders, {Done::DID_PROTOCOL_COMPLETE_ON_FMLE_MANAGER_SERVER,
                              Done::DID_CONNECT_COMPLETE_ON_FMLE_MANAGER_SERVER, Done::DID_COMPLETE_CONNECT_SEMINAR});
    encoders->run();
    EXPECT_TRUE(goesOnTo(Done::DID_COMPLETE_CONNECT_SEMINAR));
    // The next wait looks for the same closing event, so the record has to be emptied here, or
    // that wait would succeed on the old entry.
    EXPECT_EQ(news.take().size(), 3);
    EXPECT_EQ(hosts.asked.back(), u"encoders:80"_s);
    const auto client = server.application("encoders").clients().back();
    EXPECT_EQ(client->path(), u"encoders/room"_s);
    EXPECT_EQ(client->connectArguments(), (std::vector<Value>{nullptr, true}));

    const auto streaming = make<ConnectLiveStreamingServerAction>();
    news.listenTo(*streaming, {Done::DID_COMPLETE_CONNECT_SEMINAR});
    constexpr bool skipProtocolCheck = true;
    streaming->run(skipProtocolCheck);  // but there is no address yet
    EXPECT_TRUE(goesOnTo(Done::DID_COMPLETE_CONNECT_SEMINAR));
    const auto speaking = server.application("center").clients().back();
    EXPECT_EQ(speaking->path(), u"center/7"_s);
    EXPECT_EQ(speaking->connectArguments(), (std::vector<Value>{"VIDEO", "me"}));
}

TEST_F(ConnectExtraServerActionTest, mayRunAgainAtOnceWhenItFails)
{
    // Blocking center alone is enough to make the encoders action fail, although its own host
    // stays reachable.
    hosts.unreachable = {"center"};
    const auto action = make<ConnectLiveFMLEManagerServerAction>();
    news.listenTo(*action, {Failed::DID_PROTOCOL_ERROR_ON_FMLE_MANAGER_SERVER, Done::DID_COMPLETE_CONNECT_SEMINAR});
    // Added after the recorder and run from inside the failure event, so the action must already
    // be ready for a new run when it announces the failure. The record then holds two entries: the
    // failure and the completion.
    action->addEventListener(Failed::DID_PROTOCOL_ERROR_ON_FMLE_MANAGER_SERVER, [&] {
        hosts.unreachable.clear();
        action->run();
    });
    action->run();
    EXPECT_TRUE(goesOnTo(Done::DID_COMPLETE_CONNECT_SEMINAR));
    EXPECT_EQ(news.size(), 2);
}

TEST_F(ConnectExtraServerActionTest, tellsOfItsCancellationOnly)
{
    const auto action = make<ConnectLiveStreamingServerAction>();
    news.listenTo(*action, {Done::DID_CONNECT_COMPLETE_ON_STREAMING_SERVER, Done::DID_COMPLETE_CONNECT_SEMINAR,
                            Done::DID_CANCEL_CONNECT_SEMINAR});
    action->run(true, u"rtmp://center:80/center/7"_s);
    // Cancelled straight after run, before the test lets any time pass, so neither completion
    // event may be heard.
    action->cancel();
    EXPECT_TRUE(goesOnTo(Done::DID_CANCEL_CONNECT_SEMINAR));
    EXPECT_EQ(news.size(), 1);
}

}  // namespace
}  // namespace aulivo
