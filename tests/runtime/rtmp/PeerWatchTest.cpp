#include "runtime/rtmp/PeerWatch.h"

#include <gtest/gtest.h>

#include <QTcpSocket>

#include "service/net/Listener.h"
#include "support/MachineTime.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;

TEST(PeerWatch, tellsAQuietPeerFromOneThatIsGone)
{
    const testing::MachineTime machine;  // its system asks the peer, and answers for it
    std::shared_ptr<service::Link> peer;
    const service::Listener listener(0, [&](auto link) { peer = std::move(link); });
    QTcpSocket socket;
    socket.connectToHost("127.0.0.1", listener.port());
    ASSERT_TRUE(waitFor([&] { return peer && socket.state() == QAbstractSocket::ConnectedState; }));

    constexpr int patienceMs = 2000;
    constexpr int betweenQuestionsMs = 10;
    PeerWatch watch(static_cast<int>(socket.socketDescriptor()), patienceMs);
    testing::letPass(patienceMs + 500);
    for (int ms = 0; ms < patienceMs; ms += betweenQuestionsMs) {
        ASSERT_FALSE(watch.isGone(betweenQuestionsMs));
        testing::letPass(betweenQuestionsMs);
    }
    peer->dropPackets(true);
    EXPECT_TRUE(waitFor([&] { return watch.isGone(betweenQuestionsMs); }));
}

}  // namespace
}  // namespace aulivo
