/*
 * Checks how streams for watching are created: on which connection, with how much buffer, and what
 * becomes of them when the connection or the seminar ends. The user's role in the test session
 * drives the choice of connection and the buffering, so tests change the role and create another
 * stream. The manager is a shared instance that is replaced when the seminar is left, which is why
 * most calls fetch it again.
 */
#include "net/video/LiveStreamManager.h"

#include <gtest/gtest.h>

#include "SeminarNetwork.h"
#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/media/streams/PublishStream.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

class LiveStreamManagerTest : public ::testing::Test {
protected:
    void SetUp() override
    {
        network.server.application("room");
        LiveDefine::createWithObject(Value::record({{"additionalBufferTime", 2}}));
    }

    static void connect(const std::shared_ptr<LiveServerConnectionManager>& server)
    {
        server->connect(u"rtmp://server.test/room/1"_s);
        ASSERT_TRUE(waitFor([&] { return server->isConnected(); }));
    }

    /// The connection that a new stream for watching is made on; 0: none.
    static std::uint32_t watchingOn(bool movie = false)
    {
        const auto manager = LiveStreamManager::getInstance();
        const auto server = manager->getServerConnectionByNetStream(manager->createDownStream(movie));
        return server ? server->id() : 0;
    }

    testing::SeminarNetwork network;
};

TEST_F(LiveStreamManagerTest, choosesTheConnectionByTheUsersRole)
{
    std::uint32_t missing = 0;
    LiveStreamManager::getInstance()->addEventListener(LiveStreamManager::DID_ERROR_CREATION_WHILE_DISCONNECT,
                                                       [&](Event& event) { missing = event.value().toUInt32(); });
    // With nothing connected, creation fails and the event names the connection that was needed.
    EXPECT_EQ(watchingOn(), 0);
    EXPECT_EQ(missing, ConnectionType::RELAY);
    connect(LiveServerConnectionManager::relay());
    EXPECT_EQ(watchingOn(), ConnectionType::RELAY);
    // A speaker makes do with the relay while there is no streaming connection, and moves to
    // streaming once it is open. An assistant gets no stream until then.
    network.session->user->role.set(UserData::ROLE_SPEAKER);
    EXPECT_EQ(watchingOn(), ConnectionType::RELAY);
    network.session->user->role.set(UserData::ROLE_ASSISTANT);
    EXPECT_EQ(watchingOn(), 0) << "never a relay for hosts";
    EXPECT_EQ(missing, ConnectionType::STREAMING);

    connect(LiveServerConnectionManager::streaming());
    EXPECT_EQ(watchingOn(), ConnectionType::STREAMING);
    network.session->user->role.set(UserData::ROLE_SPEAKER);
    EXPECT_EQ(watchingOn(), ConnectionType::STREAMING);
    // A movie needs yet another connection: relay and streaming are both open here and neither is
    // used.
    EXPECT_EQ(watchingOn(true), 0);
    EXPECT_TRUE(LiveStreamManager::getInstance()->createUpStream());
}

TEST_F(LiveStreamManagerTest, givesThoseWhoOnlyWatchMoreTimeToBuffer)
{
    connect(LiveServerConnectionManager::relay());
    const auto stream = LiveStreamManager::getInstance()->createDownStream();
    // The basic 0.3 s plus the additional 2 s from the settings give 2.3 s, and the maximum lies
    // 0.5 s above. Passing false as the second argument leaves the addition out.
    EXPECT_DOUBLE_EQ(stream->bufferTime(), 2.3);
    EXPECT_DOUBLE_EQ(stream->maxBufferTime(), 2.8);
    EXPECT_DOUBLE_EQ(LiveStreamManager::getInstance()->createDownStream(false, false)->bufferTime(), 0.3);
    network.session->user->role.set(UserData::ROLE_SPEAKER);
    LiveDefine::createWithObject(Value::record({{"additionalBufferTime", 2}, {"defaultBufferTime", "2.5"}}));
    // For a speaker the configured 2.5 s stand alone; adding the 2 s would give 4.5.
    EXPECT_DOUBLE_EQ(LiveStreamManager::liveAdjustedBufferTime(), 2.5);
}

