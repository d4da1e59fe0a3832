/*
 * Checks how Supply chooses the buffer length that a player tells its server, so that enough
 * arrives without too much being underway. In small steps a test asks for an order, hands it to a
 * modelled server, lets the clock and the model advance by the same time, and reports what has
 * arrived. An order without a value leaves the last length in force. Times are in milliseconds,
 * either of the media or of the clock. Around a pause a test calls rest and later restart with the
 * place from which media is wanted.
 */
#include "runtime/media/streams/Supply.h"

#include <gtest/gtest.h>

#include <deque>
#include <random>

#include "support/waitFor.h"

namespace aulivo {
namespace {

/// A server that queues all it may send, and a line behind it.
struct Sender {
    double keyFrameMs;    ///< where it has to begin
    double countsFromMs;  ///< what it adds the buffer's length to, and the time since
    double surplusMs;     ///< that it sends in any case
    double speed;         ///< of the line, in times of that of playing
    double bufferMs = 0;  ///< as told
    double passedMs = 0;
    // The end of what has been put into the line; arrivedMs follows it and cannot pass it. Both
    // start at the key frame, so a fresh Sender has nothing underway.
    double queuedMs = keyFrameMs;
    double arrivedMs = keyFrameMs;
    double sleepsUntilMs = 0;

    // What is queued cannot be taken back: a shorter buffer stops the growth of queuedMs but does
    // not lower it. At speed 10, a step of 50 brings up to 500 of media.
    void goOn(double ms)
    {
        passedMs += ms;
        queuedMs = std::max(queuedMs, mayQueueMs());
        arrivedMs = std::min(queuedMs, arrivedMs + ms * speed);
    }

    /// Likewise, but once it has nothing to send, it reckons when that changes, and hears nothing until then.
    void goOnOrSleep(double ms)
    {
        // With 50 000 queued and 49 400 allowed it sleeps for 600. A longer buffer told meanwhile
        // changes nothing before it wakes, which makes a late order costly.
        const double spareMs = queuedMs - mayQueueMs();
        if (passedMs >= sleepsUntilMs && spareMs > 0)
            sleepsUntilMs = passedMs + spareMs;
        passedMs += ms;
        if (passedMs >= sleepsUntilMs)
            queuedMs = std::max(queuedMs, mayQueueMs());
        arrivedMs = std::min(queuedMs, arrivedMs + ms * speed);
    }

