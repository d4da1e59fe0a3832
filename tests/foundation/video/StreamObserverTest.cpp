/*
 * Drives a StreamObserver over a PlayStream and checks when it tells of a full buffer, a delay or
 * a failed start, how large a delay it reckons, and that it holds the stream to its buffer time.
 * The fixture joins the stream to a ScriptedChannel, so a test either dispatches status codes at
 * the stream itself or feeds status and audio through the channel. In between, letPass moves the
 * time on, and Heard gathers the names of the events until take() hands them over and empties it.
 * The expectations therefore hang on the exact order of status, waiting and take().
 */
#include "foundation/video/StreamObserver.h"

#include <gtest/gtest.h>

#include "foundation/video/StreamObserverChangeEvent.h"
#include "foundation/video/StreamObserverEvent.h"
#include "runtime/media/codecs/MediaTag.h"
#include "runtime/media/streams/ScriptedChannel.h"
#include "runtime/rtmp/StatusEvent.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

using Told = StreamObserverEvent;

/// A stream that gets no data: its time stands still.
class StreamObserverTest : public ::testing::Test {
protected:
    // Goes past the channel straight to the listeners of the stream, so no media comes with the
    // status.
    void status(const char* code) { stream->dispatchEvent(make<StatusEvent>(Value::record({{"code", code}}))); }

    // Stream and observer get the same buffer time, so the observer starts with nothing to
    // correct. Heard listens before the observer is handed out, so no event of the test is missed.
    // The waiting times in the tests go with the numbers given here.
    std::shared_ptr<StreamObserver> watch(double bufferTime)
    {
        stream->setBufferTime(bufferTime);
        auto observer = make<StreamObserver>(stream, "anna", bufferTime, 5.5, 4);
        heard.listenTo(*observer, {Told::BUFFER_FULL, Told::DID_DETECT_DELAY, Told::DID_DETECT_FAILED_START});
        return observer;
    }

    // Must stay above stream: members are initialised in the order of their declaration, and
    // stream is made from channel.
    std::shared_ptr<testing::ScriptedChannel> channel = std::make_shared<testing::ScriptedChannel>();
    std::shared_ptr<PlayStream> stream = make<PlayStream>(channel);
    testing::Heard heard;
};

