/*
 * Checks when a lost or silent connection is tried again and when the user is told that the
 * network is away or back. One played server offers a center and a board, and a keeper watches
 * over each. The tests silence or cut links, let time pass, and compare the attempts made for the
 * board and what was told. The fixture plays the owner of the board's connection: the keeper calls
 * connect(), which answers with lost() or connected(), or with neither while an attempt is under
 * way. A test that compares the times of attempts has to set lostAtMs first.
 */
#include "net/NetworkWatch.h"

#include <gtest/gtest.h>

#include "net/LiveServerConnectionManager.h"
#include "runtime/time/Random.h"
#include "service/net/PlayedHosts.h"
#include "service/rtmp/RtmpServer.h"
#include "support/PlayedTime.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;
using Servers = LiveServerConnectionManager;

/// A center, and a board on which something may be awaited.
class NetworkWatchTest : public ::testing::Test {
protected:
    NetworkWatchTest()
    {
        random::setSource([] { return 1; });  // the longest pause
        for (const char* name : {"center", "board"})
            server.application(name);
        Servers::center()->connect(server.uri("center"));
        Servers::whiteboard()->connect(server.uri("board"));
        EXPECT_TRUE(waitFor([] { return Servers::center()->isConnected() && Servers::whiteboard()->isConnected(); }));
        // No test here may lead to a new connection to the center, so asking for one fails the
        // test.
        center = network->keep(Servers::center(), [] { FAIL() << "another login"; });
        center->isVital = true;
        center->isLeftHanging = true;
        board = network->keep(Servers::whiteboard(), [this] { connect(); });
        board->isVital = true;
        // Silence counts only while something is awaited. With heardAtMs at 5000 and the time at
        // 17,000 it is 12 s.
        board->secondsOfSilence = [this] { return isAwaited ? (now() - heardAtMs) / 1000 : 0; };
        network->onTurn = [this] { told += network->isThere() ? u"back"_s : u"away"_s; };
    }
    // The source is set for the whole process, so it is taken back for the tests that follow.
    ~NetworkWatchTest() override { random::setSource({}); }

    // Makes one attempt as the flags demand: slow leaves it open, refused reports the loss at
    // once, and otherwise it reconnects and reports success.
    void connect()
    {
        // Rounded to tenths of a second: 2230 ms after the loss are noted as 2.2.
        attempts += qRound((now() - lostAtMs) / 100) / 10.0;
        if (isSlow)
            return;
        if (isRefused)
            return board->lost();
        hosts.areAllUnreachable = false;  // there is another way
        Servers::whiteboard()->reconnect();
        ASSERT_TRUE(waitFor([] { return Servers::whiteboard()->isConnected(); }));
        // Without this the silence goes on counting across the new connection, as if it had
        // brought nothing.
        if (!bringsNothing)
            heardAtMs = now();
        board->connected();
    }
    static void pass(double seconds) { letPass(1000 * seconds); }
    void loseNetwork()
    {
        vanish("center");
        vanish("board");
    }
    void vanish(const char* name)  ///< without a word; and nobody gets in any more
    {
        // This keeps new connections from every host, whichever application is named. Existing
        // links of the other application go on speaking.
        hosts.areAllUnreachable = true;
        for (const auto& client : server.application(name).clients())
            client->link().fallSilent();
    }
    // Ends the silence of the center's latest client and sends something, since the watch notices
    // only what arrives.
    void centerSpeaks()
    {
        const auto& client = server.application("center").clients().back();
        client->link().speakAgain();
        client->call("ping");
    }
    [[nodiscard]] static double now() { return Schedule::instance().now(); }
    [[nodiscard]] std::size_t questions() { return server.application("board").calls("monitorAlive").size(); }

    service::RtmpServer server;
    // Needs the port, so the server has to be declared before it.
    service::PlayedHosts hosts{server.port()};
    std::shared_ptr<NetworkWatch> network = make<NetworkWatch>();
    std::shared_ptr<ConnectionKeeper> center;
    std::shared_ptr<ConnectionKeeper> board;

    bool isAwaited = false;
    double heardAtMs = 0;  // what is awaited, the last time
    bool isRefused = false;
    bool bringsNothing = false;
    bool isSlow = false;  // an attempt has no end yet
    double lostAtMs = 0;
    QList<double> attempts;  // seconds after the loss
    QStringList told;
};

TEST_F(NetworkWatchTest, asksOnceWhetherASilentServerIsThere)
{
    // The server answers, so a silent board is asked once in the second minute and then left
    // alone. The user's wish leads to one more question, but to no attempt.
    server.application("board").setMethod("monitorAlive", [](auto&, const auto&) { return nullptr; });
    pass(60);
    EXPECT_EQ(questions(), 0) << "nothing is awaited";
    isAwaited = true;
    heardAtMs = now();
    pass(60);
    EXPECT_EQ(questions(), 1);
    board->connectNow();
    pass(2);
    EXPECT_EQ(questions(), 2) << "it may hang since then";
    EXPECT_TRUE(attempts.isEmpty() && told.isEmpty());
}

