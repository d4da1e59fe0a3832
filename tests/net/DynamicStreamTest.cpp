/*
 * Plays multi-bitrate streams from a test server and checks which one is chosen and when playback
 * moves to a lower or higher one. The fixture opens the relay connection first, because streams
 * are created on an existing one. Then play() records switches in heard, runDry() feigns empty
 * buffers and letPass() spends the time that the switching rules measure. Indexes count from 0 but
 * encoder names from 1, so index 2 is encoder3.
 */
#include "net/video/DynamicStream.h"

#include <gtest/gtest.h>

#include "SeminarNetwork.h"
#include "data/settings/LiveDefine.h"
#include "net/ServerConnectionProxy.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "net/video/DynamicStreamEvent.h"
#include "net/video/DynamicStreamItemCreator.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/object/Error.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

constexpr double minuteMs = 60'000;

Value settings(std::uint32_t relay)
{
    return Value::record({{"fmleStreamPrefix", "encoder"},
                          {"relayServers", Value::list({Value::record({{"type", relay}})})},
                          {"akamaiConfig", Value::record({{"lowBitrateStreamName", "low"},
                                                          {"middleBitrateStreamName", "middle"},
                                                          {"highBitrateStreamName", "high"}})}});
}

class DynamicStreamTest : public ::testing::Test {
protected:
    // The relay must be connected before play() can create a stream. isPublishing is set because a
    // stream does not step up while it is false.
    void SetUp() override
    {
        network.server.application("room");
        LiveDefine::createWithObject(settings(RelayServerType::QUAZEL));
        network.session->bitrates = 3;
        network.session->isPublishing = true;
        LiveServerConnectionManager::relay()->connect(u"rtmp://server.test/room/1"_s);
        ASSERT_TRUE(waitFor([] { return LiveServerConnectionManager::relay()->isConnected(); }));
    }

    // An empty index leaves the starting stream to the code under test. Listeners are attached
    // before play() so that no switch is missed.
    std::shared_ptr<DynamicStream> play(std::optional<std::uint32_t> index = {})
    {
        const auto stream =
            std::dynamic_pointer_cast<DynamicStream>(LiveStreamManager::getInstance()->createDynamicDownStream(index));
        for (const QString& type : {DynamicStreamEvent::DID_SWITCH_UP, DynamicStreamEvent::DID_SWITCH_DOWN})
            stream->addEventListener(type, [this](DynamicStreamEvent& event) { heard.append(event.type()); });
        stream->play("whoever presents");
        return stream;
    }

    // Each round takes a second: three rounds put their empty buffers at 0, 1 and 2 s and return
    // at 3 s.
    void runDry(DynamicStream& stream, int times)
    {
        for (; times > 0; --times) {
            stream.dispatchEvent(make<StatusEvent>(Value::record({{"code", "NetStream.Buffer.Empty"}})));
            letPass(1000);
        }
    }

    /// What the server sends on the client's last stream.
    [[nodiscard]] QString played()
    {
        const auto& streams = network.server.application("room").clients().back()->streams();
        return streams.empty() ? QString() : streams.back()->name();
    }

    testing::SeminarNetwork network;
    QStringList heard;
};

