/*
 * Collects bytes and turns them into messages, chunk by chunk. A chunk is consumed only when it is
 * wholly there; until then the position stays, and the next call reads it from its start again.
 * Chunks of several streams may alternate, so each stream keeps its unfinished body and the header
 * fields that later, shorter headers leave out.
 */
#include "runtime/rtmp/ChunkReader.h"

#include <QtEndian>

#include "runtime/object/Error.h"

namespace aulivo {
namespace {

constexpr std::uint32_t extendedTimestamp = 0xFFFFFF;
constexpr std::uint32_t largestChunk = 0xFFFFFF;
constexpr qsizetype mostUnfinishedBytes = 40 * 1024 * 1024;

std::uint32_t readUInt24(const uchar* bytes)
{
    return bytes[0] << 16 | bytes[1] << 8 | bytes[2];
}

}  // namespace

void ChunkReader::feed(const QByteArray& bytes)
{
    // Removing moves all bytes that remain, so it waits until more than 64 KiB have been read.
    if (_position > 65536) {
        _bytes.remove(0, _position);
        _position = 0;
    }
    _bytes += bytes;
}

std::optional<RtmpMessage> ChunkReader::next()
{
    std::optional<RtmpMessage> message;
    while (!message && readChunk(message)) {
    }
    // Must happen before another chunk is read, since a new chunk size already counts for that
    // one.
    if (message)
        follow(*message);
    if (_position == _bytes.size()) {
        _bytes = {};  // connections that wait for hours should not hold on to it
        _position = 0;
    }
    return message;
}

bool ChunkReader::readChunk(std::optional<RtmpMessage>& finished)
{
    const auto* start = reinterpret_cast<const uchar*>(_bytes.constData()) + _position;
    const qsizetype left = _bytes.size() - _position;
    if (left < 1)
        return false;

    // Basic header: the kind of header, and the chunk stream in one to three bytes
    const int kind = start[0] >> 6;
    std::uint32_t number = start[0] & 0x3F;
    const qsizetype basicSize = number == 0 ? 2 : number == 1 ? 3 : 1;
    if (left < basicSize)
        return false;
    // The low byte comes first: 10 and 1 give 64 + 10 + 256 = 330.
    if (basicSize > 1)
        number = 64 + start[1] + (basicSize > 2 ? start[2] * 256 : 0);

    // By kind: time, length, type and stream id; the same without the stream id; the time alone;
    // nothing.
    static constexpr qsizetype headerSizes[] = {11, 7, 3, 0};
    const uchar* header = start + basicSize;
    qsizetype size = basicSize + headerSizes[kind];
    if (left < size)
        return false;

    ChunkStream& stream = _streams[number];
    if (kind > 0 && !stream.isKnown)
        throw Error(QStringLiteral("A chunk refers to a message that never began"));

    const bool begins = stream.message.body.isEmpty();
    const std::uint32_t time = kind < 3 ? readUInt24(header) : 0;
    // A chunk without a header repeats the extended time if the last header of its stream had one.
    const bool isExtended = kind < 3 ? time == extendedTimestamp : stream.hasExtendedTimestamp;
    if (isExtended)
        size += 4;
    const std::uint32_t length = kind < 2 ? readUInt24(header + 3) : stream.length;
    // A header begins a message anew, so its whole length is missing; without one, only the rest
    // is. At a chunk size of 128, a message of 300 bytes comes as 128, 128 and 44.
    const auto missing = length - static_cast<std::uint32_t>(begins || kind < 3 ? 0 : stream.message.body.size());
    const qsizetype bodySize = std::min(missing, _chunkSize);
    if (left < size + bodySize)
        return false;

    const std::uint32_t fullTime = isExtended ? qFromBigEndian<std::uint32_t>(header + headerSizes[kind]) : time;
    if (kind < 3) {
        dropUnfinished(stream);  // by a header in mid-message
        stream.hasExtendedTimestamp = isExtended;
        stream.length = length;
        if (kind < 2)
            stream.message.type = static_cast<RtmpMessage::Type>(header[6]);
        if (kind == 0)
            stream.message.streamId = qFromLittleEndian<std::uint32_t>(header + 7);
        // A full header holds the time itself, the shorter ones the distance from the message
        // before.
        stream.message.timestamp = kind == 0 ? fullTime : stream.message.timestamp + fullTime;
        stream.timestampDelta = fullTime;
        stream.isKnown = true;
    } else if (begins) {
        // A message that begins without a header repeats the last distance: after 1000 and 1020
        // comes 1040.
        stream.message.timestamp += stream.timestampDelta;
    }

    stream.message.body.append(reinterpret_cast<const char*>(start + size), bodySize);
    _unfinishedBytes += bodySize;
    _position += size + bodySize;
    // An empty message is finished by its header alone.
    if (stream.message.body.size() == static_cast<qsizetype>(stream.length)) {
        finished = stream.message;
        dropUnfinished(stream);
    } else if (_unfinishedBytes > mostUnfinishedBytes) {
        throw Error(QStringLiteral("The other side begins too much that it does not finish"));
    }
    return true;
}

// Type, stream id, length and time stay, as later headers build on them. The sum over all streams
// must shrink along with the body.
void ChunkReader::dropUnfinished(ChunkStream& stream)
{
    _unfinishedBytes -= stream.message.body.size();
    stream.message.body = {};
}

void ChunkReader::follow(const RtmpMessage& message)
{
    if (message.body.size() < 4)
        return;
    const auto number = qFromBigEndian<std::uint32_t>(message.body.constData());
    if (message.type == RtmpMessage::Type::ChunkSize) {
        if (number < 1 || number > 0x7FFFFFFF)
            throw Error(QStringLiteral("The other side asks for an impossible chunk size"));
        // Lengths have 24 bits, so no chunk can hold more than this anyway.
        _chunkSize = std::min(number, largestChunk);
    } else if (message.type == RtmpMessage::Type::Abort && _streams.contains(number)) {
        dropUnfinished(_streams[number]);
    }
}

}  // namespace aulivo
