#include <gtest/gtest.h>

#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/time/Schedule.h"
#include "service/rtmp/RtmpServer.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// As for somebody who speaks in a seminar behind a company's web proxy.
TEST(TunnelTest, carriesBothWaysAtOnceWhereAnswersTakeTheirTime)
{
    service::RtmpServer server;
    auto& room = server.application("room");
    const auto connection = make<RtmpConnection>();
    connection->connect(server.uri("room", "rtmpt"));
    ASSERT_TRUE(waitFor([&] { return connection->isConnected() && !room.clients().empty(); }));

    const auto now = [] { return Schedule::instance().now(); };
    double latestMs = 0;
    const auto hear = [&](const auto& values) { latestMs = std::max(latestMs, now() - values[0].toNumber()); };
    connection->client()->set("say", [&](const auto& values) {
        hear(values);
        return Value();
    });
    room.setMethod("say", [&](service::RtmpPeer&, const auto& values) {
        hear(values);
        return Value();
    });
    server.line().slowDown(500'000 / 8.0);
    double longestSilenceMs = 0;
    constexpr double stepMs = 50;
    for (double passedMs = 0; passedMs < 30'000; passedMs += stepMs) {
        room.clients().front()->call("say", {now(), QString(2800, u'x')});  // 450 kbit/s
        connection->call("say", std::nullopt, {now(), QString(600, u'x')});
        letPass(stepMs);
        longestSilenceMs = std::max(longestSilenceMs, now() - connection->heardAtMs());
    }
    EXPECT_LT(longestSilenceMs, 500);
    EXPECT_LT(latestMs, 1000);
}

}  // namespace
}  // namespace aulivo