TEST_F(DynamicStreamTest, knowsTheNamesOfAnEncodersStreams)
{
    // Numbered names are cut from the top, fixed ones from the bottom: a wanted 1 leaves encoder1,
    // a wanted 2 leaves middle and high. Five published bitrates are held to the three fixed
    // names, and 0 still yields high there, but nothing in the numbered scheme. A presenter gets
    // numbered names even on AKAMAI.
    const struct {
        std::uint32_t relay;
        std::uint32_t role;
        int published;
        std::optional<int> wanted;
        QStringList names;
    } cases[] = {
        {RelayServerType::QUAZEL, UserData::ROLE_AUDIENCE, 3, {}, {"encoder1", "encoder2", "encoder3"}},
        {RelayServerType::QUAZEL, UserData::ROLE_AUDIENCE, 3, 1, {"encoder1"}},
        {RelayServerType::QUAZEL, UserData::ROLE_AUDIENCE, 0, {}, {}},
        {RelayServerType::AKAMAI, UserData::ROLE_AUDIENCE, 5, {}, {"low", "middle", "high"}},
        {RelayServerType::AKAMAI, UserData::ROLE_AUDIENCE, 3, 2, {"middle", "high"}},
        {RelayServerType::AKAMAI, UserData::ROLE_AUDIENCE, 0, {}, {"high"}},
        {RelayServerType::AKAMAI, UserData::ROLE_PRESENTER, 2, {}, {"encoder1", "encoder2"}},
    };
    for (const auto& [relay, role, published, wanted, names] : cases) {
        LiveDefine::createWithObject(settings(relay));
        network.session->user->role.set(role);
        network.session->bitrates = published;
        const auto item = DynamicStreamItemCreator::create(wanted);
        QStringList created;
        for (const auto& entry : item.playlist())
            created.append(entry.name);
        EXPECT_EQ(created, names) << relay << ' ' << published;
    }
}

TEST_F(DynamicStreamTest, keepsItsPlaylistInOrder)
{
    DynamicStreamItem item;
    for (const double rate : {3, 1, 2})
        item.addStream(QString::number(rate), rate);
    EXPECT_EQ(item.playlist()[0].name, u"1"_s);
    EXPECT_EQ(item.playlist()[2].name, u"3"_s);
    EXPECT_FALSE(item.removeStreamRate(4));
    EXPECT_TRUE(item.removeStreamRate(1));
    EXPECT_EQ(item.playlist()[0].name, u"2"_s);
}

TEST_F(DynamicStreamTest, startsWhereTheUsersRoleSays)
{
    EXPECT_EQ(play()->streamIndex(), 2);
    EXPECT_TRUE(waitFor([&] { return played() == u"encoder3"_s; })) << played().toStdString();
    EXPECT_EQ(play(1)->streamIndex(), 1);
    EXPECT_EQ(play(7)->streamIndex(), 2) << "a CDN may offer fewer than the presenter publishes";

    // An assistant is not served by the relay, so this connection must be open before play() can
    // create a stream for that role.
    LiveServerConnectionManager::streaming()->connect(u"rtmp://server.test/room/1"_s);
    ASSERT_TRUE(waitFor([] { return LiveServerConnectionManager::streaming()->isConnected(); }));
    network.session->user->role.set(UserData::ROLE_ASSISTANT);
    const auto ofHost = play(1);
    EXPECT_EQ(ofHost->streamIndex(), 0);
    EXPECT_FALSE(ofHost->switchable());
    // A stream that is not switchable still takes an explicit index, but running dry does not move
    // it.
    ofHost->setStreamIndex(1);
    runDry(*ofHost, 3);
    EXPECT_EQ(ofHost->streamIndex(), 1);
}

TEST_F(DynamicStreamTest, saysWhenThereIsNothingToPlay)
{
    network.session->bitrates = 0;
    const auto stream = LiveStreamManager::getInstance()->createDynamicDownStream();
    bool isTold = false;
    stream->addEventListener(DynamicStreamEvent::DID_ERROR_TO_PLAY_INVALID_PLAYLIST, [&] { isTold = true; });
    stream->play("presenter");
    EXPECT_TRUE(isTold);
    EXPECT_EQ(dynamic_cast<IDynamicStream&>(*stream).highestIndex(), 0);
}

