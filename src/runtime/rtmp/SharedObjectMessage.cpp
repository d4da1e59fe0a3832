#include "runtime/rtmp/SharedObjectMessage.h"

#include "runtime/amf/Amf0Reader.h"
#include "runtime/amf/appendText.h"

namespace aulivo {
namespace {

using EventType = SharedObjectMessage::EventType;

constexpr std::uint32_t persistentFlag = 2;

QString nameFrom(ByteReader& bytes, const RtmpMessage& message)
{
    if (message.type == RtmpMessage::Type::SharedObjectAmf3)
        bytes.skip(1);
    return bytes.text();
}

SharedObjectMessage::Event readEvent(ByteReader& bytes, Amf0Reader& values)
{
    SharedObjectMessage::Event event{.type = static_cast<EventType>(bytes.number<std::uint8_t>())};
    const auto size = bytes.number<std::uint32_t>();
    const qsizetype end = bytes.position() + size;
    if (event.type == EventType::Success || event.type == EventType::Remove || event.type == EventType::Status)
        event.text = bytes.text();
    while (event.type == EventType::Change && bytes.position() < end) {
        const QString key = bytes.text();
        event.changes.emplace_back(key, values.read());
    }
    bytes.skip(end - bytes.position());
    return event;
}

}  // namespace

QString SharedObjectMessage::nameIn(const RtmpMessage& message)
{
    ByteReader bytes(message.body);
    return nameFrom(bytes, message);
}

SharedObjectMessage SharedObjectMessage::decode(const RtmpMessage& message)
{
    ByteReader bytes(message.body);
    SharedObjectMessage decoded{.name = nameFrom(bytes, message)};
    decoded.version = bytes.number<std::uint32_t>();
    decoded.isPersistent = bytes.number<std::uint32_t>() == persistentFlag;
    bytes.skip(sizeof(std::uint32_t));
    Amf0Reader values(bytes);
    while (bytes.left() > 0)
        decoded.events.push_back(readEvent(bytes, values));
    return decoded;
}

RtmpMessage SharedObjectMessage::encode(AmfVersion amf) const
{
    const bool isAmf3 = amf == AmfVersion::Amf3;
    QByteArray body(isAmf3 ? 1 : 0, '\0');
    appendText(body, name);
    appendNumber(body, version);
    appendNumber(body, isPersistent ? persistentFlag : 0);
    appendNumber(body, std::uint32_t{0});
    for (const Event& event : events) {
        appendNumber(body, static_cast<std::uint8_t>(event.type));
        appendNumber(body, std::uint32_t{0});
    }
    return {.type = isAmf3 ? RtmpMessage::Type::SharedObjectAmf3 : RtmpMessage::Type::SharedObjectAmf0, .body = body};
}

}  // namespace aulivo