// After bufferFull the time of the stream stands still. 6 s later the delay told last is 5 s and
// raises no alarm; 1 s more brings didDetectDelay, once.
TEST_F(StreamObserverTest, tellsOnceThatAStreamHasFallenTooFarBehind)
{
    const auto observer = watch(2);
    double delay = 0;
    observer->addEventListener(StreamObserverChangeEvent::DID_CHANGE_DELAY_TIME,
                               [&](StreamObserverChangeEvent& event) { delay = event.delaySec(); });
    observer->startObservation();
    status("NetStream.Play.Start");
    letPass(3000);
    status("NetStream.Buffer.Full");
    EXPECT_EQ(heard.take(), QStringList("bufferFull"));
    EXPECT_EQ(observer->delaySecCauseBuffer(), 2) << "nobody sends";

    letPass(6000);
    EXPECT_NEAR(delay, 5, 0.001);
    EXPECT_TRUE(heard.isEmpty());
    letPass(1000);
    EXPECT_EQ(heard.take(), QStringList("didDetectDelay"));
    // This is 1 s less than the 7 s that led to the first alarm, so silence shows that the count
    // began anew.
    letPass(6000);
    EXPECT_TRUE(heard.isEmpty()) << "counted on from the last trouble";
    observer->stopObservation();
    // Far longer than any wait that raised an alarm above, so an observer that went on after
    // stopObservation would be heard.
    letPass(60'000);
    EXPECT_TRUE(heard.isEmpty());
}

// Observation is not started here, yet bufferFull and the delay are expected all the same. The 3 s
// between the start and the first audio must not count as delay.
TEST_F(StreamObserverTest, countsNoDelayWhileNothingIsSent)
{
    const auto observer = watch(2);
    stream->play(u"anna"_s);
    channel->status("NetStream.Play.Start");
    letPass(3000);
    const AudioTag silence{.codec = AudioTag::Codec::ALaw, .sampleRate = 8000, .data = "\xD5\xD5"};
    // Ends at the first event or after 50 messages, so a bufferFull that never comes fails the
    // check below instead of looping for ever.
    for (std::uint32_t ms = 0; heard.isEmpty() && ms < 5000; ms += 100) {
        channel->onMedia({RtmpMessage::Type::Audio, 1, ms, silence.toBody()});
        letPass(100);
    }
    EXPECT_EQ(heard.take(), QStringList("bufferFull"));
    EXPECT_NEAR(observer->delaySecCauseBuffer(), 2, 0.1);
}

/// What hosts do meanwhile is held back until it is seen.
TEST_F(StreamObserverTest, countsWhatABadLineHasMadeLateUntilTheStreamHasCaughtUp)
{
    const auto observer = watch(2);
    observer->startObservation();
    stream->setMaxBufferTime(2.5);
    stream->setPatience(9);
    stream->play(u"anna"_s);
    channel->status("NetStream.Play.Start");
    const AudioTag silence{.codec = AudioTag::Codec::ALaw, .sampleRate = 8000, .data = "\xD5\xD5"};
    std::uint32_t sentMs = 0;
    // Sends all audio up to untilMs at once, without letting time pass. sentMs lives outside, so
    // the next call goes on where this one ended.
    const auto send = [&](std::uint32_t untilMs) {
        for (; sentMs < untilMs; sentMs += 100)
            channel->onMedia({RtmpMessage::Type::Audio, 1, sentMs, silence.toBody()});
    };
    // Sends and waits in steps of 100 ms, as a live sender would: pass(10) makes 100 rounds. endMs
    // is fixed at the start because sentMs grows within the loop.
    const auto pass = [&](int seconds) {
        for (const std::uint32_t endMs = sentMs + seconds * 1000; sentMs < endMs; letPass(100))
            send(sentMs + 100);
    };
    pass(10);
    EXPECT_NEAR(observer->delaySecCauseBuffer(), 2, 0.1);
    letPass(6000);
    EXPECT_NEAR(observer->delaySecCauseBuffer(), 2, 0.1) << "for all that is known, nobody sends";
    // The 60 messages of the 6 s gap arrive in one burst. Only now is it known that the sender
    // went on meanwhile, so the delay rises from 2 to about 6 s, and 100 s of steady audio bring
    // it back to 2.
    send(sentMs + 6000);
    pass(5);
    EXPECT_NEAR(observer->delaySecCauseBuffer(), 6, 0.5);
    pass(100);
    EXPECT_NEAR(observer->delaySecCauseBuffer(), 2, 0.1);
}

// Waiting 5999 ms and then 1 ms pins the alarm to exactly 6 s. Both rounds share one stream and
// one Heard, so each observer is destroyed before the next is made.
TEST_F(StreamObserverTest, tellsOfAStartThatTakesTooLongOnlyWhileItIsObserving)
{
    for (const bool isObserving : {true, false}) {
        const auto observer = watch(2);
        if (isObserving)
            observer->startObservation();
        status("NetStream.Play.Start");
        letPass(5999);
        EXPECT_TRUE(heard.isEmpty());
        letPass(1);
        EXPECT_EQ(heard.take(), isObserving ? QStringList("didDetectFailedStart") : QStringList());
        observer->destroy();
    }
}

// Something else sets 8 on the stream; within a second the observer has put back the 0 that it was
// made with.
TEST_F(StreamObserverTest, keepsTheBufferTimeThatTheStreamWasGiven)
{
    const auto observer = watch(0);
    status("NetStream.Play.Start");
    EXPECT_EQ(observer->delaySecCauseBuffer(), 0) << "nothing has to be filled";
    observer->startObservation();
    stream->setBufferTime(8);
    letPass(1000);
    EXPECT_EQ(stream->bufferTime(), 0);
}

// Counts the calls of the didKeepBufferTime hook, which stand for corrections of the buffer time.
struct Guard final : StreamObserver {
    using StreamObserver::StreamObserver;
    void didKeepBufferTime() override { ++corrections; }
    int corrections = 0;
};

TEST_F(StreamObserverTest, correctsNoBufferTimeThatIsRight)
{
    for (int tenths = 0; tenths <= 100; ++tenths) {
        // Gives 0.3 to 10.3 in steps of a tenth, many of them not exact in binary: for tenths = 6
        // the sum is 0.8999999999999999, not 0.9. Such a remainder must not pass for a changed
        // buffer time.
        const double bufferTime = 0.3 + tenths / 10.0;  // as the seminar's settings are added
        stream->setBufferTime(bufferTime);
        const auto guard = make<Guard>(stream, "anna", bufferTime);
        guard->startObservation();
        status("NetStream.Play.Start");
        status("NetStream.Buffer.Full");
        letPass(3000);
        EXPECT_EQ(guard->corrections, 0) << bufferTime;
        guard->destroy();
    }
}

}  // namespace
}  // namespace aulivo
