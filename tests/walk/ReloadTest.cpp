/*
 * Checks that a presenter goes on being heard or seen, or soon is again, when the user reloads,
 * the line is slow, or an edge or a CDN stops sending. Scripts and the server's own streams bring
 * about the trouble; the outcome is read in the client from the play stream of the presenter or
 * desktop, and at the server from the players, clients and calls it counts. The time limits are
 * part of what is checked, so they can't be widened without weakening a test. Many tests first let
 * some seconds pass, so that the trouble meets a stream that is already running.
 */
#include <gtest/gtest.h>

#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "components/video/MobileVideoPlayModeManager.h"
#include "foundation/LiveCore.h"
#include "foundation/video/LiveStreamObserverManager.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"
#include "service/media/Camera.h"
#include "service/rtmp/LiveStream.h"
#include "service/rtmp/PeerStream.h"
#include "service/rtmp/RtmpPeer.h"
#include "skins/SkinConst.h"
#include "support/Heard.h"
#include "support/waitFor.h"
#include "walk/Guest.h"

namespace aulivo::testing {
namespace {

/// A room in which a presenter is heard, and mostly seen.
class WatchedPresenter : public ::testing::Test {
protected:
    // Asked anew at each call, because a reload puts another stream into the model. Tests keep the
    // former pointer and compare it with this one to learn whether the new stream has taken over.
    static std::shared_ptr<PlayStream> stream() { return VideoPlayModeManager::presenterVideoModel()->ns(); }
    static bool isHeard()
    {
        // No stream at all counts as silence, so this can be asked at any time, also during an
        // exchange.
        return stream() && stream()->state() == PlayStream::State::There && stream()->volume() > 0;
    }

    /// The longest time without sound while so much time passes.
    static double longestSilence(double forSeconds)
    {
        constexpr double stepMs = 100;
        double longest = 0;
        double present = 0;
        for (double passedMs = 0; passedMs < forSeconds * 1000; passedMs += stepMs) {
            letPass(stepMs);
            // One heard sample ends a silence. With steps of 100 ms, two silent samples, a heard
            // one and another silent one give 0.1, 0.2, 0 and 0.1, so the longest is 0.2 seconds;
            // a gap between two samples goes unnoticed.
            present = isHeard() ? 0 : present + stepMs / 1000;
            longest = std::max(longest, present);
        }
        return longest;
    }

    /// Who has neither camera nor microphone, and sends only what a test does in her place.
    void watchSilentAnna()
    {
        // What she lacks is said before she presents, so her stream is empty from its beginning.
        client.play("Anna has no camera\nAnna has no microphone\nAnna presents");
        client.enterRoom();
        client.showPeople();
    }
    /// Until it is dropped.
    [[nodiscard]] std::shared_ptr<service::MovieLoop> annasVoice()
    {
        // The stream is looked up for each message through the fixture, so the loop must not
        // outlive it. Resetting the returned pointer is how the tests begin a pause.
        const auto send = [this](const RtmpMessage& sound) { sentByAnna("center").send(sound); };
        return make<service::MovieLoop>(service::TestMovie{.videoCodec = {}}, send);
    }

    /// The center takes it, a relay passes it on.
    [[nodiscard]] service::LiveStream& sentByAnna(const QString& by = u"relay"_s)
    {
        // The name is the same everywhere: tests send at the center, and count or drop viewers at
        // the relay.
        const QString name = client.seminar.center().person("Anna").publishId;
        return client.seminar.server().application(by).stream(name);
    }
    /// The service knows the next one.
    void loseEdge(int number)
    {
        client.play(
            u"the edge 127.0.0.%1 sends no stream\nthe service recommends the edge 127.0.0.%2"_s.arg(number).arg(
                number + 1));
        // Takes every stream of the client that connected last, so voice, desktop and all bitrates
        // are lost together. Somebody must be connected to the relay by then.
        auto& relay = client.seminar.server().application("relay");
        for (const auto& sent : relay.clients().back()->streams())
            relay.stream(sent->name()).loseViewers();
    }
    [[nodiscard]] std::size_t troubles()
    {
        return client.seminar.server().application("center").calls("noticeStreamingTrouble").size();
    }

