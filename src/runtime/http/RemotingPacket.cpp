#include "runtime/http/RemotingPacket.h"

#include <QDataStream>
#include <QIODevice>

#include "runtime/amf/AmfReader.h"
#include "runtime/amf/AmfWriter.h"
#include "runtime/amf/ByteReader.h"
#include "runtime/object/Error.h"

namespace aulivo {

namespace {

void writeText(QDataStream& stream, const QString& text)
{
    const QByteArray utf8 = text.toUtf8();
    if (utf8.size() > 0xFFFF)
        throw Error(QStringLiteral("a method name is too long for a remoting packet"));
    stream << static_cast<quint16>(utf8.size());
    stream.writeRawData(utf8.constData(), static_cast<int>(utf8.size()));
}

QString readText(ByteReader& reader)
{
    return reader.text(reader.number<quint16>());
}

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
    QDataStream stream(&bytes, QIODevice::WriteOnly);
    constexpr quint16 version = 0;
    constexpr quint16 headerCount = 0;
    stream << version << headerCount << static_cast<quint16>(messages.size());
    for (const RemotingMessage& message : messages) {
        AmfWriter content(AmfVersion::Amf0);
        content.write(message.content);
        writeText(stream, message.target);
        writeText(stream, message.response);
        stream << static_cast<quint32>(content.bytes().size());
        stream.writeRawData(content.bytes().constData(), static_cast<int>(content.bytes().size()));
    }
    return bytes;
}

RemotingPacket RemotingPacket::fromBytes(const QByteArray& bytes)
{
    ByteReader reader(bytes);
    reader.skip(sizeof(quint16));  // version
    for (int headers = reader.number<quint16>(); headers > 0; --headers) {
        readText(reader);
        reader.skip(1);  // whether it must be understood
        readValue(reader, bytes);
    }
    RemotingPacket packet;
    for (int count = reader.number<quint16>(); count > 0; --count) {
        const QString target = readText(reader);
        const QString response = readText(reader);
        packet.messages.push_back({target, response, readValue(reader, bytes)});
    }
    return packet;
}

}  // namespace aulivo
