/*
 * Measures in two rounds: an empty call gives the latency, and a call with 32,768 characters gives
 * the time for a known load. Each step starts from the answer to the one before, so a client that
 * does not answer stops it.
 */
#include "service/rtmp/measureBandwidth.h"

namespace aulivo::service {
namespace {

/// Tells how many milliseconds the client took to answer.
void time(RtmpPeer& client, const QString& load, const std::function<void(double ms)>& done)
{
    const double sent = Schedule::instance().now();
    client.call("onBWCheck", {load}, [sent, done](const Value&) { done(Schedule::instance().now() - sent); });
}

}  // namespace

void measureBandwidth(RtmpPeer& client)
{
    time(client, {}, [&client](double latencyMs) {
        const QString load(32'768, u'x');
        time(client, load, [&client, latencyMs, size = load.size()](double ms) {
            const double bits = static_cast<double>(size) * 8;
            // Bits per millisecond are kilobits per second: 262,144 bits in 120 ms with 20 ms
            // latency give about 2,621. The minimum of 1 ms prevents division by zero or a
            // negative time.
            client.call("onBWDone", {bits / std::max(1.0, ms - latencyMs), 0, 0, latencyMs});
        });
    });
}

}  // namespace aulivo::service
