/*
 * Plays a connection with a given rate and delay to check that a SendLog takes bytes for late when
 * the network is slow, but not when confirmations merely have a long way. The sender tells the log
 * how much is unconfirmed, asks it for the delay, and either leaves the sound or picture out or
 * sends and notes it. PlayedNetwork meanwhile knows the true lateness, which the test holds
 * against a limit. The log lives through both halves of a case, so it has to notice the change by
 * itself.
 */
#include "runtime/rtmp/SendLog.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <deque>
#include <numeric>

#include "runtime/time/Schedule.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

/// A network that sends one packet after the other, and brings each confirmation back after the way there and back.
class PlayedNetwork {
public:
    // Has to be set before the first send, which divides by it.
    double bytesPerMs = 0;
    double wayMs = 0;

    /// How late the last of the bytes leaves.
    double send(std::int64_t bytes)
    {
        constexpr std::int64_t packet = 1400;
        for (std::int64_t left = bytes; left > 0; left -= packet) {
            const std::int64_t size = std::min(left, packet);
            // A packet starts when the one before it has left, or now if the line is idle. At 250
            // kbit/s, which is 31.25 bytes per ms, one of 1400 bytes takes 44.8 ms.
            _freeAtMs = std::max(_freeAtMs, now()) + static_cast<double>(size) / bytesPerMs;
            // Confirmations never overtake each other: when the way shrinks from 900 to 30 ms,
            // those of new packets still wait for the older ones.
            _confirmedAtMs = std::max(_confirmedAtMs, _freeAtMs + wayMs);
            _packets.push_back({_confirmedAtMs, size});
        }
        return _freeAtMs - now();
    }

    std::int64_t underWay()
    {
        std::erase_if(_packets, [](const Packet& packet) { return packet.confirmedAtMs <= now(); });
        return std::accumulate(_packets.begin(), _packets.end(), std::int64_t{},
                               [](std::int64_t sum, const Packet& packet) { return sum + packet.size; });
    }

private:
    struct Packet {
        double confirmedAtMs;
        std::int64_t size;
    };

    static double now() { return Schedule::instance().now(); }

    std::deque<Packet> _packets;
    double _freeAtMs = 0;
    double _confirmedAtMs = 0;
};

/// Somebody speaks for half a minute while the network changes, and leaves out pictures and sound that would be late.
TEST(SendLog, tellsASlowNetworkFromALongWay)
{
    struct Network {
        double kbitPerSecond, wayMs;
    };
    const struct {
        Network first, then;
        int leastPicturesPerSecond;
        double mostLateMs;
    } cases[] = {
        {{5000, 30}, {5000, 450}, 12, 400}, {{5000, 30}, {600, 450}, 12, 400}, {{5000, 30}, {5000, 900}, 12, 400},
        {{5000, 900}, {5000, 30}, 12, 400}, {{250, 30}, {250, 30}, 5, 1100},   {{5000, 30}, {250, 30}, 5, 1100},
    };
    constexpr int secondsOfEach = 15;
    constexpr int soundMs = 20;
    constexpr int soundBytes = 100;
    constexpr int pictureMs = 60;
    constexpr int pictureBytes = 3000;

    for (const auto& [first, then, leastPicturesPerSecond, mostLateMs] : cases) {
        SCOPED_TRACE(::testing::Message()
                     << then.kbitPerSecond << " kbit/s, " << first.wayMs << " to " << then.wayMs << " ms");
        SendLog log;
        PlayedNetwork network;
        double lateMs = 0;
        // The order matters: the log must know what is unconfirmed before it is asked, and bytes
        // are noted only if they were really sent.
        const auto offer = [&](std::int64_t bytes, double mostDelayMs) {
            log.setWaiting(network.underWay());
            if (log.delayMs() > mostDelayMs)
                return false;
            lateMs = std::max(lateMs, network.send(bytes));
            log.note(bytes);
            return true;
        };
        for (const Network& present : {first, then}) {
            // Kilobits per second are bits per millisecond, so an eighth of them is bytes: 5000
            // gives 625.
            network.bytesPerMs = present.kbitPerSecond / 8;
            network.wayMs = present.wayMs;
            int sent = 0;
            for (int ms = 0; ms < secondsOfEach * 1000; ms += soundMs) {
                // Sound may wait up to 1000 ms and pictures 400, so when it gets tight pictures
                // give way and sound is never left out.
                EXPECT_TRUE(offer(soundBytes, 1000));
                const bool isKeyFrame = ms % 3000 == 0;
                if (ms % pictureMs == 0)
                    sent += offer(isKeyFrame ? 3 * pictureBytes : pictureBytes, 400);
                letPass(soundMs);
            }
            // Of the 250 pictures offered in 15 s, 180 or 75 have to get through. At 250 kbit/s
            // not all can: they need 50 bytes per ms, and the line carries 31.25.
            EXPECT_GE(sent, leastPicturesPerSecond * secondsOfEach);
        }
        EXPECT_LT(lateMs, mostLateMs);
    }
}

}  // namespace
}  // namespace aulivo
