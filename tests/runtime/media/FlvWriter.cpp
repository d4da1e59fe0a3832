/*
 * Puts a file header before the first message and then wraps each message into a tag, relying on
 * the big-endian order that QDataStream writes by default and FLV demands.
 */
#include "FlvWriter.h"

#include <QDataStream>
#include <QIODevice>

namespace aulivo::testing {
namespace {

void writeNumber24(QDataStream& out, std::uint32_t number)
{
    out << static_cast<std::uint8_t>(number >> 16) << static_cast<std::uint16_t>(number);
}

}  // namespace

FlvWriter::FlvWriter(QIODevice& file) : _file(file)
{
    constexpr char header[] =
        "FLV\x01\x05\x00\x00\x00\x09\x00\x00\x00\x00";  // holds sound and picture; no tag before the first
    _file.write(header, sizeof(header) - 1);
}

void FlvWriter::write(const RtmpMessage& message)
{
    QDataStream out(&_file);
    const auto size = static_cast<std::uint32_t>(message.body.size());
    out << static_cast<std::uint8_t>(message.type);
    writeNumber24(out, size);
    writeNumber24(out, message.timestamp);
    // FLV keeps the upper 8 bits of the time behind the lower 24.
    out << static_cast<std::uint8_t>(message.timestamp >> 24);
    writeNumber24(out, 0);  // stream number
    out.writeRawData(message.body.constData(), static_cast<int>(size));
    // The size of the whole tag follows it: the body and 11 bytes of tag header.
    out << size + 11;
}

}  // namespace aulivo::testing
