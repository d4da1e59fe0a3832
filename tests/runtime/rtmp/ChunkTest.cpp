/*
 * Checks RTMP chunks from both sides: messages go through ChunkWriter into ChunkReader, and chunks
 * spelled out in hex give the reader alternating, aborted and faulty input. The reader is fed
 * bytes, then asked with next() until no complete message is left. What a chunk means depends on
 * earlier ones of its chunk stream and on the current chunk size, so bytes have to arrive in the
 * order they were written.
 */
#include <gtest/gtest.h>

#include "runtime/object/Error.h"
#include "runtime/rtmp/ChunkReader.h"
#include "runtime/rtmp/ChunkWriter.h"
#include "support/Usage.h"

namespace aulivo {
namespace {

using Type = RtmpMessage::Type;

TEST(Chunks, bringMessagesOverInPiecesOfAnySize)
{
    // Chunk streams 3, 64 and 65599 need one, two and three bytes for their number. The video
    // times reach 0xFFFFFF, from which on the extended field is needed, and audio goes back from
    // 120 to 90, which is no valid time difference. The ChunkSize message raises the size from 128
    // to 4096 midway: 300 bytes take three chunks before it, 5000 take two after it.
    const std::pair<std::uint32_t, RtmpMessage> messages[] = {
        {3, {Type::CommandAmf0, 0, 0, "connect"}},
        {4, {Type::Audio, 1, 100, QByteArray(300, 'a')}},
        {4, {Type::Audio, 1, 120, QByteArray(300, 'b')}},
        {64, {Type::Video, 1, 0xFFFFFF, QByteArray(1000, 'c')}},
        {64, {Type::Video, 1, 0x01000010, QByteArray(1000, 'd')}},
        {2, {Type::ChunkSize, 0, 0, QByteArray::fromHex("00001000")}},
        {4, {Type::Audio, 1, 90, QByteArray(5000, 'e')}},
        {65599, {Type::DataAmf0, 2, 5, QByteArray()}},
        {4, {Type::Video, 1, 0x02000000, QByteArray(9000, 'f')}},
    };
    ChunkWriter writer;
    QByteArray bytes;
    for (const auto& [chunkStream, message] : messages)
        bytes += writer.write(message, chunkStream);

    // Single bytes cut every header apart; 100000 is more than there is and brings all at once.
    for (const int pieceSize : {1, 7, 100000}) {
        ChunkReader reader;
        std::vector<RtmpMessage> read;
        for (qsizetype i = 0; i < bytes.size(); i += pieceSize) {
            reader.feed(bytes.mid(i, pieceSize));
            while (auto message = reader.next())
                read.push_back(*message);
        }
        ASSERT_EQ(read.size(), std::size(messages));
        for (std::size_t i = 0; i < read.size(); ++i) {
            EXPECT_EQ(read[i].type, messages[i].second.type) << i;
            EXPECT_EQ(read[i].streamId, messages[i].second.streamId) << i;
            EXPECT_EQ(read[i].timestamp, messages[i].second.timestamp) << i;
            EXPECT_EQ(read[i].body, messages[i].second.body) << i;
        }
    }
}

TEST(Chunks, ofSeveralMessagesMayAlternate)
{
    // Two messages of 130 bytes on chunk streams 4 and 5, cut after 128 bytes each
    const auto begin = [](char stream) {
        // A full header: time 10, length 0x82 = 130, type 8, and stream 1 in little-endian order.
        return QByteArray(1, stream) + QByteArray::fromHex("00000a 000082 08 01000000") + QByteArray(128, stream);
    };
    const auto end = [](char stream) {
        // 0xC0 marks a chunk without header fields, which continues its message with the last 130
        // - 128 = 2 bytes.
        return QByteArray(1, static_cast<char>(0xC0 | stream)) + QByteArray(2, stream);
    };
    ChunkReader reader;
    reader.feed(begin(4) + begin(5) + end(4) + end(5));
    EXPECT_EQ(reader.next()->body, QByteArray(130, 4));
    EXPECT_EQ(reader.next()->body, QByteArray(130, 5));
    EXPECT_FALSE(reader.next());

    // An abort drops what has come of a message; the next one continues its timing
    reader.feed(begin(4) + QByteArray::fromHex("02 000000 000004 02 00000000 00000004") +
                QByteArray::fromHex("84 000005") + QByteArray(128, 'x') + end(4));
    EXPECT_EQ(reader.next()->type, Type::Abort);
    const auto next = reader.next();
    // 0x84 gives chunk stream 4 only a time difference: 10 + 5 = 15. The length of 130 is still
    // that of the aborted message.
    EXPECT_EQ(next->timestamp, 15);
    EXPECT_EQ(next->body.size(), 130);
}

/// Each stream that a server opens may bring chunk streams of its own.
TEST(ChunkReader, takesAnyNumberOfChunkStreamsOneAfterTheOther)
{
    ChunkWriter writer;
    ChunkReader reader;
    // These are 6554 chunk streams; as each message gets finished, none may count as held.
    for (std::uint32_t chunkStream = 64; chunkStream < 65'600; chunkStream += 10) {
        reader.feed(writer.write({Type::Audio, 1, 0, QByteArray(300, 'a')}, chunkStream));
        ASSERT_TRUE(reader.next()) << chunkStream;
    }
}

TEST(ChunkReader, holdsOnlySoMuchOfUnfinishedMessages)
{
    constexpr std::size_t mostHeld = 100'000'000;
    const testing::Usage before;
    ChunkReader reader;
    reader.feed(ChunkWriter().write({Type::ChunkSize, 0, 0, QByteArray::fromHex("00f00000")}, 2));
    ASSERT_TRUE(reader.next());
    const auto beginMessages = [&] {
        // Each message announces 0xFFFFFF bytes and gets 0xF00000 of them, so none completes. Six
        // of them hold 94 MB and a seventh would pass mostHeld, so the reader has to throw long
        // before the last.
        for (char stream = 3; stream < 43; ++stream) {
            reader.feed(QByteArray(1, stream) + QByteArray::fromHex("000000 ffffff 08 01000000") +
                        QByteArray(0xF00000, 'x'));
            EXPECT_FALSE(reader.next());
            before.expectNoGrowth(mostHeld);
        }
    };
    EXPECT_THROW(beginMessages(), Error);
}

TEST(ChunkReader, refusesWhatNeverBegan)
{
    ChunkReader reader;
    // 0xC4 continues chunk stream 4, for which no header has given a length or type yet.
    reader.feed(QByteArray::fromHex("c4 00"));
    EXPECT_THROW(static_cast<void>(reader.next()), Error);
}

}  // namespace
}  // namespace aulivo
