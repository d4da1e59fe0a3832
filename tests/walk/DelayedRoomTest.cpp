/*
 * Checks what the audience of a delayed room sees while hosts act and the line gets worse. Tests
 * play script lines to the seminar, let time pass and look whether a seat is covered by a spinner.
 * Many of the waits are chosen against the delay: shorter than it to catch the time in which a
 * change hasn't come yet, longer to see its result. Where the line is bad, the clock of the
 * presenter's stream serves as the measure, since it stands still when nothing is left to play.
 */
#include <gtest/gtest.h>

#include "business/speaking/LiveAudienceRemarkProcessManager.h"
#include "business/speaking/LiveAudienceRemarkRequestModel.h"
#include "business/speaking/LiveAudienceRemarkRequestModelEvent.h"
#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "components/video/LiveMovieSeatComponent.h"
#include "components/video/LivePresenterSeatComponent.h"
#include "components/video/LiveSharingSeatComponent.h"
#include "components/video/LiveSpeakerSeatComponent.h"
#include "components/video/MobileVideoPlayModeManager.h"
#include "components/video/VideoHideSpinner.h"
#include "foundation/LiveCore.h"
#include "foundation/video/LiveStreamObserverManager.h"
#include "mobile/controls.h"
#include "net/video/IDynamicStream.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/platform/Device.h"
#include "runtime/time/Clock.h"
#include "screens/LiveFinishScreen.h"
#include "screens/LiveScreen.h"
#include "support/Heard.h"
#include "support/waitFor.h"
#include "walk/Guest.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"

namespace aulivo::testing {
namespace {

/// A room that the audience sees some seconds late.
class DelayedRoom : public ::testing::Test {
protected:
    // The delay is set before the guest enters, so the room is late from the beginning. Lines of a
    // script are separated by line breaks.
    void enter(int secondsLate = 2)
    {
        client.play(u"the setting additionalBufferTime is %1 \n Anna presents"_s.arg(secondsLate));
        client.enterRoom();
        Client::await("the presenter",
                      [] { return LiveStreamObserverManager::getInstance()->presenterStreamSuspendTimeMsec() > 0; });
    }

    // False also when no such seat is visible; true needs both the seat and a spinner within it.
    template <class Seat>
    static bool isCovered()
    {
        const auto seat = findVisible<Seat>(Client::shown());
        return seat && findVisible<VideoHideSpinner>(*seat);
    }
    static bool isPresenterCovered() { return isCovered<LivePresenterSeatComponent>(); }

    // The stream offers bitrates only once the encoder's has replaced the former one, so a
    // non-null `bitrates()` marks the change. Five more seconds let the picture settle, uncovered.
    void awaitEncoder()
    {
        client.play("Anna presents with an encoder");
        Client::await("the encoder", [] { return bitrates() != nullptr; });
        letPass(5000);
        ASSERT_FALSE(isPresenterCovered());
    }

    // Compares the sign with the stream's clock in 60 steps of half a second. From 12.0 to 12.0
    // the picture stood and must be covered; from 12.0 to 12.5 it played and must be free. A step
    // from 12.0 to 12.3, or one that leaps ahead, proves neither and is skipped, as is playing
    // within the first 2 seconds.
    void expectSignWhileNothingIsSeen(const char* line)
    {
        SCOPED_TRACE(line);
        client.play(line);
        int timesStood = 0;
        for (double seconds = 0; seconds < 30; seconds += 0.5) {
            const double playedTo = stream()->time();
            letPass(500);
            const double played = stream()->time() - playedTo;
            const bool stood = played == 0;
            const bool playedOn = seconds > 2 && played >= 0.5 && played < 0.6;  // else something has just changed
            timesStood += stood;
            if (stood || playedOn) {
                EXPECT_EQ(isPresenterCovered(), stood) << "after " << seconds << " s";
            }
        }
        // Without enough steps that stood, the loop would pass on a line that never ran dry.
        EXPECT_GT(timesStood, 10) << "the line was good enough";
    }

