/*
 * Checks over loopback sockets that a PeerWatch calls a peer gone when it stops answering, but not
 * when it is merely quiet or the network is bad for a while. A WatchedConnection holds both ends:
 * the QTcpSocket whose descriptor is watched, and the Link that the listener hands over. The tests
 * ask isGone() every few milliseconds and switch packet loss on and off in between. What the
 * socket writes and what the peer receives go to one counter, so zero means that all of it has
 * arrived.
 */
#include "runtime/rtmp/PeerWatch.h"

#include <gtest/gtest.h>

#include <QDeadlineTimer>
#include <QTcpSocket>
#include <random>

#include "service/net/Listener.h"
#include "service/net/setSocketOption.h"
#include "support/MachineTime.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

constexpr int betweenQuestionsMs = 10;

/// A connection whose other end this machine's system answers for.
class WatchedConnection {
public:
    explicit WatchedConnection(double patienceMs)
    {
        _socket.connectToHost("127.0.0.1", _listener.port());
        // Being connected here and being accepted there come in no fixed order, and the lines
        // below need both.
        EXPECT_TRUE(waitFor([this] { return _peer && isOpen(); }));
        _socket.setSocketOption(QAbstractSocket::LowDelayOption, 1);
        _peer->onBytes = [this](const QByteArray& bytes) { _bytesUnderWay -= bytes.size(); };
        // Made last, since the socket has no descriptor to watch before it is connected.
        _watch.emplace(static_cast<int>(_socket.socketDescriptor()), patienceMs);
    }

    void speakBothWays()
    {
        const QByteArray word(200, 'a');
        _bytesUnderWay += _socket.write(word);
        _peer->send(word);
    }
    void dropPackets(bool toPeer, bool fromPeer)
    {
        _peer->dropPackets(toPeer);
        // Each end discards what comes in to it, so loss on the way to the peer is set at the peer
        // and loss on the way back at the socket.
        service::dropPackets(_socket.socketDescriptor(), fromPeer);
    }

    [[nodiscard]] bool isGone() { return _watch->askWhetherGone(); }
    [[nodiscard]] bool isOpen() const { return _socket.state() == QAbstractSocket::ConnectedState; }
    [[nodiscard]] bool hasAllArrived() const { return _bytesUnderWay == 0; }

private:
    std::shared_ptr<service::Link> _peer;
    service::Listener _listener{0, [this](auto link) { _peer = std::move(link); }};
    QTcpSocket _socket;
    std::optional<PeerWatch> _watch;
    qint64 _bytesUnderWay = 0;
};

TEST(PeerWatch, tellsAQuietPeerFromOneThatIsGone)
{
    const testing::MachineTime machine;
    constexpr int patienceMs = 2000;
    WatchedConnection connection(patienceMs);
    // The first question comes after a silence longer than the patience: 2500 ms against 2000.
    letPass(patienceMs + 500);
    for (int ms = 0; ms < patienceMs; ms += betweenQuestionsMs) {
        ASSERT_FALSE(connection.isGone());
        letPass(betweenQuestionsMs);
    }
    connection.dropPackets(true, false);
    EXPECT_TRUE(waitFor([&] { return connection.isGone(); }));
}

TEST(PeerWatch, leavesVoicesToABadNetworkAndNoticesSoonThatItIsBack)
{
    const testing::MachineTime machine;
    std::mt19937 random(static_cast<unsigned>(GTEST_FLAG_GET(random_seed)));
    std::vector<std::unique_ptr<WatchedConnection>> connections(16);
    for (auto& connection : connections)
        connection = std::make_unique<WatchedConnection>(10'000);
    const auto watch = [&](int ms, unsigned percentLost) {
        const auto isLost = [&] { return random() % 100 < percentLost; };
        for (const QDeadlineTimer end(ms); !end.hasExpired(); letPass(betweenQuestionsMs)) {
            for (const auto& connection : connections) {
                ASSERT_FALSE(connection->isGone());
                ASSERT_TRUE(connection->isOpen());
                connection->dropPackets(isLost(), isLost());
                // The clear phases add no words, which leaves them to deliver what the lossy ones
                // held up.
                if (percentLost > 0)
                    connection->speakBothWays();
            }
        }
    };
    // Each phase is shorter than the patience of 10 s, even the 3.5 s in which nothing gets
    // through. An ASSERT leaves just the lambda, so this macro is what ends the test.
    ASSERT_NO_FATAL_FAILURE(watch(4000, 50));
    ASSERT_NO_FATAL_FAILURE(watch(3000, 0));
    ASSERT_NO_FATAL_FAILURE(watch(3500, 100));
    ASSERT_NO_FATAL_FAILURE(watch(2000, 0));
    for (const auto& connection : connections)
        EXPECT_TRUE(connection->hasAllArrived());
}

}  // namespace
}  // namespace aulivo
