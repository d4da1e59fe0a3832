/*
 * Checks the throttle of a link by offering it more than it can carry, in both directions at once,
 * and comparing what has arrived with the rate.
 */
#include "service/net/Link.h"

#include <gtest/gtest.h>

#include "support/ServedSocket.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

TEST(LinkTest, carriesAsMuchAsASlowLineBothWays)
{
    constexpr double seconds = 3;
    for (const double bytesPerSecond : {2'000, 31'250, 100'000}) {
        SCOPED_TRACE(bytesPerSecond);
        testing::ServedSocket socket;
        socket.connect();
        ASSERT_TRUE(waitFor([&] { return socket.server != nullptr; }));

        const double expected = bytesPerSecond * seconds;
        // Twice the expected amount keeps the line busy to the end: at 2,000 bytes per second
        // 12,000 are sent, and 6,000 give or take 60 must arrive.
        const QByteArray more(static_cast<qsizetype>(2 * expected), 'x');
        socket.server->setBytesPerSecond(bytesPerSecond);
        socket.server->send(more);
        socket.client.write(more);
        letPass(1000 * seconds);
        EXPECT_NEAR(static_cast<double>(socket.received), expected, expected / 100);
        EXPECT_NEAR(static_cast<double>(socket.client.bytesAvailable()), expected, expected / 100);
    }
}

}  // namespace
}  // namespace aulivo