    // Asked anew at each use, because the model may have got another stream since.
    static std::shared_ptr<PlayStream> stream() { return VideoPlayModeManager::presenterVideoModel()->ns(); }
    static std::shared_ptr<IDynamicStream> bitrates() { return std::dynamic_pointer_cast<IDynamicStream>(stream()); }

    Guest client;
};

TEST_F(DelayedRoom, showsADesktopThatIsSharedRightAfterSomethingElse)
{
    enter();
    for (const QString& before : {u"the layout is 1"_s, u"the movie stops"_s}) {
        SCOPED_TRACE(before.toStdString());
        // A movie can stop only if it plays; 3.5 seconds let it reach an audience that is 2
        // seconds late.
        if (before == u"the movie stops") {
            client.play("the movie plays");
            letPass(3500);
        }
        client.play(before);
        // One second is less than the delay of two, so the desktop is shared before the audience
        // has seen the change before it.
        letPass(1000);
        client.play("Anna shares a desktop");
        letPass(3000);
        const auto view = findVisible<LiveSharingSeatComponent>(Client::shown());
        EXPECT_TRUE(view && view->width() > 0);
        client.play("the desktop closes");
    }
}

TEST_F(DelayedRoom, keepsThePresenterInSightUntilWhatHostsShowHasCome)
{
    enter();
    for (const auto* shown : {"the movie plays", "Anna shares a desktop beside the camera"}) {
        SCOPED_TRACE(shown);
        // The picture has to be free at first, or the wait below would end at once with a cover
        // left from the round before.
        Client::await("the presenter's picture", [] { return !isPresenterCovered(); });
        client.play(shown);
        // Watches for the whole second, in which what is shown can't have come yet, as the room is
        // 2 seconds late.
        EXPECT_FALSE(waitFor(isPresenterCovered, 1000));
        client.play("the movie stops");
        letPass(3000);
    }
}

TEST_F(DelayedRoom, keepsThePresenterInSightUntilAnotherBitrateHasCome)
{
    enter();
    awaitEncoder();
    const auto index = bitrates()->streamIndex();
    bitrates()->switchDown();
    EXPECT_EQ(bitrates()->streamIndex(), index - 1);
    EXPECT_FALSE(waitFor(isPresenterCovered, 3000));
}

TEST_F(DelayedRoom, showsThatThePresenterIsAwaitedWhereNothingOfHimIsLeft)
{
    enter();
    awaitEncoder();
    bitrates()->switchDown();
    // The second, slower line follows on the first without a recovery between them.
    expectSignWhileNothingIsSeen("the relay slows down to 120 kbit/s");
    expectSignWhileNothingIsSeen("the relay slows down to 10 kbit/s");
}

/// The presenter who shows the picture again is seen there on a new stream.
struct PlayedIPad {
    PlayedIPad()
    {
        auto device = *Device::fromOption("tablet");
        device.versionText = "IOS 1,0,0,0";
        Device::setCurrent(device);
    }
    ~PlayedIPad() { Device::setCurrent(Device::ofThisMachine()); }
};
// The order of the bases matters: PlayedIPad is constructed first, so the device is set before the
// Guest in DelayedRoom starts the client, and it is reset after the client has ended.
class DelayedRoomOnIPad : PlayedIPad, public DelayedRoom {};

TEST_F(DelayedRoomOnIPad, showsThatThePresenterIsAwaitedWhoIsBackOnABadLine)
{
    enter();
    awaitEncoder();
    client.play("Anna hides");
    letPass(5000);
    client.play("Anna appears");
    expectSignWhileNothingIsSeen("the relay slows down to 10 kbit/s");
}

TEST_F(DelayedRoom, showsThatThePresenterIsAwaitedForAsLongAsTheRelayIsSilent)
{
    enter();
    letPass(5000);
    client.play("the relay falls silent at connect\nthe relay falls silent");
    letPass(5000);
    // Looks each second, since a single look at the end would miss a sign that had gone in
    // between.
    for (int seconds = 0; seconds < 60; ++seconds) {
        EXPECT_TRUE(isPresenterCovered()) << "after " << seconds << " s";
        letPass(1000);
    }
}

TEST_F(DelayedRoom, showsThatASpeakerIsAwaitedOfWhomNothingIsLeft)
{
    enter();
    client.play("Ben speaks");
    letPass(8000);
    EXPECT_FALSE(isCovered<LiveSpeakerSeatComponent>());
    client.play("the relay slows down to 10 kbit/s");
    letPass(5000);
    EXPECT_TRUE(isCovered<LiveSpeakerSeatComponent>());
}

TEST_F(DelayedRoom, awaitsNoPictureOfPeopleWithoutACamera)
{
    client.play("Anna has no camera \n Ben has no camera \n Ben has no microphone");
    enter();
    client.play("Ben speaks");
    // With audio switched off and no camera, neither person has anything to send to this client,
    // yet no seat may wait for it forever.
    MobileVideoPlayModeManager::getInstance()->setAppReceiveAudio(false);
    letPass(10'000);
    EXPECT_TRUE(waitFor([] { return !isPresenterCovered(); }, 5000));
    EXPECT_TRUE(waitFor([] { return !isCovered<LiveSpeakerSeatComponent>(); }, 5000));
}

TEST_F(DelayedRoom, showsAMovieAsSoonAsItIsLookedAt)
{
    enter(5);
    client.play("the movie plays");
    Client::await("the movie", [] { return findVisible<LiveMovieSeatComponent>(Client::shown()) != nullptr; });
    // Looks after 3 seconds, which is less than the 5 that the room is late: a movie that had to
    // wait out the delay would still be covered.
    const auto isCovered = [] {
        letPass(3000);
        return findVisible<VideoHideSpinner>(*findVisible<LiveMovieSeatComponent>(Client::shown())) != nullptr;
    };
    EXPECT_FALSE(isCovered()) << "a phone has turned to it";
    const auto switches = MobileVideoPlayModeManager::getInstance();
    switches->setAppReceiveVideo(false);
    switches->setAppReceiveVideo(true);
    EXPECT_FALSE(isCovered());
}

TEST_F(DelayedRoom, saysFarewellThoughTheServersGoAtOnce)
{
    enter();
    client.play("the seminar ends");
    // 200 ms after the end the audience, 2 seconds late, still has the presenter's last words to
    // come.
    letPass(200);
    EXPECT_TRUE(client.isAt<LiveScreen>()) << "the presenter is still to be seen";
    client.play("the center hangs up\nthe relay hangs up\nthe whiteboard hangs up");
    // Lets only what is due now happen: the farewell must come with the hang-up, without a further
    // wait.
    letPass(0);
    EXPECT_TRUE(client.isAt<LiveFinishScreen>());
    letPass(1500);
    EXPECT_TRUE(client.isAt<LiveFinishScreen>());
    // Connections that end with the seminar mustn't raise a question about their loss.
    EXPECT_FALSE(Client::asks());
}

TEST_F(DelayedRoom, opensNoOfferThatWasTakenBack)
{
    enter();
    const auto process = LiveAudienceRemarkProcessManager::getInstance();
    bool wasAssigned = false;
    // Gathers with `|=`, so that even an assignment that lasted a moment is remembered.
    process->addEventListener(PropertyChangeEvent::PROPERTY_CHANGE, [&] { wasAssigned |= process->isAssigned(); });
    const Heard withdrawn(*LiveAudienceRemarkRequestModel::getInstance(),
                          {LiveAudienceRemarkRequestModelEvent::DID_CANCELED_TO_BE_SPEAKER});
    client.play("Maria is called to the floor");
    // The offer is taken back after half a second, before an audience 2 seconds late is to learn
    // of it.
    letPass(500);
    client.play("Maria is refused the floor");
    letPass(3000);
    EXPECT_FALSE(wasAssigned);
    EXPECT_EQ(withdrawn, QStringList()) << "the user has heard of no offer";
    // An offer that stands must arrive, which shows that the silence before wasn't for want of a
    // working offer.
    client.play("Maria is called to the floor");
    EXPECT_TRUE(waitFor([&] { return wasAssigned; }));
}

/// What the line of somebody in a bus carried each second, in kbit/s. From the lines that Riiser, Vigmostad, Griwodz
/// and Halvorsen recorded: "Commute path bandwidth traces from 3G networks", 2013.
constexpr int bus[] = {449, 449, 449, 449, 471, 471, 471, 471, 471, 293,  293,  293,  293,  342,  342,  342,
                       342, 341, 341, 341, 341, 341, 313, 313, 818, 2786, 3724, 3489, 3897, 4613, 4419, 3870};

TEST_F(DelayedRoom, showsWhatHostsShowWhenTheySpeakOfIt)
{
    enter();
    letPass(5000);
    // What comes last over a good line is being said now.
    const double nowMs = (stream()->time() + stream()->bufferLength()) * 1000 - clock::now();
    // `nowMs` shifts the clock to the stream's time. With the stream at 8 s, 2 s buffered and the
    // clock at 50,000 ms it is -40,000; at 53,000 ms the words of 13 s are being said, and a
    // stream at 9 s is 4 s late.
    const auto secondsLate = [&] { return (clock::now() + nowMs) / 1000 - stream()->time(); };

    constexpr int seconds = 50;
    constexpr int turnsEachSeconds = 5;
    constexpr int reloadedInSecond = 16;
    // Pages count from 0 and change every 5 seconds: second 12 has page 2, second 17 page 0 again.
    // What was said before the loop belongs to page 0.
    const auto pageAt = [](double second) { return second < 0 ? 0 : static_cast<int>(second / turnsEachSeconds) % 3; };
    double latest = 0;
    for (int second = 0; second < seconds; ++second) {
        // The 32 values begin again at second 32, so the slow stretch returns after the fast one.
        client.play(u"the relay slows down to %1 kbit/s"_s.arg(bus[second % std::size(bus)]));
        if (second % turnsEachSeconds == 0)
            client.play(u"the board shows page %1"_s.arg(pageAt(second) + 1));
        // Reloads while the line is slow: the value for second 16 is 342 kbit/s.
        if (second == reloadedInSecond)
            LiveCore::getInstance()->startRefreshStreams();
        letPass(1000);
        latest = std::max(latest, secondsLate());
        constexpr double tolerated = 2;
        const double heard = second + 1 - secondsLate();
        const int page = WhiteboardStatusManager::getInstance()->currentPageIndex();
        // The page must fit words up to 2 seconds earlier or later than those heard. At 9 s both
        // index 1 (from 7) and index 2 (from 11) pass; at 12 s only index 2 does, from 10 and from
        // 14.
        EXPECT_TRUE(page == pageAt(heard - tolerated) || page == pageAt(heard + tolerated))
            << "page " << page + 1 << " to the words of second " << heard << " in second " << second + 1;
    }
    EXPECT_GT(latest, 6) << "the line has held nothing up";

    client.play("the seminar ends");
    // Kept, because the stream's final time is read after the live screen has gone.
    const auto lastStream = stream();
    // What is being said now: at 44 s and 5 s late that is 49 s, and the stream has to play about
    // that far before the farewell.
    const double last = lastStream->time() + secondsLate();
    while (client.isAt<LiveScreen>())
        letPass(100);
    EXPECT_NEAR(lastStream->time(), last, 2);
}

}  // namespace
}  // namespace aulivo::testing
