/*
 * Checks how a guest finds a way to the movie server: which addresses are tried, in which order,
 * and when the next one gets its turn. The fixture sets up a local RTMP server, a table of hosts
 * that leads to it and notes each address asked for, and one action that is run repeatedly. The
 * outcome arrives as an event, either complete or error.
 */
#include "foundation/join/ConnectLiveMovieAction.h"

#include <gtest/gtest.h>

#include "data/ConnectLiveErrorEvent.h"
#include "data/ConnectLiveEvent.h"
#include "data/settings/LiveDefine.h"
#include "runtime/encoding/Json.h"
#include "service/net/PlayedHosts.h"
#include "service/rtmp/RtmpServer.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

class ConnectLiveMovieActionTest : public ::testing::Test {
protected:
    ConnectLiveMovieActionTest()
    {
        server.application("movies");
        // Port 8080 stands in the middle of the list but is not expected in any order below: only
        // 1935 and 80 are tried.
        LiveDefine::createWithObject(
            json::parse(uR"({
            "movieFmsAddress": "host", "movieApplicationName": "movies", "movieInstanceName": "1",
            "protocolList": [{"protocol": "rtmp", "port": 1935}, {"protocol": "rtmp", "port": 8080},
                             {"protocol": "rtmp", "port": 80}]
        })"_s));
        // By the time the error is told, the action must have stopped running.
        action->addEventListener(ConnectLiveErrorEvent::DID_CONNECT_ERROR_ON_MOVIE_SERVER,
                                 [this] { EXPECT_FALSE(action->running()); });
    }

    /// The addresses that it tries, in their order, up to the outcome.
    QStringList run()
    {
        // Closes the connection of the run before and forgets its notes, but keeps the action.
        LiveServerConnectionManager::movie()->close();
        hosts.asked.clear();
        outcomes.clear();
        action->run();
        EXPECT_TRUE(waitFor([this] { return !outcomes.empty(); }));
        return hosts.asked;
    }

    service::RtmpServer server;
    // Needs the port of the server, so it has to be declared after it. In the same way outcomes
    // has to follow the action it listens to.
    service::PlayedHosts hosts{server.port()};
    std::shared_ptr<ConnectLiveMovieAction> action = make<ConnectLiveMovieAction>();
    testing::Heard outcomes{*action,
                            {ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_MOVIE_SERVER,
                             ConnectLiveErrorEvent::DID_CONNECT_ERROR_ON_MOVIE_SERVER}};
    const QStringList success{ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_MOVIE_SERVER};
    const QStringList failure{ConnectLiveErrorEvent::DID_CONNECT_ERROR_ON_MOVIE_SERVER};
};

TEST_F(ConnectLiveMovieActionTest, beginsWithTheWayThatWorkedLast)
{
    hosts.unreachable = {":1935"};
    EXPECT_EQ(run(), QStringList({"host:1935", "host:80"}));
    EXPECT_EQ(outcomes, success);
    // Port 80 worked last, so it is asked first and 1935 isn't asked at all.
    EXPECT_EQ(run(), QStringList("host:80"));

    hosts.unreachable = {"host"};
    // Run twice, because a failure must not change what is remembered: both times 80 comes before
    // 1935.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(run(), QStringList({"host:80", "host:1935"}));
        EXPECT_EQ(outcomes, failure);
    }
}

TEST_F(ConnectLiveMovieActionTest, doesNotWaitForASilentServer)
{
    int silent = 1;
    server.onAccept = [&](service::Link& link) {
        // The count lets only the first connection fall silent; the next one is answered as usual.
        if (silent-- > 0)
            link.fallSilent();
    };
    action->run();
    // One millisecond before the limit no second address may have been asked. The two that follow
    // carry the action past it, on to port 80.
    letPass(ConnectLiveMovieAction::TIMEOUT_MILLISEC - 1);
    EXPECT_EQ(hosts.asked, QStringList("host:1935"));
    letPass(2);
    EXPECT_EQ(outcomes, success);
    EXPECT_EQ(hosts.asked, QStringList({"host:1935", "host:80"}));

    silent = 1;
    LiveServerConnectionManager::movie()->close();
    action->run();
    // Destroyed in the middle of connecting. Twice the limit is enough for a timer left behind to
    // go off, and outcomes, which isn't cleared here, must still hold just the first success.
    action->destroy();
    letPass(2 * ConnectLiveMovieAction::TIMEOUT_MILLISEC);
    EXPECT_EQ(outcomes, success) << "tells something after its end";
}

}  // namespace
}  // namespace aulivo
