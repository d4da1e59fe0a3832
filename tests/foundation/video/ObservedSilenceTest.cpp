/*
 * Checks that silence on a speaker's stream is looked into only while an observer is set on it,
 * and that a loss in that time is noticed. Each test joins, lets a camera send as ben, and uses
 * beginTurn and endTurn to put an observer on a fresh stream and to take it off before closing
 * that stream.
 */
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/PlayedSeminarTest.h"
#include "foundation/video/LiveStreamObserverManager.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/streams/PlayStream.h"
#include "service/media/Camera.h"
#include "service/rtmp/LiveStream.h"
#include "support/Heard.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// Ben speaks in turns, and is observed in each.
class ObservedSilence : public testing::PlayedSeminarTest {
protected:
    void SetUp() override
    {
        ASSERT_TRUE(joins());
        server("relay").carries = [](const auto&, const auto&) { return true; };
        observers = LiveStreamObserverManager::getInstance();
    }

    void beginTurn()
    {
        stream = LiveStreamManager::getInstance()->createDownStream();
        observers->addSpeakerObserver(make<LiveStreamObserver>(stream, u"ben"_s, 2));
        stream->play(u"ben"_s);
    }
    void endTurn()
    {
        observers->removeSpeakerObserver(stream);
        LiveStreamManager::getInstance()->close(stream);
    }

    service::LiveStream& sent() { return server("relay").stream(u"ben"_s); }

    std::shared_ptr<LiveStreamObserverManager> observers;
    std::shared_ptr<PlayStream> stream;
};

/// Else what is sent to nobody fills the line, and a relay without streams seems to hang.
TEST_F(ObservedSilence, isAskedAboutNoLongerThanSomebodyObserves)
{
    // Clearing publishing stands last because nothing in the loop sets it back to true for a
    // further round.
    const std::function<void()> ends[] = {
        [this] { observers->stopSpeakerObserver(); },
        [this] { observers->removeSpeakerObserver(stream); },
        [] { LiveRoomDataManager::getInstance()->publishing.set(false); },
    };
    for (const auto& end : ends) {
        service::Camera camera({.framesPerSecond = 10}, sent());
        beginTurn();
        letPass(5000);
        camera.rest();
        // The played stream is one player, and a second one appears while the camera rests. After
        // end() the first must remain alone, as the stream itself is closed no earlier than in
        // endTurn.
        ASSERT_TRUE(waitFor([this] { return sent().players().size() == 2; }, 10'000));
        end();
        EXPECT_TRUE(waitFor([this] { return sent().players().size() == 1; }, 1000));
        endTurn();
    }
}

TEST_F(ObservedSilence, isNoneBetweenTwoTurns)
{
    service::Camera camera({.framesPerSecond = 10}, sent());
    beginTurn();
    letPass(20'000);
    endTurn();
    // This pause must not count as silence of the second turn, yet a loss in that turn must still
    // lead to a refresh within 15 s.
    letPass(100'000);
    beginTurn();
    letPass(20'000);
    ASSERT_LT(stream->secondsUnheard(), 0.5);
    const testing::Heard refreshes(*LiveCore::getInstance(), {LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS});
    sent().loseViewers();
    EXPECT_TRUE(waitFor([&] { return refreshes.size() > 0; }, 15'000));
}

TEST_F(ObservedSilence, isEndedForASpeakerWhoseStreamIsLost)
{
    service::Camera camera({.framesPerSecond = 10}, sent());
    seminar.play("Me speaks");
    letPass(2000);
    beginTurn();
    letPass(10'000);
    ASSERT_LT(stream->secondsUnheard(), 0.5);
    sent().loseViewers();
    // After a second without viewers the stream has been unheard for more than 0.5 s, so the wait
    // below cannot succeed on the value from before the loss.
    letPass(1000);
    EXPECT_TRUE(waitFor([this] { return stream->secondsUnheard() < 0.5; }, 15'000));
}

}  // namespace
}  // namespace aulivo