TEST_F(LiveStreamManagerTest, leavesOutWhatComesLateOnlyForThoseWhoTalkWithOthers)
{
    connect(LiveServerConnectionManager::relay());
    auto& presenter = network.server.application("room").stream("presenter");
    const auto heldAfterAStall = [&](std::uint32_t role) {
        network.session->user->role.set(role);
        const auto stream = LiveStreamManager::getInstance()->createDownStream();
        stream->play("presenter");
        EXPECT_TRUE(waitFor([&] { return !presenter.players().empty(); }));
        // Sends 300 packets stamped 0 to 5980 ms in one burst, as if six seconds had been held up
        // on the way. An audience member keeps over 5 s of it, a speaker less than 1 s.
        for (std::uint32_t ms = 0; ms < 6000; ms += 20)
            presenter.send({.type = RtmpMessage::Type::Audio, .timestamp = ms, .body = "sound"});
        letPass(500);
        const double held = stream->bufferLength();
        stream->close();
        // The player must be gone before the next run, whose wait for a player would otherwise be
        // met by this one.
        EXPECT_TRUE(waitFor([&] { return presenter.players().empty(); }));
        return held;
    };
    EXPECT_GT(heldAfterAStall(UserData::ROLE_AUDIENCE), 5);
    EXPECT_LT(heldAfterAStall(UserData::ROLE_SPEAKER), 1);
}

TEST_F(LiveStreamManagerTest, missesWhatIsAwaitedThoughOtherStreamsRest)
{
    connect(LiveServerConnectionManager::relay());
    auto& room = network.server.application("room");
    const auto play = [&](const QString& name) {
        const auto stream = LiveStreamManager::getInstance()->createDownStream();
        stream->play(name);
        EXPECT_TRUE(waitFor([&] {
            // Sends again on each poll, because sound sent before the server has registered the
            // player would be lost.
            room.stream(name).send({.type = RtmpMessage::Type::Audio, .body = "sound"});
            return stream->arrivesSinceMs() > 0;
        }));
        return stream;
    };
    const auto presenter = play(u"presenter"_s);
    const auto speaker = play(u"speaker"_s);
    // With audio and video both turned off, silence on this stream is expected and must not hide
    // that the presenter's has stopped.
    speaker->receiveAudio(false);
    speaker->receiveVideo(false);
    double silence = 0;
    // Nothing is sent during these ten seconds, so the last reading should be about 10; the
    // tolerance covers the time spent before the loop.
    for (int second = 0; second < 10; ++second) {
        letPass(1000);
        silence = LiveStreamManager::secondsOfSilence(ConnectionType::RELAY);
    }
    EXPECT_NEAR(silence, 10, 1.5);
}

TEST_F(LiveStreamManagerTest, closesItsStreamsWithTheirConnectionAndWithTheSeminar)
{
    const auto relay = LiveServerConnectionManager::relay();
    const auto manager = LiveStreamManager::getInstance();
    connect(relay);
    const auto lost = manager->createDownStream();
    relay->close();
    // The stream object still exists here, but the manager has forgotten it along with its
    // connection.
    EXPECT_FALSE(manager->getServerConnectionByNetStream(lost));

    connect(relay);
    const auto left = manager->createDownStream();
    left->play("presenter");
    const auto& peer = *network.server.application("room").clients().back();
    // Waits until the play request has reached the server. Otherwise the final check for no
    // players could pass before there had been any.
    ASSERT_TRUE(waitFor([&] { return peer.streams().size() == 1 && !peer.streams()[0]->name().isEmpty(); }));
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(
        SeminarSDKNotificationNames::nWillDisconnectSeminar, {});
    EXPECT_FALSE(manager->getServerConnectionByNetStream(left));
    // Leaving the seminar also retires the manager, so a reference kept from before no longer is
    // the shared instance.
    EXPECT_NE(LiveStreamManager::getInstance(), manager);
    EXPECT_TRUE(waitFor([&] { return network.server.application("room").stream("presenter").players().empty(); }));
}

}  // namespace
}  // namespace aulivo
