#include "runtime/rtmp/SendLog.h"

#include <gtest/gtest.h>

#include "support/ManualTime.h"

namespace aulivo {
namespace {

TEST(SendLog, tellsASlowNetworkFromALongWay)
{
    testing::ManualTime time;
    constexpr std::int64_t bytes = 100;
    constexpr int everyMs = 20;
    constexpr std::int64_t onTheWay = 600 / everyMs * bytes;
    SendLog log;
    const auto sendFor = [&](int ms, std::int64_t waiting, std::int64_t growth = 0) {
        for (int passed = 0; passed < ms; passed += everyMs) {
            log.note(bytes);
            log.setWaiting(waiting += growth);
            time.advance(everyMs);
        }
    };
    sendFor(600, 0, bytes);
    sendFor(2000, onTheWay);
    EXPECT_LT(log.delayMs(), 50) << "to the other end of the world and back";
    sendFor(1000, onTheWay, bytes);
    EXPECT_GT(log.delayMs(), 900) << "nothing arrives any more";
}

}  // namespace
}  // namespace aulivo
