/*
 * Checks that letPass and waitFor, which move a played time on, also wait for real work: jobs on
 * threads, bytes between sockets and started programs. A step of 0 or 1 ms is therefore enough for
 * work that takes far longer by the real clock. Planned calls, in contrast, cost no real waiting
 * and run at their exact played moments.
 */
#include "support/PlayedTime.h"

#include <gtest/gtest.h>

#include <QDeadlineTimer>
#include <QProcess>
#include <QTcpSocket>

#include "runtime/media/WorkThread.h"
#include "service/net/Listener.h"
#include "support/ServedSocket.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

TEST(PlayedTime, waitsForThreadsHoweverLongTheyWork)
{
    WorkThread thread;
    int done = 0;
    for (int job = 0; job < 20; ++job) {
        thread.run([&] {
            // Keeps the thread busy for 5 ms of real time, so the twenty jobs far outlast the
            // single played millisecond below.
            const QDeadlineTimer end(5);
            while (!end.hasExpired()) {
            }
            thread.reply([&] { ++done; });
        });
    }
    letPass(1);
    EXPECT_EQ(done, 20);
}

TEST(PlayedTime, waitsForWhatIsOnItsWayBetweenSockets)
{
    std::shared_ptr<service::Link> server;
    // Port 0 lets the system choose a free port, which listener.port() tells the client.
    const service::Listener listener(0, [&](auto link) {
        server = std::move(link);
        server->onBytes = [&](const QByteArray& bytes) { server->send(bytes); };
    });
    QTcpSocket client;
    int rounds = 0;
    QObject::connect(&client, &QTcpSocket::connected, &client, [&] { client.write("ball"); });
    QObject::connect(&client, &QTcpSocket::readyRead, &client, [&] {
        // The server echoes what it gets, so each answer starts another round until the 500th
        // closes the connection. All of it has to happen within one letPass(1).
        if (++rounds < 500)
            client.write(client.readAll());
        else
            client.close();
    });
    client.connectToHost("127.0.0.1", listener.port());
    letPass(1);
    EXPECT_EQ(rounds, 500);
    EXPECT_FALSE(server->isOpen());
}

TEST(PlayedTime, waitsForWhatTheSystemHoldsBack)
{
    for (int round = 0; round < 200; ++round) {
        testing::ServedSocket socket;
        socket.connect();
        ASSERT_TRUE(waitFor([&] { return socket.server != nullptr; }));
        socket.server->send("question");
        letPass(0);
        socket.client.readAll();
        // TCP may hold back small writes until earlier ones are acknowledged. All 3 * 4 = 12 bytes
        // must have arrived after letPass(0) nevertheless.
        for (int i = 0; i < 3; ++i) {
            socket.client.write("word");
            socket.client.flush();
        }
        letPass(0);
        ASSERT_EQ(socket.received, 12) << round;
    }
}

TEST(PlayedTime, waitsForNothingThatNobodyReads)
{
    testing::ServedSocket socket;
    socket.connect();
    ASSERT_TRUE(waitFor([&] { return socket.server != nullptr; }));
    socket.server->fallSilent();
    constexpr int words = 1000;
    const QByteArray word(150, 'x');
    for (int i = 0; i < words; ++i) {
        socket.client.write(word);
        letPass(1);
    }
    // While the server is silent, letPass must return although bytes are still under way, or the
    // loop would never end. Once it speaks again, all 150'000 arrive.
    EXPECT_LT(socket.received, words * word.size());
    socket.server->speakAgain();
    letPass(1);
    EXPECT_EQ(socket.received, words * word.size());

    socket.server->fallSilent();
    socket.client.write(QByteArray(1'000'000, 'x'));
    letPass(0);
    socket.client.abort();
    // The aborted connection leaves unread bytes behind; they must neither block the wait nor be
    // counted.
    letPass(60'000);
    EXPECT_EQ(socket.received, words * word.size());
}

TEST(PlayedTime, waitsForProgramsThatItHasStarted)
{
    QProcess program;
    // The program sleeps for 200 ms of real time, yet has to be over after 1 ms of played time.
    program.start("sleep", {"0.2"});
    letPass(1);
    EXPECT_EQ(program.state(), QProcess::NotRunning);
}

TEST(PlayedTime, goesOnFromOnePlannedCallToTheNext)
{
    const double begin = Schedule::instance().now();
    QList<double> moments;
    // Planned from the latest to the earliest, while the moments must come out in ascending order.
    for (const double after : {3'600'000.0, 20.0, 0.0})
        Schedule::instance().after(after, [&] { moments += Schedule::instance().now() - begin; });
    // Gives up 1 ms before the last call is due; the next wait then reaches it within 2 ms.
    EXPECT_FALSE(waitFor([&] { return moments.size() == 3; }, 3'599'999));
    EXPECT_TRUE(waitFor([&] { return moments.size() == 3; }, 2));
    EXPECT_EQ(moments, QList<double>({0, 20, 3'600'000}));
}

}  // namespace
}  // namespace aulivo
