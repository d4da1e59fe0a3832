#include "service/rtmp/SharedRecord.h"

#include <QDataStream>
#include <QIODevice>

#include "runtime/rtmp/RtmpValues.h"
#include "service/rtmp/RtmpPeer.h"

namespace aulivo::service {
namespace {

constexpr int flagsSize = 8;

QByteArray textBytes(const QString& text)
{
    const auto utf8 = text.toUtf8();
    QByteArray bytes;
    QDataStream(&bytes, QIODevice::WriteOnly) << static_cast<std::uint16_t>(utf8.size());
    return bytes + utf8;
}

}  // namespace

/// One message to one user, in that user's form.
class SharedRecord::Writer {
public:
    Writer(const SharedRecord& object, AmfVersion version) : _version(version), _body(textBytes(object._name))
    {
        QDataStream(&_body, QIODevice::Append) << object._version << quint64(0);
    }

    void write(Event event, const QByteArray& content = {})
    {
        const auto size = static_cast<std::uint32_t>(content.size());
        QDataStream(&_body, QIODevice::Append) << static_cast<std::uint8_t>(event) << size;
        _body += content;
    }
    void change(const QString& key, const Value& value) { write(Event::Change, textBytes(key) + encoded({value})); }
    void message(const std::vector<Value>& values) { write(Event::Message, encoded(values)); }

    [[nodiscard]] RtmpMessage finish() const
    {
        const bool amf3 = _version == AmfVersion::Amf3;
        return {.type = amf3 ? RtmpMessage::Type::SharedObjectAmf3 : RtmpMessage::Type::SharedObjectAmf0,
                .body = amf3 ? '\0' + _body : _body};
    }

private:
    [[nodiscard]] QByteArray encoded(const std::vector<Value>& values) const
    {
        return rtmpValues::encode(values, _version).mid(_version == AmfVersion::Amf3);
    }

    AmfVersion _version;
    QByteArray _body;
};

void SharedRecord::set(const std::vector<Value::Entry>& changes)
{
    for (const auto& [key, value] : changes)
        _data.set(key, value);
    broadcast([&](Writer& message) {
        for (const auto& [key, value] : changes)
            message.change(key, value);
    });
}

void SharedRecord::remove(const QString& key)
{
    _data.remove(key);
    broadcast([&](Writer& message) { message.write(Event::Remove, textBytes(key)); });
}

void SharedRecord::clear()
{
    _data = Value::record();
    broadcast([](Writer& message) { message.write(Event::Clear); });
}

void SharedRecord::send(const QString& method, const std::vector<Value>& arguments)
{
    std::vector<Value> values = {method};
    values.insert(values.end(), arguments.begin(), arguments.end());
    broadcast([&](Writer& message) { message.message(values); });
}

void SharedRecord::join(const std::shared_ptr<RtmpPeer>& user)
{
    _users.push_back(user);
    Writer message(*this, user->objectEncoding());
    message.write(Event::UseSuccess);
    message.write(Event::Clear);
    for (const auto& [key, value] : _data.entries())
        message.change(key, value);
    user->send(message.finish());
}

void SharedRecord::leave(const RtmpPeer* user)
{
    std::erase_if(_users, [&](const auto& other) { return other.get() == user; });
}

void SharedRecord::broadcast(const std::function<void(Writer&)>& write)
{
    ++_version;
    for (const auto& user : std::vector(_users)) {
        Writer message(*this, user->objectEncoding());
        write(message);
        user->send(message.finish());
    }
}

SharedRecord::Request SharedRecord::readRequest(const RtmpMessage& message)
{
    QDataStream stream(message.body);
    stream.skipRawData(message.type == RtmpMessage::Type::SharedObjectAmf3 ? 1 : 0);
    std::uint16_t nameSize = 0;
    stream >> nameSize;
    QByteArray name(nameSize, '\0');
    stream.readRawData(name.data(), nameSize);
    std::uint32_t version = 0;
    std::uint8_t event = 0;
    stream >> version;
    stream.skipRawData(flagsSize);
    stream >> event;
    return {QString::fromUtf8(name), event == static_cast<std::uint8_t>(Event::Use)};
}

}  // namespace aulivo::service
