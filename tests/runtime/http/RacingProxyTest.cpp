/*
 * Plays the client of the proxy over real local sockets and checks whom it lets pass. Host, port
 * and password come from queryProxy(), the password as a raw header of the answer, and the CONNECT
 * lines are written by hand so that they can be wrong or broken off. A listener of the test's own
 * is the target behind the proxy. The crowd tests mix or precede proper clients with strangers and
 * watch that the former are still answered, while the last one takes away the means to listen at
 * all.
 */
#include "runtime/http/RacingProxy.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QTcpSocket>
#include <random>

#include "service/net/Listener.h"
#include "support/MachineTime.h"
#include "support/Usage.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

TEST(RacingProxy, letsNobodyElseThrough)
{
    int connections = 0;
    const service::Listener server(0, [&](const auto&) { ++connections; });
    RacingProxy proxy;
    const QNetworkProxy place = proxy.queryProxy(QNetworkProxyQuery(QUrl("http://127.0.0.1"))).constFirst();
    // Ends after the request line, without the blank line that closes the head, so that headers
    // can still be put behind it.
    const QByteArray request = u"CONNECT 127.0.0.1:%1 HTTP/1.1\r\n"_s.arg(server.port()).toLatin1();
    const auto answerTo = [&](const QByteArray& headers) {
        QTcpSocket client;
        client.connectToHost(place.hostName(), place.port());
        client.write(request + headers + "\r\n");
        EXPECT_TRUE(testing::waitFor([&] { return client.canReadLine(); }));
        return client.readLine();
    };
    // The refusal has to come first: the count of 0 after it shows that the target was not even
    // contacted for a client without the password.
    EXPECT_EQ(answerTo({}), "HTTP/1.1 403 Forbidden\r\n");
    EXPECT_EQ(connections, 0);
    EXPECT_EQ(answerTo("Password: " + place.rawHeader("Password") + "\r\n"), "HTTP/1.1 200 OK\r\n");
    EXPECT_EQ(connections, 1);
}

/// Each connection takes a file, and who has none left can open nothing any more.
TEST(RacingProxy, letsItsOwnThroughAmongManyWhoSayNothing)
{
    const service::Listener server(0, [](const auto&) {});
    const testing::MachineTime time;  // the other one would wait for those who are not let in yet
    const testing::Usage before;
    RacingProxy proxy;
    const QNetworkProxy place = proxy.queryProxy(QNetworkProxyQuery(QUrl("http://127.0.0.1"))).constFirst();
    const QByteArray request = u"CONNECT 127.0.0.1:%1 HTTP/1.1\r\n"_s.arg(server.port()).toLatin1();
    const QByteArray password = "Password: " + place.rawHeader("Password") + "\r\n\r\n";
    // Silence, a lone letter, a head without its closing blank line, and a whole request with a
    // wrong password.
    const QByteArray wordsOfStrangers[] = {{}, "C", request, request + "Password: guess\r\n\r\n"};
    // Without a seed of its own, the generator gives the same sequence in each run, so a failure
    // can be repeated.
    std::mt19937 random;
    std::vector<std::unique_ptr<QTcpSocket>> strangers;
    std::vector<std::unique_ptr<QTcpSocket>> own;
    for (int client = 0; client < 330; ++client) {
        const bool isOwn = random() % 11 == 0;
        auto& socket = (isOwn ? own : strangers).emplace_back(std::make_unique<QTcpSocket>());
        socket->connectToHost(place.hostName(), place.port());
        ASSERT_TRUE(socket->waitForConnected());
        socket->write(isOwn ? request + password : wordsOfStrangers[random() % 4]);
        socket->flush();  // they have threads of their own otherwise
        // This thread's events run about once in twenty clients, so whatever waits for them comes
        // in batches, not one by one.
        if (random() % 20 == 0)
            QCoreApplication::processEvents();
    }
    const auto isGone = [](const auto& socket) { return socket->state() == QTcpSocket::UnconnectedState; };
    // A client that is let through takes four files: two ends between it and the proxy, two
    // between the proxy and the listener. For a stranger just its own end is counted. With 300
    // strangers and 30 own that makes 420, and 570 with the slack below; a proxy that kept its
    // ends of all strangers open would need some 300 more and exceed it.
    const auto files = static_cast<qsizetype>(strangers.size() + 4 * own.size());  // those of all ends but one
    EXPECT_TRUE(testing::waitFor([&] {
        // A lost connection ends the wait as well, and then shows as a wrong line in the
        // comparison below.
        return std::ranges::all_of(own, [&](const auto& socket) { return socket->canReadLine() || isGone(socket); });
    }));
    EXPECT_LT(testing::Usage().openFiles, before.openFiles + files + 150);
    for (const auto& socket : own)
        EXPECT_EQ(socket->readLine(), "HTTP/1.1 200 OK\r\n");
    // No stranger is closed from this side, so the silent ones too have to be dropped by the other
    // end.
    EXPECT_TRUE(testing::waitFor([&] { return std::ranges::all_of(strangers, isGone); }));
}

