#include "service/net/Link.h"

#include <gtest/gtest.h>

#include <QTcpSocket>

#include "service/net/Listener.h"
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
        std::shared_ptr<service::Link> server;
        qint64 received = 0;
        const service::Listener listener(0, [&](auto link) {
            server = std::move(link);
            server->onBytes = [&](const QByteArray& bytes) { received += bytes.size(); };
        });
        QTcpSocket client;
        client.connectToHost("127.0.0.1", listener.port());
        ASSERT_TRUE(waitFor([&] { return server != nullptr; }));

        const double expected = bytesPerSecond * seconds;
        const QByteArray more(static_cast<qsizetype>(2 * expected), 'x');
        server->setBytesPerSecond(bytesPerSecond);
        server->send(more);
        client.write(more);
        letPass(1000 * seconds);
        EXPECT_NEAR(static_cast<double>(received), expected, expected / 100);
        EXPECT_NEAR(static_cast<double>(client.bytesAvailable()), expected, expected / 100);
    }
}

}  // namespace
}  // namespace aulivo
