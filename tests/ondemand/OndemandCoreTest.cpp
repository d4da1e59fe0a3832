/*
 * Runs OndemandCore against a played server through entering, playing, losing a connection and
 * leaving. Each test logs in first, because entering works from the settings the login stored, and
 * may then enter repeatedly without another login. Outcomes are heard as events of the core, while
 * the server's own list of clients and calls shows what really was opened, asked for and closed.
 * The scene tests follow the timeline clock from one scene to the next, and the last test leaves
 * at random moments to find whatever stays behind.
 */
#include <random>

#include "data/LiveServerConnectionErrorReason.h"
#include "ondemand/PlayedRecordingTest.h"
#include "ondemand/join/ConnectOndemandEvent.h"
#include "ondemand/join/OndemandViewingLogger.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "ondemand/video/OndemandPresenterVideoComponentModel.h"
#include "service/net/PlayedHosts.h"
#include "support/Usage.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::Heard;
using testing::letPass;
using testing::waitFor;

using OndemandCoreTest = PlayedRecordingTest;

TEST_F(OndemandCoreTest, tellsTheServerWhoWatchesAndWhen)
{
    // Set before entering, because the name travels as "uid" in the arguments of the connection
    // itself.
    OndemandViewingLogger::getInstance()->myUserName = u"Ann"_s;
    ASSERT_TRUE(logsIn());
    ASSERT_EQ(entering(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
    auto& recordings = service.server().application("recordings");
    const auto& session = *recordings.clients().front();
    EXPECT_EQ(session.path(), u"recordings/room1"_s);
    EXPECT_EQ(session.connectArguments().at(0), Value("PLAYER"));
    EXPECT_EQ(session.connectArguments().at(1)["uid"], Value("Ann"));
    OndemandCore::getInstance()->playStart();
    OndemandTimelineManager::getInstance()->pause();
    // Starting and pausing each cause a call, and both have to arrive before their order can be
    // checked.
    ASSERT_TRUE(waitFor([&] { return recordings.calls("callServerMethod").size() == 2; }));
    const Value start = recordings.calls("callServerMethod")[0].at(0);
    EXPECT_EQ(start["type"], Value("start"));
    EXPECT_EQ(start["value"], Value(60));
    EXPECT_EQ(recordings.calls("callServerMethod")[1].at(0)["type"], Value("stop"));
    EXPECT_TRUE(leaves());
    EXPECT_TRUE(waitFor([&] { return connectedClients() == 0; }));
}

TEST_F(OndemandCoreTest, reportsWhyItMayNotEnter)
{
    struct Case {
        const char* script;
        QString outcome;
        std::uint32_t reason;
    };
    using Reason = LiveServerConnectionErrorReason;
    using Failed = ConnectOndemandErrorEvent;
    // "FULL_ONDEMAND" and the licence limit have reasons of their own. Any other refusal, here
    // "FULL", falls back to ERROR_REJECTED, and a connection that ends without an answer is
    // ERROR_CONNECT_FAILED.
    const Case cases[] = {
        {"the recordings refuses connect with FULL_ONDEMAND", Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER,
         Reason::ERROR_REJECTED_FULL},
        {"the recordings refuses connect with License.Limit.Exceeded", Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER,
         Reason::ERROR_REJECTED_LICENSE_LIMIT},
        {"the recordings refuses connect with FULL", Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER,
         Reason::ERROR_REJECTED},
        {"the recordings hangs up at connect", Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER,
         Reason::ERROR_CONNECT_FAILED},
    };
    std::uint32_t reason = 0;
    OndemandCore::getInstance()->addEventListener(Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER,
                                                  [&](const Failed& event) { reason = event.reason; });
    for (const auto& [script, outcome, expectedReason] : cases) {
        // Reset so that a round without an event can't pass with the reason of the round before.
        reason = 0;
        service.play(QString::fromLatin1(script));
        ASSERT_TRUE(logsIn());
        EXPECT_EQ(entering(), outcome) << script;
        EXPECT_EQ(reason, expectedReason) << script;
        EXPECT_TRUE(leaves());
        // A played fault stays until this line, and the next round would otherwise meet two of
        // them.
        service.play("the recordings recovers");
    }
    service::PlayedHosts hosts(service.server().port());
    hosts.unreachable = {u"nowhere"_s};
    // Addresses aren't put back between the rounds, so in the second both servers are out of
    // reach. That the center's error comes then shows that it is tried before the whiteboard.
    for (const auto& [host, outcome] :
         {std::pair("whiteboardFmsAddress", Failed::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER),
          {"centerFmsAddress", Failed::DID_PROTOCOL_ERROR_ON_CENTER_SERVER}}) {
        service.settings().set(host, "nowhere");
        ASSERT_TRUE(logsIn());
        EXPECT_EQ(entering(), outcome);
        // A failure at either of these servers comes before the streaming server, or else closes
        // it again.
        EXPECT_FALSE(Servers::streaming()->isConnected());
    }
}

TEST_F(OndemandCoreTest, endsWithALostConnectionAlsoWhenPlayedAgain)
{
    const auto core = OndemandCore::getInstance();
    Heard told(*core, {OndemandCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_STREAMING_SERVER,
                       DisconnectOndemandEvent::DID_COMPLETE_DISCONNECT_SEMINAR});
    ASSERT_TRUE(logsIn());
    for (int round = 0; round < 2; ++round) {
        ASSERT_EQ(entering(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);  // the second time without a login
        // Playing has to be underway, so that the check at the end of the round shows that the
        // loss stopped the clock.
        core->playStart();
        service.play("the recordings hangs up");
        ASSERT_TRUE(waitFor([&] { return told.size() == 2; }));
        // The disconnection is completed before the loss is told, so whoever hears of the loss
        // finds everything closed already. take() also empties the list for the second round.
        EXPECT_EQ(told.take(), QStringList({DisconnectOndemandEvent::DID_COMPLETE_DISCONNECT_SEMINAR,
                                            OndemandCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_STREAMING_SERVER}));
        EXPECT_FALSE(OndemandTimelineManager::getInstance()->isPlaying());
    }
}

TEST_F(OndemandCoreTest, showsTheServerThatItIsStillThereUntilItLeaves)
{
    ASSERT_TRUE(logsIn());
    ASSERT_EQ(entering(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
    const auto pings = [&] { return service.server().application("recordings").calls("ping").size(); };
    letPass(60'000);
    EXPECT_EQ(pings(), 2U);
    OndemandCore::getInstance()->runDisconnect();
    // As long again as the time that brought two pings, so a timer that went on after leaving
    // would raise the count.
    letPass(60'000);
    EXPECT_EQ(pings(), 2U);
}

TEST_F(OndemandCoreTest, takesTheStreamsFromACdnThatLetsItIn)
{
    const service::PlayedHosts hosts(service.server().port());  // CDNs are looked for at the usual ports only
    auto& cdn = service.server().application("cdn");
    // The address alone isn't enough to reach the played CDN: PlayedHosts has to stand in for the
    // name, and the application name has to match the one registered on the server.
    service.settings().set("streamFmsAddress", "cdn.test");
    service.settings().set("streamApplicationName", "cdn");
    service.settings().set("streamInstanceName", "recorded");
    ASSERT_TRUE(logsIn());
    ASSERT_EQ(entering(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
    EXPECT_TRUE(Servers::cdnStreaming()->isConnected());
    const Heard lost(*OndemandCore::getInstance(),
                     {OndemandCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_CDN_STREAMING_SERVER});
    service.play("the cdn hangs up");
    EXPECT_TRUE(waitFor([&] { return !lost.isEmpty(); }));
    // Losing the CDN ends the whole session, so the recording's own server is left as well.
    EXPECT_FALSE(Servers::streaming()->isConnected());

    // Lets in the connection that brings arguments, by which the core tries whether the CDN is
    // there, and refuses the one without. The try succeeds and the real connection fails, and the
    // core must then take the streams from the recording's own server.
    cdn.admit = [](const service::RtmpPeer& client) {
        const bool onlyTries = !client.connectArguments().empty();
        if (!onlyTries)
            throw service::Refusal{Value::record()};
    };
    ASSERT_EQ(entering(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
    EXPECT_FALSE(Servers::cdnStreaming()->isConnected());
    EXPECT_TRUE(Servers::streaming()->isConnected());
}

TEST_F(OndemandCoreTest, playsTheVariantsOfTheWantedFileWhateverTheOthersAreCalled)
{
    const service::PlayedHosts hosts(service.server().port());
    service::RecordedSeminar seminar;
    // "anna_1" is the beginning of "anna_10", and the variants add "_240" to such names. A search
    // by beginning alone would mix up the files of the two; the scene wants the second one.
    seminar.presenter = {{"anna_1", 60}, {"anna_10", 60}};
    seminar.resolutions = {240};
    seminar.scene(60).presents(0, u"Anna"_s, 1);
    service.library().add(u"alike"_s, seminar,
                          Value::record({{"streamFmsAddress", "cdn.test"},
                                         {"streamApplicationName", "recordings"},
                                         {"streamInstanceName", "streams"}}));
    ASSERT_TRUE(logsIn(u"alike"_s));
    ASSERT_EQ(entering(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
    const auto presenter = make<OndemandPresenterVideoComponentModel>();
    OndemandCore::getInstance()->playStart();
    // Collects the streams of all clients, so the comparison below also fails if another stream is
    // opened beside the right one.
    const auto played = [this] {
        QStringList names;
        for (const auto& client : service.server().application("recordings").clients()) {
            for (const auto& stream : client->streams())
                names.append(stream->name());
        }
        return names;
    };
    // A stream exists before it is told what to play, and until then its name is empty.
    EXPECT_TRUE(waitFor([&] { return !played().isEmpty() && !played().front().isEmpty(); }));
    EXPECT_EQ(played(), QStringList("qbox/anna_10_240"));
    presenter->destroy();
}

/// As when the network is away.
TEST_F(OndemandCoreTest, playsAsWasChosenBeforeThereWasAStream)
{
    const service::PlayedHosts hosts(service.server().port());
    service::RecordedSeminar seminar;
    seminar.presenter = {{"anna", 60}};
    seminar.resolutions = {240, 360};
    seminar.scene(60).presents(0, u"Anna"_s);
    service.library().add(u"variants"_s, seminar,
                          Value::record({{"streamFmsAddress", "cdn.test"},
                                         {"streamApplicationName", "recordings"},
                                         {"streamInstanceName", "streams"}}));
    ASSERT_TRUE(logsIn(u"variants"_s));
    ASSERT_EQ(entering(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
    const auto presenter = make<OndemandPresenterVideoComponentModel>();
    // The limit is set and lifted before the choice of 360, so only that choice may count once a
    // stream exists.
    presenter->setResolutionLimit(240);
    presenter->clearResolutionLimit();
    presenter->switchToStreamResolution(360);
    OndemandCore::getInstance()->playStart();
    ASSERT_TRUE(waitFor([&] { return presenter->canUseAdaptiveBitrate(); }));
    EXPECT_EQ(presenter->currentResolution(), 360);
    EXPECT_TRUE(presenter->manualSwitchMode()) << "it stays so";

    const auto define = OndemandDefine::getInstance();
    // Without a protocol the presenter falls back to the plain file, which has no variants to
    // switch between. The old value is kept to be put back further down.
    const QString protocol = std::exchange(define->streamServerProtocol, {});
    presenter->renewStream();
    ASSERT_TRUE(waitFor([&] { return !presenter->canUseAdaptiveBitrate(); }));
    // Lifting the limit again while the plain file plays does not bring back the earlier 360: the
    // renewed stream starts at 240.
    presenter->setResolutionLimit(240);
    presenter->clearResolutionLimit();
    define->streamServerProtocol = protocol;
    presenter->renewStream();
    ASSERT_TRUE(waitFor([&] { return presenter->canUseAdaptiveBitrate(); }));
    EXPECT_EQ(presenter->currentResolution(), 240) << "the plain file was shown without limit anyway";
    presenter->destroy();
}

class SceneStepTest : public PlayedRecordingTest {
protected:
    /// Plays the end of the first scene played; the next one is due 300 ms later.
    void endScene()
    {
        service::RecordedSeminar seminar;
        // Scenes last 1, 10 and 1 seconds and are played as 2, 1, 0. The first to be played ends
        // soon, the next is long enough to seek in and the last one finishes the recording.
        seminar.scene(1);
        seminar.scene(10);
        seminar.scene(1);
        seminar.order = {2, 1, 0};
        service.library().add(u"scenes"_s, seminar, Value::record({{"sceneReplayDuration", 300}}));
        ASSERT_TRUE(logsIn(u"scenes"_s));
        ASSERT_EQ(entering(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
        OndemandCore::getInstance()->playStart();
        ASSERT_EQ(clock->currentScene(), 2);
        // Returns as soon as the end of scene 2 is heard, so the 300 ms until the next scene have
        // only just begun.
        const Heard ends(*clock, {OndemandTimelineManagerEvent::DID_COMPLETE_PLAY_SCENE});
        ASSERT_TRUE(waitFor([&] { return !ends.isEmpty(); }));
    }

    std::shared_ptr<OndemandTimelineManager> clock = OndemandTimelineManager::getInstance();
};

TEST_F(SceneStepTest, goesOnToTheNextSceneInOrder)
{
    endScene();
    EXPECT_EQ(clock->currentScene(), 2);
    // 299 ms is one short of the 300 in the settings, and the next single millisecond must bring
    // scene 1.
    letPass(299);
    EXPECT_EQ(clock->currentScene(), 2);
    letPass(1);
    ASSERT_TRUE(clock->currentScene() == 1 && clock->isPlaying());
    const Heard finished(*OndemandCore::getInstance(), {OndemandCoreEvent::DID_FINISH_PLAY_CONTENTS});
    // Scene 0 is the last in the order and lasts 1000 ms, so from 900 only 100 ms are left until
    // the recording is finished.
    clock->changeScene(0, 900);
    EXPECT_TRUE(waitFor([&] { return !finished.isEmpty(); }, 1000));
}

TEST_F(SceneStepTest, givesWayToWhateverTheViewerDoesMeanwhile)
{
    endScene();
    clock->pause();  // the client goes to the background
    // Longer than the 300 ms, so a step that pausing didn't call off would have changed the scene
    // by now.
    letPass(500);
    EXPECT_FALSE(clock->isPlaying());
    EXPECT_EQ(clock->currentScene(), 2);
    clock->start();  // ends the scene again
    EXPECT_TRUE(waitFor([&] { return clock->currentScene() == 1; }, 1000));
    // One millisecond before its end, scene 2 ends almost at once and a new step to scene 1 is
    // pending.
    clock->changeScene(2, 999);
    ASSERT_TRUE(waitFor([&] { return !clock->isPlaying(); }));
    // The viewer picks the very scene that the pending step leads to, so the scene's number
    // couldn't show whether the step still happened. The time does: it must go on from 8000
    // instead of being set back.
    clock->changeScene(1, 8000);
    letPass(500);
    EXPECT_GT(clock->currentTime(), 8000);
}

TEST_F(SceneStepTest, endsWithTheRecording)
{
    endScene();
    // Leaves while the next scene is due, and 500 ms is enough for a step that was still pending
    // to start the clock again.
    ASSERT_TRUE(leaves());
    letPass(500);
    EXPECT_FALSE(clock->isPlaying());
}

TEST_F(OndemandCoreTest, opensNothingAfterItWasLeftOnAnEvent)
{
    ASSERT_TRUE(logsIn());
    const auto core = OndemandCore::getInstance();
    // Events from the first server connection to the completed loading, so that the core is left
    // once with each stage just reached. The login before the loop serves all rounds.
    for (const QString& step :
         {ConnectOndemandEvent::DID_PROTOCOL_COMPLETE_ON_CENTER_SERVER,
          ConnectOndemandEvent::DID_PROTOCOL_COMPLETE_ON_WHITEBOARD_SERVER,
          OndemandCoreEvent::DID_CONNECT_TO_STREAMING_SERVER,
          ConnectOndemandEvent::DID_CONNECT_COMPLETE_ON_STREAMING_SERVER,
          OndemandCoreEvent::DID_CONNECT_TO_ONDEMAND_SERVER, OndemandLoadDataProgressEvent::DID_CHANGE_PROGRESS,
          OndemandCoreEvent::DID_COMPLETE_ONDEMAND}) {
        // Holds this round's listener. One that outlived its round would leave at its earlier
        // step, and the later steps would never be heard.
        const auto viewer = make<Object>();
        bool hasLeft = false;
        core->addEventListener(step, {viewer.get(), [&] {
                                          hasLeft = true;
                                          // Called from inside the core's own event, so the core
                                          // must notice on return that it was left and not open
                                          // what comes next.
                                          core->runDisconnect();
                                      }});
        core->run();
        ASSERT_TRUE(waitFor([&] { return hasLeft; })) << step.toStdString();
        letPass(50);
        EXPECT_EQ(connectedClients(), 0) << step.toStdString();
    }
}

TEST_F(OndemandCoreTest, canBeLeftAtEveryStepAgainAndAgain)
{
    std::mt19937 random(11);  // failures must come back
    // Includes both ends: upTo(3) gives 0 to 3, so upTo(3) == 0 holds about one time in four.
    const auto upTo = [&](int most) { return std::uniform_int_distribution(0, most)(random); };
    const QStringList faults = {"the recordings hangs up at connect",
                                "the recordings falls silent at connect",
                                "the recordings hangs up at getFsoDatas",
                                "the recordings falls silent at getFsoDatas",
                                "the recordings refuses getFsoDatas with NO",
                                "the recordings refuses connect with FULL_ONDEMAND",
                                "the recordings recovers"};
    const auto core = OndemandCore::getInstance();
    Heard lost(*core, {OndemandCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_STREAMING_SERVER,
                       OndemandCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_CDN_STREAMING_SERVER});
    // What the server remembers of past clients and calls would grow with every round and be
    // mistaken for growth of the client.
    service.server().setKeepsHistory(false);
    std::optional<testing::Usage> before;
    ASSERT_TRUE(logsIn());
    for (int round = 0; round < 200; ++round) {
        // The first hundred rounds let whatever is created once settle. Only the second hundred
        // are measured.
        if (round == 100)
            before.emplace();
        service.play(faults[upTo(static_cast<int>(faults.size()) - 1)]);
        core->run();
        // The condition below is asked once a turn and counts down to 0, so the core is left
        // anywhere from right after run() to well past the end of loading.
        int turns = upTo(40);  // of the event loop; entering takes about thirty
        (void)waitFor([&] { return turns-- == 0; });
        // There is something to play only if loading got as far as the video data.
        if (OndemandData::getInstance()->videoData)
            core->playStart();
        if (upTo(3) == 0)
            core->run();  // started again at once
        // A fault may rightly have been told as a loss before this. From here on only leaving
        // itself could cause one, and it mustn't.
        lost.clear();
        ASSERT_TRUE(leaves()) << round;
        // Takes back this round's fault, so that a server that fell silent can close its side and
        // the next round starts with a working one.
        service.play("the recordings recovers");
        letPass(5);
        ASSERT_TRUE(waitFor([&] { return connectedClients() == 0; })) << round;
        EXPECT_TRUE(lost.isEmpty());
        EXPECT_FALSE(Servers::streaming()->isConnected() || Servers::center()->isConnected());
    }
    // Connections to this application close on their own time and would otherwise still be counted
    // in the usage.
    ASSERT_TRUE(waitFor([&] { return connectedClients(u"p_Check"_s) == 0; }));
    letPass(50);
    before->expectNoGrowth(200'000, 5);
}

}  // namespace
}  // namespace aulivo