/// Other programs look around on the machine, and are gone at once or a while later.
TEST(RacingProxy, letsItsOwnThroughAfterManyWhoLeft)
{
    const service::Listener server(0, [](const auto&) {});
    const testing::MachineTime time;
    RacingProxy proxy;
    const QNetworkProxy place = proxy.queryProxy(QNetworkProxyQuery(QUrl("http://127.0.0.1"))).constFirst();
    const auto connectTo = [&](QTcpSocket& client) {
        client.connectToHost(place.hostName(), place.port());
        // ASSERT_TRUE leaves just this lambda, not the test, and requires that it return nothing.
        ASSERT_TRUE(client.waitForConnected());
    };
    std::mt19937 random;
    std::vector<std::unique_ptr<QTcpSocket>> strangers;
    // A random walk between 0 and 200 open strangers: below 200 the odds are even between one more
    // and one less, at 200 one has to go, and with none left a step may do nothing. Erasing a
    // pointer destroys its socket and so ends the connection, sometimes before any events have
    // run.
    for (int step = 0; step < 10'000; ++step) {
        if (strangers.size() < 200 && random() % 2 == 0)
            connectTo(*strangers.emplace_back(std::make_unique<QTcpSocket>()));
        else if (!strangers.empty())
            strangers.erase(strangers.begin() + static_cast<qsizetype>(random() % strangers.size()));
        if (random() % 4 == 0)
            QCoreApplication::processEvents();
    }
    strangers.clear();
    QTcpSocket own;
    connectTo(own);
    own.write(u"CONNECT 127.0.0.1:%1 HTTP/1.1\r\n"_s.arg(server.port()).toLatin1() +
              "Password: " + place.rawHeader("Password") + "\r\n\r\n");
    QElapsedTimer wait;
    wait.start();
    // The condition also holds once 20 seconds are over, so a missing answer fails at the
    // comparison of the line.
    EXPECT_TRUE(testing::waitFor([&] { return own.canReadLine() || wait.hasExpired(20'000); }));
    EXPECT_EQ(own.readLine(), "HTTP/1.1 200 OK\r\n");
}

TEST(RacingProxy, isInNobodysWayWhereItCannotListen)
{
    rlimit files{};
    ASSERT_EQ(::getrlimit(RLIMIT_NOFILE, &files), 0);
    // With a soft limit of 0 the process can open no new file, and therefore no socket. The hard
    // limit stays as it was, since an ordinary process could not raise it again.
    const rlimit none{0, files.rlim_max};
    ASSERT_EQ(::setrlimit(RLIMIT_NOFILE, &none), 0);
    RacingProxy proxy;
    // Restored before anything else is asked, because the limit holds for the whole process and
    // the tests after this one.
    ASSERT_EQ(::setrlimit(RLIMIT_NOFILE, &files), 0);
    const QNetworkProxyQuery query(QUrl("http://seminar.test"));
    EXPECT_EQ(proxy.queryProxy(query).constFirst().type(), QNetworkProxy::NoProxy);
}

}  // namespace
}  // namespace aulivo
