#include "runtime/http/RemotingPacket.h"

#include <QDataStream>
#include <QIODevice>

#include "runtime/amf/AmfReader.h"
#include "runtime/amf/AmfWriter.h"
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

class PacketReader {
public:
    explicit PacketReader(const QByteArray& bytes) : _bytes(bytes), _stream(bytes) {}

    template <class Number>
    Number number()
    {
        Number value = 0;
        _stream >> value;
        check();
        return value;
    }

    QString text()
    {
        QByteArray utf8(number<quint16>(), '\0');
        if (_stream.readRawData(utf8.data(), static_cast<int>(utf8.size())) != utf8.size())
            _stream.setStatus(QDataStream::ReadPastEnd);
        check();
        return QString::fromUtf8(utf8);
    }

    Value value()
    {
        number<quint32>();  // the value's length: many gateways leave it out or state a wrong one
        const qsizetype begin = _stream.device()->pos();
        // References inside a value count from its own beginning, hence a reader for each.
        AmfReader reader(QByteArray::fromRawData(_bytes.constData() + begin, _bytes.size() - begin), AmfVersion::Amf0);
        Value value = reader.read();
        _stream.device()->seek(begin + reader.position());
        return value;
    }

private:
    void check() const
    {
        if (_stream.status() != QDataStream::Ok)
            throw Error(QStringLiteral("a remoting packet ends too early"));
    }

    const QByteArray& _bytes;
    QDataStream _stream;
};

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
    PacketReader reader(bytes);
    reader.number<quint16>();  // version
    for (int headers = reader.number<quint16>(); headers > 0; --headers) {
        reader.text();
        reader.number<quint8>();  // must be understood
        reader.value();
    }
    RemotingPacket packet;
    for (int count = reader.number<quint16>(); count > 0; --count) {
        const QString target = reader.text();
        const QString response = reader.text();
        packet.messages.push_back({target, response, reader.value()});
    }
    return packet;
}

}  // namespace aulivo
