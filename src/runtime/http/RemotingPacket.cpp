#include "runtime/http/RemotingPacket.h"

#include "runtime/amf/AmfReader.h"
#include "runtime/amf/AmfWriter.h"
#include "runtime/amf/ByteReader.h"
#include "runtime/amf/appendText.h"

namespace aulivo {
namespace {

Value readValue(ByteReader& reader, const QByteArray& packet)
{
    reader.skip(sizeof(quint32));  // the value's length: many gateways leave it out or state a wrong one
    // References inside a value count from its own beginning, hence a reader for each.
    const qsizetype begin = reader.position();
    AmfReader content(QByteArray::fromRawData(packet.constData() + begin, packet.size() - begin), AmfVersion::Amf0);
    Value value = content.read();
    reader.skip(content.position());
    return value;
}

}  // namespace

QByteArray RemotingPacket::toBytes() const
{
    QByteArray bytes;
    constexpr quint16 version = 0;
    constexpr quint16 headerCount = 0;
    for (const quint16 number : {version, headerCount, static_cast<quint16>(messages.size())})
        appendNumber(bytes, number);
    for (const RemotingMessage& message : messages) {
        AmfWriter content(AmfVersion::Amf0);
        content.write(message.content);
        appendText(bytes, message.target);
        appendText(bytes, message.response);
        appendNumber(bytes, static_cast<quint32>(content.bytes().size()));
        bytes += content.bytes();
    }
    return bytes;
}

RemotingPacket RemotingPacket::fromBytes(const QByteArray& bytes)
{
    ByteReader reader(bytes);
    reader.skip(sizeof(quint16));  // version
    for (int headers = reader.number<quint16>(); headers > 0; --headers) {
        reader.text();
        reader.skip(1);  // whether it must be understood
        readValue(reader, bytes);
    }
    RemotingPacket packet;
    for (int count = reader.number<quint16>(); count > 0; --count) {
        const QString target = reader.text();
        const QString response = reader.text();
        packet.messages.push_back({target, response, readValue(reader, bytes)});
    }
    return packet;
}

}  // namespace aulivo