    Guest client;
};

TEST_F(WatchedPresenter, isHeardWhileTheUserReloadsOnASlowLine)
{
    client.play("Anna presents");
    client.enterRoom();
    client.showPeople();
    client.play("the relay slows down to 500 kbit/s");
    letPass(15'000);
    // Taps are 200 ms apart, so with two or five of them the next reload comes while the one
    // before may still be under way.
    for (const int taps : {1, 2, 5}) {
        SCOPED_TRACE(taps);
        const auto before = stream();
        for (int tap = 0; tap < taps; ++tap) {
            client.tap(SkinConst::ReloadButtonSkin());
            letPass(200);
        }
        // The old stream has to go on until the new one can be heard; dropping it first would
        // leave a longer gap on this line.
        EXPECT_LE(longestSilence(20), 1.5);
        EXPECT_NE(stream(), before);
        EXPECT_EQ(sentByAnna().players().size(), 1) << "the old one has gone";
    }
    // A slow line is no fault of the edge, so none may have been put on the list.
    EXPECT_EQ(LiveStreamObserverManager::ownEdgeBlackList(), QStringList());
}

TEST_F(WatchedPresenter, isMadeAnewAlsoWhereTheLineDoesNotCarryTwoStreams)
{
    client.play("Anna presents");
    client.enterRoom();
    client.showPeople();
    client.play("the network slows down to 200 kbit/s");
    letPass(20'000);
    const auto before = stream();
    client.tap(SkinConst::ReloadButtonSkin());
    // The silence isn't measured here, unlike on the faster line above. It is enough that the new
    // stream takes over within 25 seconds and the old one leaves the relay.
    EXPECT_TRUE(waitFor([&] { return stream() != before; }, 25'000));
    EXPECT_TRUE(isHeard());
    EXPECT_TRUE(waitFor([&] { return sentByAnna().players().size() == 1; }));
}

TEST_F(WatchedPresenter, mayHideWhileTheUserReloads)
{
    client.play("Anna presents");
    client.enterRoom();
    client.showPeople();
    // Two moments of the exchange at which she may vanish; the ten seconds before each reload let
    // the round before it settle.
    for (const double afterMs : {400, 700}) {
        SCOPED_TRACE(afterMs);
        letPass(10'000);
        client.tap(SkinConst::ReloadButtonSkin());
        letPass(afterMs);
        client.play("Anna hides");
        EXPECT_TRUE(waitFor([&] { return sentByAnna().players().size() == 1; })) << "one of them would stay for ever";
        client.play("Anna appears");
    }
}

TEST_F(WatchedPresenter, mayHaveLostTheCameraWhenTheUserReloads)
{
    client.play("Anna presents");
    client.enterRoom();
    client.showPeople();
    letPass(5000);
    // Set at the relay without a script, so sound goes on while pictures end. An exchange that
    // waited for a first picture would never be finished.
    sentByAnna().hasPictures = false;
    letPass(1000);
    const auto before = stream();
    client.tap(SkinConst::ReloadButtonSkin());
    EXPECT_LE(longestSilence(30), 1);
    EXPECT_NE(stream(), before);
    EXPECT_EQ(sentByAnna().players().size(), 1);
}

TEST_F(WatchedPresenter, isHeardAgainByWhoOnlyListensWhenAnEdgeHasLostTheStream)
{
    client.play("Anna presents");
    client.enterRoom();
    MobileVideoPlayModeManager::getInstance()->setAppReceiveVideo(false);
    // The stream is lost once when it is young and once when it has run for a while, and both must
    // be noticed equally soon.
    for (const double afterSeconds : {5, 40}) {
        SCOPED_TRACE(afterSeconds);
        ASSERT_TRUE(waitFor(isHeard));
        letPass(afterSeconds * 1000);
        sentByAnna().loseViewers();
        // Lets the reserve run out. Otherwise the wait below could be satisfied by sound that had
        // come before the loss.
        letPass(3000);
        EXPECT_FALSE(isHeard());
        EXPECT_TRUE(waitFor(isHeard, 15'000));
    }
}

/// What comes of others goes on without a break.
TEST_F(WatchedPresenter, isHeardAgainBesideADesktopWhenAnEdgeHasLostOnlyTheVoice)
{
    client.play("Anna presents");
    client.enterRoom();
    client.play("Anna shares a desktop");
    ASSERT_TRUE(waitFor(isHeard));
    letPass(10'000);
    // Counts from here on, so requests made while entering the room don't matter.
    const testing::Heard refreshes(*LiveCore::getInstance(), {LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS});
    sentByAnna().loseViewers();
    letPass(3000);
    EXPECT_FALSE(isHeard());
    EXPECT_TRUE(waitFor(isHeard, 12'000));
    // The voice has to come back by itself; a refresh of all streams would interrupt the desktop
    // as well.
    EXPECT_EQ(refreshes.size(), 0);
}

TEST_F(WatchedPresenter, isFollowedToAnotherEdgeWhateverTheUserLooksAt)
{
    client.play(R"(
        the edge 127.0.0.1 sends no stream
        the service recommends the edge 127.0.0.2
        Anna presents
    )");
    client.enterRoom();
    MobileVideoPlayModeManager::getInstance()->setAppReceiveVideo(false);
    EXPECT_TRUE(waitFor(isHeard, 19'000)) << "who only listens";

    MobileVideoPlayModeManager::getInstance()->setAppReceiveVideo(true);
    client.play("Anna shares a desktop");
    const auto desktop = [] { return VideoPlayModeManager::sharingVideoModel()->ns(); };
    ASSERT_TRUE(waitFor([&] { return desktop() && desktop()->pictures()->picture(); }));
    loseEdge(2);
    const auto lost = desktop();
    // The lost stream may still hold its last picture, so only a different stream with a picture
    // counts.
    EXPECT_TRUE(waitFor([&] { return desktop() && desktop() != lost && desktop()->pictures()->picture(); }, 19'000));
}

/// One of them after the other would be tried, while each is as dead.
TEST_F(WatchedPresenter, isFollowedToAnotherEdgeAlsoWithSeveralBitrates)
{
    client.play("Anna presents with an encoder");
    client.enterRoom();
    client.showPeople();
    ASSERT_TRUE(waitFor(isHeard));
    letPass(40'000);
    loseEdge(1);
    letPass(3000);
    EXPECT_FALSE(isHeard());
    EXPECT_TRUE(waitFor(isHeard, 16'000));
}

/// Edges were left in vain before there was anything to hear.
TEST_F(WatchedPresenter, isSoonFollowedToAnotherEdgeAlsoAfterALongSilenceInTheBeginning)
{
    client.play("the service recommends the edge 127.0.0.2");
    watchSilentAnna();
    letPass(100'000);
    // Sends in Anna's place for as long as this object lives, hence the named variable that lasts
    // to the end of the test.
    const service::Camera camera({}, sentByAnna("center"));
    ASSERT_TRUE(waitFor(isHeard));
    letPass(30'000);
    // The edge recommended at the beginning is the one to silence, as the client has had 100
    // seconds to go there.
    loseEdge(2);
    letPass(3000);
    EXPECT_FALSE(isHeard());
    EXPECT_TRUE(waitFor(isHeard, 16'000));
}

/// Without a camera, and with a microphone that sends nothing in pauses.
TEST_F(WatchedPresenter, mayPauseWithoutAnyTrouble)
{
    watchSilentAnna();
    const testing::Heard refreshes(*LiveCore::getInstance(), {LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS});
    // Neither a short nor a very long pause may look like a lost stream. The counts are taken
    // after the last round, so a single request in any of them fails the test.
    for (const double pauseSeconds : {7, 24, 200}) {
        SCOPED_TRACE(pauseSeconds);
        auto microphone = annasVoice();
        EXPECT_TRUE(waitFor(isHeard, 2000));
        letPass(8000);
        microphone.reset();
        letPass(pauseSeconds * 1000);
    }
    EXPECT_EQ(refreshes.size(), 0);
    EXPECT_EQ(troubles(), 0);
}

/// A word would be lost if they went on just then: the new stream begins a little later.
TEST_F(WatchedPresenter, isKeptWhileAllIsMadeAnewInAPause)
{
    watchSilentAnna();
    auto microphone = annasVoice();
    ASSERT_TRUE(waitFor(isHeard));
    letPass(5000);
    microphone.reset();
    letPass(4000);
    const auto before = stream();
    // Called directly instead of by the button: here all streams are renewed without the user's
    // doing.
    LiveCore::getInstance()->startRefreshStreams();
    letPass(1000);
    // The exchange waits while she is silent, so the old stream is still the current one a second
    // later.
    EXPECT_EQ(stream(), before);
    microphone = annasVoice();
    // Once she speaks, sound and the new stream must both be there within a second.
    EXPECT_TRUE(waitFor([&] { return isHeard() && stream() != before; }, 1000));
    EXPECT_TRUE(waitFor([&] { return sentByAnna().players().size() == 1; }));
}

/// Much of it has come by then, and is still to be heard.
TEST_F(WatchedPresenter, isHeardToTheEndWhereTheUserReloadsSoonAfterASentence)
{
    client.play("the setting additionalBufferTime is 5");
    watchSilentAnna();
    letPass(5000);
    auto microphone = annasVoice();
    letPass(4000);
    microphone.reset();
    letPass(2000);
    // Six seconds have passed since her first word. With five in reserve only about one has been
    // played, so some three of her four seconds are still to come.
    client.tap(SkinConst::ReloadButtonSkin());
    ASSERT_TRUE(waitFor(isHeard, 1000));
    // Passes only if no silence turns up in two whole seconds, which the rest of the sentence is
    // long enough to fill.
    EXPECT_FALSE(waitFor([] { return !isHeard(); }, 2000));
}

/// As over a satellite: something near the client accepts connections at once, while answers take their time.
TEST_F(WatchedPresenter, mayPauseOverALongLineWhileTheUserReloads)
{
    watchSilentAnna();
    client.seminar.server().line().slowDown(400'000);
    client.seminar.server().line().setLength(300);
    letPass(60'000);
    // Eight reloads, 6.1 seconds apart, keep the client connecting anew for some 49 seconds while
    // nothing is said.
    for (int tap = 0; tap < 8; ++tap) {
        client.tap(SkinConst::ReloadButtonSkin());
        letPass(6100);
    }
    // Connections given up on the way must be closed, and a slow answer must not leave a second
    // one open beside the first.
    for (const char* name : {"relay", "whiteboard"})
        EXPECT_EQ(client.seminar.server().application(name).clients().size(), 1) << name;
}

/// The relay has answered early in the pause that it is there.
TEST_F(WatchedPresenter, isHeardAgainWhereTheWayToTheRelayIsLostInAPause)
{
    watchSilentAnna();
    // The first round leaves it to the client to find out, the second lets the user reload, and so
    // has 5 seconds instead of 25.
    for (const bool doesReload : {false, true}) {
        SCOPED_TRACE(doesReload);
        auto microphone = annasVoice();
        ASSERT_TRUE(waitFor(isHeard));
        letPass(8000);
        microphone.reset();
        letPass(10'000);
        // Comes two seconds before she speaks again, so the loss falls into the pause, when
        // missing sound tells nothing.
        client.play("the relay falls silent");
        letPass(2000);
        microphone = annasVoice();
        if (doesReload)
            client.tap(SkinConst::ReloadButtonSkin());
        EXPECT_TRUE(waitFor(isHeard, doesReload ? 5000 : 25'000));
    }
}

/// It takes as long to fill as a lost stream is usually given.
TEST_F(WatchedPresenter, isFollowedToAnotherEdgeAlsoWithALongReserve)
{
    constexpr double reserveSeconds = 9;
    client.play(u"the setting additionalBufferTime is %1"_s.arg(reserveSeconds));
    client.play("Anna presents");
    client.enterRoom();
    client.showPeople();
    ASSERT_TRUE(waitFor(isHeard, 20'000));
    letPass(10'000);
    loseEdge(1);
    // The reserve plays on after the loss, so silence is awaited instead of being expected after
    // three seconds: 9 seconds of reserve and 5 more make 14.
    ASSERT_TRUE(waitFor([] { return !isHeard(); }, 1000 * reserveSeconds + 5000));
    // Includes the time in which the new stream fills its own 9 seconds.
    EXPECT_TRUE(waitFor(isHeard, 40'000));
}

/// A busy line was left to the new one.
TEST_F(WatchedPresenter, isSeenAgainWhereAnEdgeSendsNoNewStreams)
{
    client.play("Anna presents");
    client.enterRoom();
    client.showPeople();
    letPass(10'000);
    client.play("the network slows down to 200 kbit/s");
    // Waits until the stream is more than two seconds later than its buffer explains: with half a
    // second in the buffer, more than 2.5 late. Only then does the line count as busy when the
    // user reloads.
    ASSERT_TRUE(waitFor([] { return stream()->secondsLate() > 2 + stream()->bufferLength(); }));
    // Refuses whatever the relay is asked to carry from now on, so the stream asked for by the
    // reload gets nothing.
    client.seminar.server().application("relay").carries = [](const auto&, const auto&) { return false; };
    client.tap(SkinConst::ReloadButtonSkin());
    letPass(5000);
    client.play("the network recovers");
    letPass(40'000);
    // Two pictures a second apart must differ. A stream that merely kept its last one would pass a
    // check for a picture.
    const auto before = stream()->pictures()->picture();
    letPass(1000);
    EXPECT_TRUE(isHeard());
    EXPECT_NE(stream()->pictures()->picture(), before);
}

/// A busy line is left to the new stream, which never comes.
TEST_F(WatchedPresenter, isFollowedToAnotherEdgeWhereThisOneBringsTheDesktopNoMore)
{
    client.play("Anna has no microphone\nAnna presents");
    client.enterRoom();
    client.play("Anna shares a desktop");
    const auto desktop = [] { return VideoPlayModeManager::sharingVideoModel()->ns(); };
    ASSERT_TRUE(waitFor([&] { return desktop() && desktop()->pictures()->picture(); }));
    letPass(40'000);
    client.play("the network slows down to 50 kbit/s");
    ASSERT_TRUE(waitFor([&] { return desktop()->secondsLate() > 1.2 && desktop()->bufferLength() == 0; }));
    client.seminar.server().application("relay").carries = [](const auto&, const auto&) { return false; };
    client.tap(SkinConst::ReloadButtonSkin());
    // The line is good again, so what is still missing can only be the edge's fault, and the edge
    // must get onto the list.
    client.play("the network recovers");
    EXPECT_TRUE(waitFor([] { return !LiveStreamObserverManager::ownEdgeBlackList().isEmpty(); }, 20'000));
}

/// Hundreds would ask the service for another edge, again and again.
TEST_F(WatchedPresenter, mayOnlyShowPagesAndIsFoundOnceThereIsSomethingToSee)
{
    client.play("the service recommends the edge 127.0.0.2");
    watchSilentAnna();
    letPass(300'000);
    // Seven calls in 300 seconds are about one in 43, so the client has to ask more and more
    // rarely or give up.
    EXPECT_LE(troubles(), 7);

    client.play(R"(
        the edge 127.0.0.2 sends no stream
        the service recommends the edge 127.0.0.3
    )");
    // The edge is already dead and the next one recommended when the viewers are dropped; then
    // there is something to see, and the reload has to find it.
    sentByAnna().loseViewers();
    const service::Camera camera({}, sentByAnna("center"));
    client.tap(SkinConst::ReloadButtonSkin());
    EXPECT_TRUE(waitFor(isHeard, 6000));
}

TEST_F(WatchedPresenter, mayHaveNoCameraWhileTheUserWantsNoSound)
{
    client.play("Anna has no camera\nAnna presents");
    client.enterRoom();
    client.showPeople();
    ASSERT_TRUE(waitFor(isHeard));
    letPass(10'000);
    const testing::Heard refreshes(*LiveCore::getInstance(), {LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS});
    // Without a camera nothing at all is left to come now, and this must not be taken for a lost
    // stream.
    MobileVideoPlayModeManager::getInstance()->setAppReceiveAudio(false);
    letPass(60'000);
    EXPECT_EQ(refreshes.size(), 0);

    MobileVideoPlayModeManager::getInstance()->setAppReceiveAudio(true);
    ASSERT_TRUE(waitFor(isHeard));
    client.play("Ben presents");
    letPass(10'000);
    MobileVideoPlayModeManager::getInstance()->setAppReceiveAudio(false);
    // She returns while sound is unwanted, so her stream has nothing to show that it works. The
    // requests are still counted from before the first part.
    client.play("Anna presents");
    letPass(60'000);
    EXPECT_EQ(refreshes.size(), 0) << "she was heard before";
}

/// Nothing ever comes of the new stream then, as a desktop has no sound.
TEST_F(WatchedPresenter, leavesTheLineToTheVoiceWhereNobodyLooksAtTheDesktopAfterAReload)
{
    client.play("Anna presents");
    client.enterRoom();
    client.play("Anna shares a desktop");
    const auto desktop = [] { return VideoPlayModeManager::sharingVideoModel()->ns(); };
    ASSERT_TRUE(waitFor([&] { return desktop() && desktop()->pictures()->picture(); }));
    letPass(5000);
    const auto before = desktop();
    client.tap(SkinConst::ReloadButtonSkin());
    // Follows the reload at once, so the exchange is caught before the new stream has brought a
    // picture.
    MobileVideoPlayModeManager::getInstance()->setAppReceiveVideo(false);
    letPass(5000);
    // Bytes that still came for a desktop nobody looks at would be taken from the voice.
    EXPECT_EQ(desktop()->statistics()->videoBytesPerSecond, 0);
    MobileVideoPlayModeManager::getInstance()->setAppReceiveVideo(true);
    EXPECT_TRUE(waitFor([&] { return desktop() != before; }));
}

/// A CDN knows none of the service's questions.
TEST_F(WatchedPresenter, mayPauseOverACdnWhileNobodyLooks)
{
    client.play(R"(the setting relayServers is [{"type": 3}])");
    client.play("Anna presents");
    client.enterRoom();
    MobileVideoPlayModeManager::getInstance()->setAppReceiveVideo(false);
    auto& server = client.seminar.server();
    auto& cdn = server.application("cdn");
    auto& sent = sentByAnna("center");
    for (const double pauseSeconds : {7, 7, 20}) {
        ASSERT_TRUE(waitFor(isHeard));
        letPass(5000);
        // Stops the copy to the CDN while she goes on sending at the center, so the CDN's viewer
        // stays connected but gets nothing.
        sent.setCopies({});
        letPass(pauseSeconds * 1000);
        sent.setCopies({&cdn.stream("presenter")});
    }
    EXPECT_TRUE(waitFor(isHeard));
    // However often the client has tried again during the pauses, no second connection may be
    // left.
    EXPECT_EQ(cdn.clients().size(), 1);
}

TEST_F(WatchedPresenter, isSoonSeenAgainWhereACdnHasLostTheStream)
{
    client.play(R"(the setting relayServers is [{"type": 3}])");
    client.play("Anna presents");
    client.enterRoom();
    client.showPeople();
    ASSERT_TRUE(waitFor(isHeard));
    letPass(5000);
    // On the CDN the stream is called "presenter", not by her publishId as at the relay, so
    // sentByAnna doesn't find it.
    auto& sent = client.seminar.server().application("cdn").stream("presenter");
    sent.loseViewers();
    letPass(3000);
    EXPECT_FALSE(isHeard());
    EXPECT_TRUE(waitFor(isHeard, 7000));
}

/// What is sent nothing is neither late nor lost.
TEST_F(WatchedPresenter, maySayNothingBesideADesktopOnWhichNothingMoves)
{
    client.play("Anna has no microphone\nAnna presents");
    client.enterRoom();
    client.play("Anna shares a desktop");
    const auto desktop = [] { return VideoPlayModeManager::sharingVideoModel()->ns(); };
    ASSERT_TRUE(waitFor([&] { return desktop() && desktop()->pictures()->picture(); }));
    letPass(5000);
    client.play("the desktop stands still");
    const testing::Heard refreshes(*LiveCore::getInstance(), {LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS});
    letPass(60'000);
    EXPECT_EQ(refreshes.size(), 0);
    EXPECT_EQ(troubles(), 0);
    // Also a new stream has to do with a desktop that stands still: the picture must be there
    // after 30 seconds, and no edge be blamed.
    client.tap(SkinConst::ReloadButtonSkin());
    letPass(30'000);
    EXPECT_TRUE(desktop()->pictures()->picture());
    EXPECT_EQ(LiveStreamObserverManager::ownEdgeBlackList(), QStringList());
}

}  // namespace
}  // namespace aulivo::testing
