#include "runtime/rtmp/RtmpValues.h"

#include "runtime/amf/AmfReader.h"
#include "runtime/amf/AmfWriter.h"

namespace aulivo::rtmpValues {
namespace {

constexpr char switchToAmf3 = 17;

}  // namespace

QByteArray encode(const std::vector<Value>& values, AmfVersion version)
{
    QByteArray bytes;
    if (version == AmfVersion::Amf3)
        bytes += '\0';
    for (const Value& value : values) {
        // Messages of either form begin as AMF0; only what is made of parts, and bytes, changes over.
        const bool changesOver = version == AmfVersion::Amf3 && value.kind() >= Value::Kind::List;
        AmfWriter writer(changesOver ? AmfVersion::Amf3 : AmfVersion::Amf0);
        writer.write(value);
        if (changesOver)
            bytes += switchToAmf3;
        bytes += writer.bytes();
    }
    return bytes;
}

std::vector<Value> decode(const RtmpMessage& message)
{
    const bool isAmf3 = message.type == RtmpMessage::Type::CommandAmf3 || message.type == RtmpMessage::Type::DataAmf3;
    return AmfReader(message.body.mid(isAmf3 ? 1 : 0), AmfVersion::Amf0).readAll();
}

}  // namespace aulivo::rtmpValues
