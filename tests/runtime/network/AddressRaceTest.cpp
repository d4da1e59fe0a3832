/*
 * Races connections to the addresses of a name against listeners on this machine, while the test
 * itself plays the name server through hosts::setNames. A race tells its outcome later through
 * onWon or onFailed, and the helpers of the fixture turn either one into a text to compare. The
 * listeners share one port, because a race takes a single port for all addresses of a name. Times
 * come from Schedule and are compared as exact numbers.
 */
#include "runtime/network/AddressRace.h"

#include <gtest/gtest.h>

#include <QTcpServer>

#include "service/net/Listener.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;

constexpr const char* lost = "127.0.0.2";  // all packets to it
constexpr const char* there = "127.0.0.3";
// Nobody listens at this address, so a connection to it is refused at once.
constexpr const char* refusing = "127.0.0.4";
constexpr const char* thereToo = "127.0.0.5";
constexpr const char* thereByIpv6 = "::1";

class AddressRaceTest : public ::testing::Test {
protected:
    // The names don't belong to the fixture and would stay set for the tests that follow.
    ~AddressRaceTest() override { hosts::setNames({}); }

    /// The address that has won, or why none did, and after how long.
    std::pair<QString, double> outcome(const QStringList& addresses)
    {
        // The name is made of its addresses, so two cases with the same list ask for the same
        // name.
        const QString name = addresses.join(u' ');
        QList<QHostAddress> all;
        for (const QString& address : addresses)
            all.append(QHostAddress(address));
        hosts::setNames({{name, all}});
        const double begin = Schedule::instance().now();
        const QString end = winnerOf(name);
        return {end, Schedule::instance().now() - begin};
    }

    // Both callbacks write into one string. It must still be empty after run(), because a caller
    // may not be ready for an outcome within the call.
    [[nodiscard]] QString winnerOf(const QString& name) const
    {
        const auto race = make<AddressRace>(hosts::Address{name, listener.port()});
        QString end;
        race->onWon = [&](AddressRace::Socket socket) { end = socket->peerAddress().toString(); };
        race->onFailed = [&](const QString& reason) { end = reason; };
        race->run();
        EXPECT_TRUE(end.isEmpty()) << "an outcome within the call";
        EXPECT_TRUE(waitFor([&] { return !end.isEmpty(); }));
        return end;
    }

    std::vector<std::shared_ptr<service::Link>> clients;
    // Port 0 lets the system choose a free port. The listener named silent is declared later
    // because it takes over that port.
    service::Listener listener{0, [this](auto link) { clients.push_back(std::move(link)); }, there};
    service::Listener silent{listener.port(), [](const auto&) {}, lost};
};

TEST_F(AddressRaceTest, takesTheFirstAddressThatAnswers)
{
    QTcpServer other;
    ASSERT_TRUE(other.listen(QHostAddress(thereByIpv6), listener.port()));
    silent.dropPackets();
    // The cases run in this order within one fixture: the third gets past the lost address after
    // 300 ms, the fourth has the same list and expects 0.
    const struct {
        QStringList addresses;
        QString end;
        double afterMs;
    } cases[] = {
        {{there, lost}, there, 0},
        {{refusing, there}, there, 0},
        {{lost, refusing, there}, there, 300},
        {{lost, refusing, there}, there, 0},            // known by now
        {{lost, lost, thereByIpv6}, thereByIpv6, 300},  // the other kind has the second turn
        {{refusing, refusing}, "Connection refused", 0},
        {{}, "Unknown error", 0},  // the system would have a reason
    };
    for (const auto& [addresses, end, afterMs] : cases)
        EXPECT_EQ(outcome(addresses), std::pair(end, afterMs)) << addresses.join(u' ').toStdString();
}

/// Else all would stay with the first machine, also when it accepts connections and answers nothing.
TEST_F(AddressRaceTest, followsTheNameServerWhereItCan)
{
    const service::Listener other{listener.port(), [](const auto&) {}, thereToo};
    // In the second round thereToo comes first while there is still in the list, so a race that
    // stayed with its last winner would fail.
    for (const char* first : {there, thereToo, there}) {
        hosts::setNames({{"shared.test", {QHostAddress(first), QHostAddress(there), QHostAddress(thereToo)}}});
        EXPECT_EQ(winnerOf("shared.test"), first);
    }
}

TEST_F(AddressRaceTest, leavesNobodyBehind)
{
    silent.dropPackets();
    // Both addresses would accept. A second later there is still one client, so the race has left
    // no further connection behind.
    EXPECT_EQ(outcome({there, there}).first, there);
    testing::letPass(1000);
    EXPECT_EQ(clients.size(), 1);

    hosts::setNames({{"server.test", {QHostAddress(lost), QHostAddress(there)}}});
    auto race = make<AddressRace>(hosts::Address{"server.test", listener.port()});
    race->onWon = [](const AddressRace::Socket&) { FAIL() << "nobody waits for it any more"; };
    race->run();
    // The lost address comes first and holds the race up for longer than these 100 ms. Once the
    // race is destroyed it must not go on to the next address, so the one client from above stays
    // the only one.
    testing::letPass(100);
    race.reset();
    testing::letPass(1000);
    EXPECT_EQ(clients.size(), 1);
}

}  // namespace
}  // namespace aulivo