    // Counting from 40 000 with a buffer of 10 000 and a surplus of 1000, it may reach 51 050
    // after 50.
    [[nodiscard]] double mayQueueMs() const { return countsFromMs + passedMs + bufferMs + surplusMs; }
};

/// It counts by its own clock still, and has nothing to send before the key frame.
TEST(Supply, goesOnAfterARestWhereTheServerBeginsAtTheNextKeyFrame)
{
    constexpr double aheadMs = 10'000;
    constexpr double stepMs = 50;
    Supply supply;
    supply.restart(40'000);
    double positionMs = 40'000;
    Sender sender{40'000, 40'000, 1000, 10};
    const auto playFor = [&](double ms) {
        for (; ms > 0; ms -= stepMs) {
            if (const auto told = supply.order(positionMs, aheadMs))
                sender.bufferMs = *told;
            testing::letPass(stepMs);
            const double beforeMs = sender.arrivedMs;
            sender.goOn(stepMs);
            // Silence is not reported, so Supply has to notice by itself that nothing comes.
            if (sender.arrivedMs > beforeMs)
                supply.arrived(sender.arrivedMs, positionMs);
            positionMs += stepMs;
        }
    };
    playFor(7500);
    supply.rest();
    testing::letPass(6000);
    supply.restart(sender.arrivedMs);
    // The server counts from 49 700 but has nothing before 60 000, so nothing more comes until
    // buffer and passed time together exceed 9300. The buffer told before the rest still holds.
    sender = {60'000, 49'700, 1000, 10, sender.bufferMs};
    (void)supply.order(positionMs, aheadMs);  // the server hears of it when it has begun
    sender.goOn(stepMs);
    supply.arrived(sender.arrivedMs, positionMs);
    playFor(9000);
    // The position is 56 500 by now, so media beyond 61 500 is needed; the key frame alone would
    // not do.
    EXPECT_GT(sender.arrivedMs - positionMs, 5000);
}

TEST(Supply, reachesFarAheadWithLittleUnderwayAtAnyTime)
{
    constexpr double placeMs = 40'000;
    constexpr double aheadMs = 12'000;
    constexpr double stepMs = 50;
    // A sender is given as key frame, start of counting, surplus and speed. Over the slow line,
    // the 20 000 from key frame to place take more than 13 seconds.
    const struct {
        const char* name;
        Sender sender;
    } cases[] = {
        {"from the place on", {placeMs, placeMs, 0, 3}},
        {"from a key frame on", {20'000, 20'000, 0, 10}},
        {"from a key frame on, over a slow line", {20'000, 20'000, 1000, 1.5}},
        {"from the film's beginning on", {0, 0, 1000, 5}},
        {"from a key frame on, but counted from the place", {20'000, placeMs, 0, 5}},
    };
    for (auto [name, sender] : cases) {
        SCOPED_TRACE(name);
        Supply supply;
        supply.restart(placeMs);
        double positionMs = placeMs;
        double mostUnderwayMs = 0;
        for (double ms = 0; ms < 60'000; ms += stepMs) {
            if (const auto told = supply.order(positionMs, aheadMs))
                sender.bufferMs = *told;
            testing::letPass(stepMs);
            sender.goOn(stepMs);
            supply.arrived(sender.arrivedMs, positionMs);
            // Playing begins when the place has been reached. The way there does not count for
            // what is underway.
            if (sender.arrivedMs <= placeMs)
                continue;
            positionMs += stepMs;
            mostUnderwayMs = std::max(mostUnderwayMs, sender.queuedMs - sender.arrivedMs);
        }
        EXPECT_GT(sender.arrivedMs - positionMs, 10'000);
        EXPECT_LT(sender.arrivedMs - positionMs, 16'000);
        // In the last case the server may queue 20 000 at once, before it has been told any
        // length, so no order could keep that small.
        if (sender.countsFromMs == sender.keyFrameMs) {
            EXPECT_LT(mostUnderwayMs, 2500);
        }
    }
}

TEST(Supply, goesOnAfterARestAndBehindAGapWhereverTheServerCountsFrom)
{
    constexpr double aheadMs = 10'000;
    constexpr double stepMs = 50;
    for (const bool countsAnew : {false, true}) {
        SCOPED_TRACE(countsAnew ? "anew" : "on");
        Sender sender{20'000, 20'000, 0, 10};
        Supply supply;
        supply.restart(38'000);
        double positionMs = 38'000;
        double silentUntilMs = 0;
        double least = aheadMs;
        const auto play = [&](double forMs) {
            for (double ms = 0; ms < forMs; ms += stepMs) {
                if (const auto told = supply.order(positionMs, aheadMs))
                    sender.bufferMs = *told;
                testing::letPass(stepMs);
                const double before = sender.arrivedMs;
                sender.goOn(stepMs);
                // Media up to silentUntilMs moves on in the model without being reported, which is
                // how a gap looks to Supply.
                if (sender.arrivedMs > before && sender.arrivedMs > silentUntilMs)
                    supply.arrived(sender.arrivedMs, positionMs);
                if (sender.arrivedMs > positionMs)
                    positionMs += stepMs;
                least = std::min(least, sender.arrivedMs - positionMs);
            }
        };
        play(6000);
        supply.rest();
        testing::letPass(5000);
        supply.restart(sender.arrivedMs);
        // Either the server keeps its old count, which stood still during the rest, or it counts
        // afresh from the end of what it has queued.
        if (countsAnew) {
            sender.countsFromMs = sender.queuedMs;
            sender.passedMs = 0;
        }
        // The way from the key frame to the place had left this far below zero, with 18 000 to
        // make up.
        least = aheadMs;
        play(20'000);
        EXPECT_GT(least, 5000) << "after the rest";
        silentUntilMs = sender.arrivedMs + 6000;
        play(20'000);
        EXPECT_GT(least, 5000) << "behind the gap";
    }
}

/// Each of its answers takes half a second, whatever it is asked for.
TEST(Supply, crossesALongWayToADistantServerInFewRounds)
{
    constexpr double stepMs = 10;
    constexpr int stepsOneWay = 25;
    Sender sender{20'000, 20'000, 0, 100};
    Supply supply;
    supply.restart(34'000);
    // Orders and media each spend 25 steps of 10 in a queue. The first order therefore reaches the
    // server after 250, and its effect is seen after 500.
    std::deque<double> told(stepsOneWay, 200);
    std::deque<double> underway(stepsOneWay, 20'000);
    double arrivedMs = 20'000;
    double ms = 0;
    for (; arrivedMs < 34'500 && ms < 10'000; ms += stepMs) {
        const auto length = supply.order(34'000, 12'000);
        told.push_back(length ? *length : told.back());
        sender.bufferMs = std::exchange(told.front(), 0);
        told.pop_front();
        testing::letPass(stepMs);
        sender.goOn(stepMs);
        underway.push_back(sender.arrivedMs);
        // Media is reported in pieces of 20, as single messages would come, however much one step
        // has brought.
        for (; arrivedMs < underway.front(); arrivedMs += 20)
            supply.arrived(arrivedMs, 34'000);
        underway.pop_front();
    }
    // 14 500 of media has to come within seven round trips of 500.
    EXPECT_LT(ms, 3500);
}

/// What is held lies far ahead of the clock, and the key frame before its end may do so, too.
TEST(Supply, asksForLittleAtOnceAfterARest)
{
    constexpr double positionMs = 31'000;
    constexpr double heldToMs = 41'000;
    constexpr double keyFrameMs = 40'000;
    constexpr double nextMs = 41'020;  // was underway still
    // Both lie at least 9000 ahead of the position. Neither may be taken as a sign that the server
    // needs a long buffer.
    for (const double arrivedMs : {keyFrameMs, nextMs}) {
        Supply supply;
        supply.restart(heldToMs);
        (void)supply.order(positionMs, 10'000);
        testing::letPass(100);
        supply.arrived(arrivedMs, positionMs);
        // An empty optional compares as less than any number, so giving no new order passes as
        // well.
        EXPECT_LE(supply.order(positionMs, 10'000), 2000);
    }
}

/// Else who goes elsewhere then is thrown out by some servers.
TEST(Supply, takesBackWhatItAskedForDuringAnOutage)
{
    constexpr double placeMs = 55'000;
    constexpr double stepMs = 50;
    Supply supply;
    supply.restart(placeMs);
    Sender sender{0, 0, 0, 3};
    const auto goOnFor = [&](double forMs, double speed) {
        sender.speed = speed;
        for (double ms = 0; ms < forMs; ms += stepMs) {
            if (const auto told = supply.order(placeMs, 10'000))
                sender.bufferMs = *told;
            testing::letPass(stepMs);
            sender.goOn(stepMs);
            // During the outage nothing is reported, while orders are still asked for at every
            // step.
            if (speed > 0)
                supply.arrived(sender.arrivedMs, placeMs);
        }
    };
    goOnFor(2000, 3);
    goOnFor(2500, 0);
    goOnFor(200, 3);
    // Looks at what the server is allowed to queue, not at what it has queued, since the latter
    // never shrinks and would hide an order taken back.
    EXPECT_LT(sender.mayQueueMs() - sender.arrivedMs, 5000);
}

/// The line is faster at one moment than at the next, as all are.
TEST(Supply, neverSendsAServerToSleepWhileMoreIsWanted)
{
    constexpr double placeMs = 60'000;
    constexpr int stepMs = 10;
    constexpr int stepsOneWay = 2;
    constexpr int momentMs = 100;
    // The fixed seed gives the same run of speeds every time, so a failure can be repeated.
    std::mt19937 random(1);
    for (const double speed : {1.5, 2.5, 5.0, 10.0}) {
        Supply supply;
        supply.restart(placeMs);
        Sender sender{0, 0, 1000, speed};
        std::deque<double> told(stepsOneWay, 200);
        std::deque<double> underway(stepsOneWay, 0);
        double arrivedMs = 0;
        int idleMs = 0;
        for (int ms = 0; arrivedMs < placeMs; ms += stepMs) {
            // Every 100 the line gets a new speed: for 5.0 it lies between 1.5 and 8.5.
            if (ms % momentMs == 0)
                sender.speed = speed * std::uniform_real_distribution(0.3, 1.7)(random);
            const auto length = supply.order(placeMs, 12'000);
            told.push_back(length ? *length : told.back());
            sender.bufferMs = told.front();
            told.pop_front();
            testing::letPass(stepMs);
            sender.goOnOrSleep(stepMs);
            // The line idles when all that was queued has arrived. Over the whole way to the place
            // this may add up to less than 300.
            idleMs += sender.arrivedMs == sender.queuedMs ? stepMs : 0;
            underway.push_back(sender.arrivedMs);
            for (; arrivedMs < underway.front(); arrivedMs += 20)
                supply.arrived(arrivedMs, placeMs);
            underway.pop_front();
        }
        EXPECT_LT(idleMs, 300) << "at " << speed << " times the speed of playing";
    }
}

}  // namespace
}  // namespace aulivo
