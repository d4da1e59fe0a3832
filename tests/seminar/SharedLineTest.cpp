/*
 * Slows the seminar server's line to 200 kbit/s and measures how many bytes two local clients, one
 * with an RTMP stream and one with an HTTP request, can read in a given time. The phases build on
 * each other: a lone stream, a page that joins it, a reader that leaves, and the recovery. A
 * measured span begins with an emptied socket, so its readAll() counts the bytes of that span
 * only.
 */
#include <gtest/gtest.h>

#include <QTcpSocket>

#include "runtime/rtmp/Handshake.h"
#include "service/seminar/Seminar.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

TEST(SharedLineTest, isCarriedInTurnsWhateverConnectionsSpeakAndEndsWithWhatIsUnderway)
{
    // 200 kbit/s are 200,000 / 8 = 25,000 bytes a second, so the 1,000,000 bytes of `more` would
    // take 40 seconds and outlast the slow phase.
    constexpr double bytesPerSecond = 25'000;
    constexpr double tolerated = 3'000;
    service::Seminar seminar;
    auto& server = seminar.server();
    const QByteArray more(1'000'000, 'x');
    server.web().set("/page", {.body = more});
    server.web().set("/word", {.body = "hello"});
    service::Link* stream = nullptr;
    server.onAccept = [&](service::Link& link) { stream = &link; };

    QTcpSocket viewer;  // has been there for longer than the line is slow
    viewer.connectToHost("127.0.0.1", server.port());
    viewer.write(Handshake::greeting());
    ASSERT_TRUE(waitFor([&] { return viewer.bytesAvailable() > 0; }));
    // `stream` has to stay the viewer's link; a later connection could otherwise replace it.
    server.onAccept = {};
    viewer.readAll();
    seminar.play("the network slows down to 200 kbit/s");
    stream->send(more);
    letPass(4000);
    EXPECT_NEAR(static_cast<double>(viewer.readAll().size()), 4 * bytesPerSecond, tolerated);

    const auto ask = [&](QTcpSocket& reader, const QByteArray& path) {
        reader.connectToHost("127.0.0.1", server.port());
        reader.write("GET " + path + " HTTP/1.1\r\nHost: localhost\r\n\r\n");
    };
    QTcpSocket reader;
    ask(reader, "/page");
    letPass(1000);
    EXPECT_EQ(reader.bytesAvailable(), 0) << "Whatever comes passes the queue";
    // Lets the page get past what was queued before it. Both sockets are then emptied, so that the
    // next four seconds hold shared traffic only: 4 * 25,000 / 2 = 50,000 bytes for either side.
    letPass(4000);
    reader.readAll();
    viewer.readAll();
    letPass(4000);
    EXPECT_NEAR(static_cast<double>(reader.readAll().size()), 2 * bytesPerSecond, tolerated);
    EXPECT_NEAR(static_cast<double>(viewer.readAll().size()), 2 * bytesPerSecond, tolerated);

    reader.abort();
    letPass(1000);
    EXPECT_NEAR(static_cast<double>(viewer.readAll().size()), bytesPerSecond / 2, tolerated)
        << "What nobody reads any more is still underway";
    letPass(1000);
    // Drops the second in which the remains for the reader run out; the one after it belongs to
    // the viewer alone.
    viewer.readAll();
    letPass(1000);
    EXPECT_NEAR(static_cast<double>(viewer.readAll().size()), bytesPerSecond, tolerated);

    seminar.play("the network recovers");
    letPass(100);
    QTcpSocket newcomer;
    ask(newcomer, "/word");
    letPass(0);
    EXPECT_TRUE(newcomer.readAll().endsWith("hello"));
    EXPECT_EQ(stream->bytesToSend(), 0);
}

}  // namespace
}  // namespace aulivo