TEST_F(NetworkWatchTest, givesServersThatNeverAnswerOneChance)
{
    // The question itself silences the link, on the new connection too. In the whole minute that
    // may cost one attempt, not one after the other.
    server.application("board").onCommand = [](service::RtmpPeer& client, const QString& command) {
        if (command == u"monitorAlive")
            client.link().fallSilent();
    };
    isAwaited = true;
    heardAtMs = now();
    pass(60);
    EXPECT_EQ(attempts.size(), 1);
}

TEST_F(NetworkWatchTest, triesAgainAfterGrowingPauses)
{
    isRefused = true;
    lostAtMs = now();
    // The link is really closed here, not just silent. The keeper learns of it through lost(),
    // which the owner has to call.
    server.application("board").clients().back()->link().cutAfter(0);
    ASSERT_TRUE(waitFor([] { return !Servers::whiteboard()->isConnected(); }));
    board->lost();
    pass(40);
    // The pauses between the attempts are 2 s, 5 s and then 10 s each time.
    EXPECT_EQ(attempts, QList<double>({0.2, 2.2, 7.2, 17.2, 27.2, 37.2}));

    isRefused = false;
    // The user doesn't wait for the pause to end: the seventh attempt is made within this call.
    board->connectNow();
    EXPECT_EQ(attempts.size(), 7) << "as the user wishes";
    EXPECT_TRUE(board->isSound());
    board->connectNow();
    EXPECT_EQ(attempts.size(), 7) << "nothing is wrong with it";
}

TEST_F(NetworkWatchTest, replacesASilentConnectionAsTheUserWishesOnceNothingOfItIsPlayed)
{
    // As long as something of the old connection is played, the user's wish must not replace it.
    // The wish isn't made up for later either, so the test asks again once playing has ended.
    bool isPlayed = true;
    board->isStillPlayed = [&] { return isPlayed; };
    isAwaited = true;
    heardAtMs = now();
    pass(2);
    board->connectNow();
    pass(1);
    EXPECT_TRUE(attempts.isEmpty()) << "it would be lost";

    isPlayed = false;
    board->connectNow();
    pass(1);
    EXPECT_EQ(attempts.size(), 1);
}

/// At a server that was never reached nobody can knock.
TEST_F(NetworkWatchTest, triesAtOnceWhatFailedForWantOfANetwork)
{
    int tries = 0;
    // Declared on its own because the callback below refers to the keeper that keep() returns.
    std::shared_ptr<ConnectionKeeper> movie;
    movie = network->keep(Servers::movie(), [&] {
        ++tries;
        // Each try ends at once, and its outcome depends only on whether the hosts can be reached.
        hosts.areAllUnreachable ? movie->lost() : movie->connected();
    });
    loseNetwork();
    movie->connectNow();
    pass(5);
    network->doubt();
    pass(30);
    // Stops within a second after a try, so that the next regular one is nearly a whole pause
    // away. A try in the 4 s below can then only come from noticing that the network is back.
    for (const int before = tries; tries == before;)
        pass(1);
    const int inVain = tries;
    hosts.areAllUnreachable = false;
    pass(4);
    EXPECT_EQ(tries, inVain + 1) << "the next one was due after 10 s";
}

TEST_F(NetworkWatchTest, takesNoAttemptForTheEndOfAnOutage)
{
    isAwaited = true;
    heardAtMs = now();
    loseNetwork();
    // Long enough for the outage to be told before the user begins to tap.
    pass(25.4);
    for (int tap = 0; tap < 10; ++tap) {
        // An attempt that is merely under way must not be told as "back", nor lead to a second
        // "away".
        network->connectNow();
        pass(1);
    }
    EXPECT_EQ(told, QStringList({u"away"_s}));
}

/// Somebody with the floor hears nothing over the relay, for as long as they like.
TEST_F(NetworkWatchTest, countsFromTheNetworksLastWord)
{
    // Set by hand below, because the test plays the owner of this connection as well.
    double heardOnTheFloorAtMs = now();
    const auto floor = network->keep(Servers::streaming(), [] {});
    floor->isLeftHanging = true;
    floor->secondsOfSilence = [&] { return (now() - heardOnTheFloorAtMs) / 1000; };
    Servers::streaming()->connect(server.uri("center"));
    ASSERT_TRUE(waitFor([] { return Servers::streaming()->isConnected(); }));
    floor->connected();
    // For half a minute every client of the center hears something each 5 s, so the watch has a
    // recent last word when the network goes.
    for (int i = 0; i < 6; ++i) {
        pass(5);
        for (const auto& client : server.application("center").clients())
            client->call("ping");
        heardOnTheFloorAtMs = now();
    }
    loseNetwork();
    // Nothing is told 18 s after the last word, but it is after 23 s. Counting from an earlier
    // moment would tell it too soon.
    pass(18);
    EXPECT_TRUE(told.isEmpty());
    pass(5);
    EXPECT_EQ(told, QStringList({u"away"_s}));
}

