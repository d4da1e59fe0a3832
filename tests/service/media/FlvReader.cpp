/*
 * Walks through the tags of an FLV file from front to back. The constructor checks the signature
 * and stops before the first size field; next then reads tag after tag, body included, until one
 * has a known type.
 */
#include "service/media/FlvReader.h"

#include <QIODevice>
#include <QtEndian>

#include "runtime/object/Error.h"

namespace aulivo::service {
namespace {

constexpr qsizetype headerSize = 9;
constexpr qsizetype previousSizeSize = 4;  // each tag follows the size of the one before it
constexpr qsizetype tagHeaderSize = 11;

std::uint32_t number24(const char* bytes)
{
    // The last byte needs the cast, because a signed char such as 0xFF would set all higher bits.
    return qFromBigEndian<std::uint16_t>(bytes) << 8 | static_cast<std::uint8_t>(bytes[2]);
}

bool isKnown(RtmpMessage::Type type)
{
    using enum RtmpMessage::Type;
    return type == Audio || type == Video || type == DataAmf0;
}

}  // namespace

FlvReader::FlvReader(QIODevice& file) : _file(file)
{
    const QByteArray header = _file.read(headerSize);
    if (header.size() < headerSize || !header.startsWith("FLV"))
        throw Error(u"not an FLV file"_s);
    // Bytes 5 to 8 tell where the header ends: 9 skips nothing, 13 skips four bytes.
    _file.skip(qFromBigEndian<std::uint32_t>(header.constData() + 5) - headerSize);
}

std::optional<RtmpMessage> FlvReader::next()
{
    for (;;) {
        const QByteArray start = _file.read(previousSizeSize + tagHeaderSize);
        if (start.size() < previousSizeSize + tagHeaderSize)
            return {};
        const char* tag = start.constData() + previousSizeSize;
        const qsizetype size = number24(tag + 1);
        RtmpMessage message;
        message.type = static_cast<RtmpMessage::Type>(tag[0]);
        // The fourth byte holds the highest bits: 00 00 01 followed by 01 is 0x01000001, or
        // 16777217 ms.
        message.timestamp = number24(tag + 4) | static_cast<std::uint32_t>(static_cast<std::uint8_t>(tag[7])) << 24;
        message.body = _file.read(size);
        if (message.body.size() < size)
            return {};
        if (isKnown(message.type))
            return message;
    }
}

}  // namespace aulivo::service
