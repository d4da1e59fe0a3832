/*
 * Feeds HTTP answers to the reader in small pieces and checks that take() gives an answer only
 * once it is complete, along with whether it is the connection's last. The argument of take() says
 * that the connection has ended, which completes a body without a stated length. Malformed or
 * endless input has to throw.
 */
#include "runtime/rtmp/HttpAnswerReader.h"

#include <gtest/gtest.h>

#include "runtime/object/Error.h"
#include "support/Usage.h"

namespace aulivo {
namespace {

TEST(HttpAnswerReader, putsAnswersTogetherHoweverTheyAreSent)
{
    struct Case {
        QByteArray bytes;
        QByteArray body;
        bool isLast = false;
        bool needsEnd = false;  ///< of the connection
    };
    // The first body holds a line break, so it must be counted rather than read by lines. In the
    // chunked answer ";x=y" is skipped and A is hexadecimal, which makes 3 + 10 bytes.
    const Case cases[] = {
        {"HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\n\1\r\n!", "\1\r\n!"},
        {"HTTP/1.1 200 OK\r\ncontent-length:0\r\nConnection: Close\r\n\r\n", "", true},
        {"HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n3;x=y\r\nabc\r\nA\r\n0123456789\r\n0\r\n\r\n",
         "abc0123456789"},
        {"HTTP/1.0 200 OK\r\n\r\nall of it", "all of it", true, true},
        {"HTTP/1.0 200 OK\r\nConnection: keep-alive\r\nContent-Length: 1\r\n\r\n.", "."},
    };
    for (const Case& c : cases) {
        HttpAnswerReader reader;
        // The second round shows that taking an answer leaves the same reader ready for another.
        for (int round = 0; round < 2; ++round) {
            for (const char byte : c.bytes) {
                ASSERT_FALSE(reader.take(false)) << c.bytes.toStdString();
                reader.feed({1, byte});
            }
            const auto answer = reader.take(c.needsEnd);
            ASSERT_TRUE(answer) << c.bytes.toStdString();
            EXPECT_EQ(answer->status, 200);
            EXPECT_EQ(answer->body, c.body);
            EXPECT_EQ(answer->isLast, c.isLast);
        }
    }
    // 120,000 bytes of header lines, without the empty line that would end them.
    const QByteArray endlessHead = "HTTP/1.1 200 OK\r\n" + QByteArray("X: y\r\n").repeated(20'000);
    // The chunk size here is the largest signed 64-bit number; adding anything to it would
    // overflow.
    for (const QByteArray& nonsense :
         {QByteArray("SSH-2.0\r\n"), QByteArray("HTTP/1.1 200 OK\r\nContent-Length: -1\r\n\r\n"),
          QByteArray("HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n7fffffffffffffff\r\n"), endlessHead}) {
        HttpAnswerReader reader;
        reader.feed(nonsense);
        EXPECT_THROW((void)reader.take(false), Error) << nonsense.left(100).toStdString();
    }
}

/// Web proxies may cut an answer into chunks of a byte, and hostile ones go on for ever.
TEST(HttpAnswerReader, isNotHeldUpByManyChunks)
{
    testing::expectSteadyWork(
        [](int chunks) {
            HttpAnswerReader reader;
            reader.feed("HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n");
            // No chunk of size 0 comes, so the answer stays incomplete. Going over the whole body
            // at each take() would make the work grow with the square of the chunks.
            for (int i = 0; i < chunks; ++i) {
                reader.feed("1\r\n.\r\n");
                ASSERT_FALSE(reader.take(false));
            }
        },
        500);
}

}  // namespace
}  // namespace aulivo
