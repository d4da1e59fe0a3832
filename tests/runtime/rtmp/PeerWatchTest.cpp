#include "runtime/rtmp/PeerWatch.h"

#include <gtest/gtest.h>

#include <QTcpSocket>

#include "service/net/Listener.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

TEST(PeerWatch, tellsAQuietPeerFromOneThatIsGone)
{
    std::shared_ptr<service::Link> peer;
    const service::Listener listener(0, [&](auto link) { peer = std::move(link); });
    QTcpSocket socket;
    socket.connectToHost("127.0.0.1", listener.port());
    ASSERT_TRUE(testing::waitFor([&] { return peer && socket.state() == QAbstractSocket::ConnectedState; }));

    constexpr int patienceMs = 2000;
    constexpr int silenceMs = 2500;
    PeerWatch watch(static_cast<int>(socket.socketDescriptor()), patienceMs);
    testing::letPass(silenceMs);
    EXPECT_FALSE(watch.isGone(silenceMs));
    peer->dropPackets(true);
    testing::letPass(silenceMs);
    EXPECT_TRUE(watch.isGone(silenceMs));
}

}  // namespace
}  // namespace aulivo