/// A close that was waiting is heard before anything else.
TEST_F(NetworkWatchTest, takesItsOwnAbsenceForOneOfTheNetwork)
{
    const auto isLossExplained = [this] { return network->explainsLossOf(*Servers::whiteboard()); };
    // Ordinary time with a word from the center in between explains no loss.
    pass(5);
    centerSpeaks();
    pass(2);
    EXPECT_FALSE(isLossExplained());
    // Twenty seconds go by in one sleep, and the center speaks directly afterwards. A loss heard
    // now is put down to the absence; 3 s later that no longer holds. Nothing is told, though the
    // gap is as long as an outage.
    testing::PlayedTime::current()->sleep(20'000);
    centerSpeaks();
    letPass(0);
    EXPECT_TRUE(isLossExplained());
    pass(1);
    EXPECT_TRUE(isLossExplained()) << "it may be heard a moment later";
    pass(2);
    EXPECT_FALSE(isLossExplained());
    EXPECT_TRUE(told.isEmpty());
}

TEST_F(NetworkWatchTest, tellsOfEachLongOutageOnce)
{
    isAwaited = true;
    // Only the outages of 40 s and 25 s are told; the one of 15 s passes without a word.
    for (const double seconds : {15, 40, 25}) {
        SCOPED_TRACE(seconds);
        heardAtMs = lostAtMs = now();
        loseNetwork();
        pass(seconds);
        EXPECT_EQ(told, seconds > 20 ? QStringList({u"away"_s}) : QStringList());
        EXPECT_TRUE(attempts.isEmpty()) << "who is not let in doesn't try";
        // Now the board is tried within 4 s. That alone doesn't end the outage: "back" is told
        // only after the center has been heard again.
        hosts.areAllUnreachable = false;
        pass(4);
        EXPECT_EQ(attempts.size(), 1);
        EXPECT_FALSE(told.contains(u"back"_s)) << "the center hangs on";
        centerSpeaks();
        pass(5);
        EXPECT_EQ(told, seconds > 20 ? QStringList({u"away"_s, u"back"_s}) : QStringList());
        // Each round expects its own attempts and words, so nothing may be left from the one
        // before.
        attempts.clear();
        told.clear();
    }
}

/// As who joins then, it finds another way to the same.
TEST_F(NetworkWatchTest, givesUpAServerThatLetsNobodyInWhileOthersAreHeard)
{
    // The center answers when asked, which shows that the network is there and only the board is
    // gone.
    server.application("center").setMethod("monitorAlive", [](auto&, const auto&) { return nullptr; });
    isAwaited = true;
    for (const bool isUserWaiting : {false, true}) {
        SCOPED_TRACE(isUserWaiting);
        heardAtMs = lostAtMs = now();
        vanish("board");
        pass(2);
        if (isUserWaiting)
            network->connectNow();
        // Without the user the board is replaced within 13 s of vanishing. With a tap after 2 s it
        // takes 6 s at most.
        pass(isUserWaiting ? 4 : 11);
        EXPECT_EQ(attempts.size(), 1);
        EXPECT_TRUE(board->isSound());
        attempts.clear();
    }
    EXPECT_TRUE(told.isEmpty());
}

TEST_F(NetworkWatchTest, noticesThatALaterServerVanishesBeforeItBroughtAnything)
{
    isAwaited = true;
    bringsNothing = true;
    // Set only once. As the new connections bring nothing, the silence keeps growing through both
    // rounds.
    heardAtMs = now();
    for (const int vanished : {1, 2}) {
        vanish("board");
        pass(12);
        // The attempts aren't cleared, so the second round has to end with two.
        EXPECT_EQ(attempts.size(), vanished);
    }
}

/// Only where even a new one brings neither an answer nor anything else, there may be nothing to say.
TEST_F(NetworkWatchTest, givesUpAConnectionThatWasMadeAnewAsSoonAsTheFirst)
{
    // Each case describes the second connection: whether it answers the question, for how long it
    // brings something, and whether anybody is let in when it falls silent.
    const struct {
        const char* breaks;
        bool isAnswered;
        double bringsSeconds;
        bool letsNobodyIn;
    } cases[] = {
        {"before its server has answered", false, 0, true},
        {"once it has", true, 0, false},
        {"once it has brought something instead", false, 4, false},
    };
    isAwaited = true;
    for (const auto& [breaks, isAnswered, bringsSeconds, letsNobodyIn] : cases) {
        SCOPED_TRACE(breaks);
        // Until the first attempt the question silences the link in each case; afterwards only
        // where the case has no answer. The flag is copied by name because structured bindings
        // can't be captured plainly before C++20.
        server.application("board").onCommand = [&, isAnswered = isAnswered](auto& client, const QString& command) {
            if (command == u"monitorAlive" && (attempts.isEmpty() || !isAnswered))
                client.link().fallSilent();
        };
        attempts.clear();
        heardAtMs = now();
        while (attempts.isEmpty())
            pass(1);
        // In the third case this makes eight steps of half a second, each of which counts as
        // something heard.
        for (double second = 0; second < bringsSeconds; second += 0.5) {
            pass(0.5);
            heardAtMs = now();
        }
        hosts.areAllUnreachable = letsNobodyIn;
        server.application("board").clients().back()->link().fallSilent();
        // The second connection has to be given up within 13 s, however it behaved before.
        pass(13);
        EXPECT_EQ(attempts.size(), 2);
    }
}

TEST_F(NetworkWatchTest, takesAVanishedServerAsSoonAsItIsBack)
{
    // Every attempt fails at once, so within 40 s the pauses grow to their full length.
    isAwaited = isRefused = true;
    heardAtMs = now();
    vanish("board");
    pass(40);
    // Waits for a fresh attempt, so that the 4 s below lie well before the next regular one.
    for (const auto before = attempts.size(); attempts.size() == before;)
        pass(1);
    hosts.areAllUnreachable = isRefused = false;
    pass(4);
    EXPECT_TRUE(board->isSound()) << "the next attempt was due after 10 s";
}

/// It may have answered, and not be ready yet.
TEST_F(NetworkWatchTest, doesNotTakeTheOneBeingTriedForTheOneThatVanished)
{
    // The attempt stays open, as connect() reports neither success nor loss.
    isAwaited = isSlow = true;
    heardAtMs = now();
    vanish("board");
    while (attempts.isEmpty())
        pass(1);
    hosts.areAllUnreachable = false;
    // Only the old address stays out of reach. The connection goes on to the same server by
    // another loopback address, and the server's being there must not set off a second attempt.
    hosts.unreachable = {"127.0.0.1"};
    Servers::whiteboard()->connectionProxy()->renew();
    Servers::whiteboard()->connect(server.uri("board").replace(u"127.0.0.1"_s, u"127.0.0.2"_s));
    pass(6);
    ASSERT_TRUE(Servers::whiteboard()->isConnected());
    EXPECT_EQ(attempts.size(), 1);
}

TEST_F(NetworkWatchTest, letsAnAttemptGoOnHoweverOftenTheUserAsks)
{
    // The open attempt outlasts three wishes 2 s apart, and none of them begins another.
    board->triesAllWays = isSlow = true;
    server.application("board").clients().back()->link().cutAfter(0);
    ASSERT_TRUE(waitFor([] { return !Servers::whiteboard()->isConnected(); }));
    board->lost();
    for (int i = 0; i < 3; ++i) {
        pass(2);
        network->connectNow();
    }
    EXPECT_EQ(attempts.size(), 1);
}

/// The old one may speak again at any moment, and would be broken off then.
TEST_F(NetworkWatchTest, replacesSoonWhatHangsBesideOthers)
{
    // Both links stay silent although hosts can be reached again. After doubt() the board is
    // replaced within 1.4 s, while the center is left hanging.
    loseNetwork();
    pass(3);
    hosts.areAllUnreachable = false;
    network->doubt();
    pass(1.4);
    EXPECT_EQ(attempts.size(), 1);
}

TEST_F(NetworkWatchTest, leavesAConnectionHangingOnlyWhileItIsOpen)
{
    // Twenty seconds of silence lead to no attempt as long as the link is open. Once it is cut,
    // lost() makes one before it returns.
    board->isLeftHanging = true;
    isAwaited = true;
    heardAtMs = now();
    server.application("board").clients().back()->link().fallSilent();
    pass(20);
    EXPECT_TRUE(attempts.isEmpty());
    server.application("board").clients().back()->link().cutAfter(0);
    ASSERT_TRUE(waitFor([] { return !Servers::whiteboard()->isConnected(); }));
    board->lost();
    EXPECT_EQ(attempts.size(), 1);
    EXPECT_TRUE(board->isSound());
}

TEST_F(NetworkWatchTest, endsWithWhoeverKeepsTheConnection)
{
    isRefused = true;
    board->lost();
    // Releases the owner's hold on the keeper while a new attempt is still due. Nothing may call
    // back after that, though the watch itself lives on.
    board.reset();
    pass(20);
    EXPECT_TRUE(attempts.isEmpty());
}

}  // namespace
}  // namespace aulivo
