/*
 * Turns each message into a header with the first part of the body, then continuation chunks with
 * the rest. What was last sent on each chunk stream decides how short the next header may be, and
 * the receiver keeps the same record. Messages must therefore go out in the order in which they
 * were cut, with none left out, although chunks of different chunk streams may be mixed.
 */
#include "runtime/rtmp/ChunkWriter.h"

#include "runtime/amf/appendNumber.h"

namespace aulivo {
namespace {

constexpr std::uint32_t extendedTimestamp = 0xFFFFFF;

void appendBasicHeader(QByteArray& bytes, int kind, std::uint32_t chunkStream)
{
    const char kindBits = static_cast<char>(kind << 6);
    if (chunkStream < 64) {
        bytes += static_cast<char>(kindBits | static_cast<char>(chunkStream));
    } else if (chunkStream < 320) {
        // The low six bits stay 0, which announces one more byte: chunk stream 100 is written as
        // 36.
        bytes += kindBits;
        bytes += static_cast<char>(chunkStream - 64);
    } else {
        // A 1 in the low bits announces two more bytes, the low one first: 330 is written as 10
        // and 1.
        bytes += static_cast<char>(kindBits | 1);
        bytes += static_cast<char>((chunkStream - 64) & 0xFF);
        bytes += static_cast<char>((chunkStream - 64) >> 8);
    }
}

void appendUInt24(QByteArray& bytes, std::uint32_t number)
{
    bytes += static_cast<char>(number >> 16);
    bytes += static_cast<char>(number >> 8);
    bytes += static_cast<char>(number);
}

/// Messages of one kind and stream follow each other on a chunk stream, so that their headers stay short.
std::uint32_t chunkStreamOf(const RtmpMessage& message)
{
    constexpr std::uint32_t control = 2;
    constexpr std::uint32_t firstOfStreams = 3;
    constexpr std::uint32_t mostStreams = 10'000;
    if (message.type <= RtmpMessage::Type::PeerBandwidth)
        return control;
    const std::uint32_t kind = message.type == RtmpMessage::Type::Audio   ? 1
                               : message.type == RtmpMessage::Type::Video ? 2
                                                                          : 0;
    // Message stream 1 gets 7 for audio, 8 for video and 6 for the rest. The highest result is
    // 30002, within what two bytes can name. Message streams 1 and 10001 share theirs, and a
    // change between them brings a full header.
    return firstOfStreams + message.streamId % mostStreams * 3 + kind;
}

}  // namespace

QByteArray ChunkWriter::write(const RtmpMessage& message)
{
    return write(message, chunkStreamOf(message));
}

QByteArray ChunkWriter::write(const RtmpMessage& message, std::uint32_t chunkStream)
{
    return cut(message, chunkStream).join();
}

QByteArrayList ChunkWriter::cut(const RtmpMessage& message)
{
    return cut(message, chunkStreamOf(message));
}

QByteArrayList ChunkWriter::cut(const RtmpMessage& message, std::uint32_t chunkStream)
{
    const auto last = _last.constFind(chunkStream);
    // A full header begins every stream and whatever goes back in time; else the time since the last message will do.
    const bool isFull =
        last == _last.cend() || last->streamId != message.streamId || message.timestamp < last->timestamp;
    const bool isAlike = !isFull && last->type == message.type && last->length == message.body.size();
    const std::uint32_t time = isFull ? message.timestamp : message.timestamp - last->timestamp;
    // The marker itself can't stand for a time, so a time equal to it is extended too.
    const bool isExtended = time >= extendedTimestamp;

    QByteArray bytes;
    appendBasicHeader(bytes, isFull ? 0 : isAlike ? 2 : 1, chunkStream);
    appendUInt24(bytes, isExtended ? extendedTimestamp : time);
    if (!isAlike) {
        appendUInt24(bytes, static_cast<std::uint32_t>(message.body.size()));
        bytes += static_cast<char>(message.type);
    }
    // The stream id travels with its low byte first, unlike the other numbers of the header, hence
    // the swap.
    if (isFull)
        appendNumber(bytes, qbswap(message.streamId));
    if (isExtended)
        appendNumber(bytes, time);

    QByteArrayList chunks;
    qsizetype position = 0;
    // Runs at least once, so that a message without a body still sends its header.
    do {
        if (position > 0) {
            // Continuation chunks repeat the extended time, as ChunkReader expects of them.
            appendBasicHeader(bytes, 3, chunkStream);
            if (isExtended)
                appendNumber(bytes, time);
        }
        const qsizetype size = std::min<qsizetype>(_chunkSize, message.body.size() - position);
        chunks += bytes.append(QByteArrayView(message.body).sliced(position, size));
        bytes.clear();
        position += size;
    } while (position < message.body.size());

    // Comes after the last use of the iterator, which may not survive the insertion.
    _last.insert(chunkStream, {message.type, message.streamId, message.timestamp, message.body.size()});
    // The new size counts from the next message on; this one was still cut by the old. A size of 0
    // would keep the loop above from ever advancing.
    if (message.type == RtmpMessage::Type::ChunkSize && message.body.size() >= 4)
        _chunkSize = std::max(1U, qFromBigEndian<std::uint32_t>(message.body.constData()));
    return chunks;
}

}  // namespace aulivo