TEST_F(DynamicStreamTest, stepsDownWhenItRunsDryTooOften)
{
    const auto stream = play();
    // Empty buffers fall at 0, 1, 62 and 63 s, so no minute holds three. The next, at 64 s,
    // completes three with the last two and causes the step.
    runDry(*stream, 2);
    letPass(minuteMs);
    runDry(*stream, 2);
    EXPECT_EQ(stream->streamIndex(), 2) << "never three times within a minute";
    runDry(*stream, 1);
    EXPECT_EQ(heard, QStringList(DynamicStreamEvent::DID_SWITCH_DOWN));
    EXPECT_EQ(network.session->log, QStringList(u"SWITCH_DOWN_MULTIBITRATE encoder3 , _index=2->1"_s));
    EXPECT_TRUE(waitFor([&] { return played() == u"encoder2"_s; }));

    // Nine seconds of empty buffers right after a step cause no second one; three more, past about
    // ten seconds, do.
    runDry(*stream, 9);
    EXPECT_EQ(stream->streamIndex(), 1) << "it had no time to settle yet";
    runDry(*stream, 3);
    EXPECT_EQ(stream->streamIndex(), 0);
    letPass(10'000);
    runDry(*stream, 3);
    EXPECT_EQ(stream->streamIndex(), 0);
    EXPECT_EQ(heard.size(), 2);
}

TEST_F(DynamicStreamTest, stepsUpAfterAQuietMinuteOnTheAir)
{
    const auto stream = play();
    runDry(*stream, 3);
    ASSERT_EQ(stream->streamIndex(), 1);
    // The last empty buffer came at 2 s and runDry() returned at 3 s, so this wait ends 59 s after
    // it.
    letPass(minuteMs - 2000);
    EXPECT_EQ(stream->streamIndex(), 1);
    // Off the air the step up is held back, but the quiet time keeps counting, so a second on the
    // air is then enough.
    network.session->isPublishing = false;
    letPass(minuteMs);
    EXPECT_EQ(stream->streamIndex(), 1);
    network.session->isPublishing = true;
    letPass(1000);
    EXPECT_EQ(stream->streamIndex(), 2);
    EXPECT_EQ(heard.back(), DynamicStreamEvent::DID_SWITCH_UP);
}

TEST_F(DynamicStreamTest, climbsAtOnceWhenItBeginsLow)
{
    const auto stream = play(0);
    letPass(1000);
    EXPECT_EQ(stream->streamIndex(), 0);
    letPass(1000);
    EXPECT_EQ(stream->streamIndex(), 1) << "long ago is more than a minute, however young the process is";
}

TEST_F(DynamicStreamTest, learnsForAllLaterStreamsHowHighItMayGo)
{
    // One fall from 2 can be made good after a minute. The second makes 1 the ceiling for other
    // streams too, so next climbs from 0 and stops there.
    const auto stream = play();
    runDry(*stream, 3);
    letPass(minuteMs);
    ASSERT_EQ(stream->streamIndex(), 2);
    runDry(*stream, 3);
    ASSERT_EQ(stream->streamIndex(), 1);
    const auto next = play(0);
    letPass(5 * minuteMs);
    EXPECT_EQ(stream->streamIndex(), 1);
    EXPECT_EQ(next->streamIndex(), 1);
}

TEST_F(DynamicStreamTest, mayClimbBackToWhereTheSecondOfTwoStepsDownBegan)
{
    // The steps go from 2 to 1 and from 1 to 0, so 1 is the limit however long the quiet lasts.
    const auto stream = play();
    stream->switchDown();
    stream->switchDown();
    ASSERT_EQ(stream->streamIndex(), 0);
    letPass(5 * minuteMs);
    EXPECT_EQ(stream->streamIndex(), 1);
}

TEST_F(DynamicStreamTest, staysClosed)
{
    const auto stream = play(0);
    stream->close();
    heard.clear();
    stream->setStreamIndex(1);
    stream->switchDown();
    EXPECT_EQ(stream->streamIndex(), 1);
    // Back to 0, so that there is room for an unwanted climb during the wait.
    stream->setStreamIndex(0);
    letPass(5 * minuteMs);
    runDry(*stream, 3);
    EXPECT_EQ(stream->streamIndex(), 0);
    EXPECT_TRUE(heard.isEmpty());
    stream->play("whoever presents");
    letPass(2000);
    EXPECT_EQ(stream->streamIndex(), 1) << "it may be played again";
}

}  // namespace
}  // namespace aulivo
