#include "runtime/rtmp/SharedObject.h"

#include "runtime/event/ErrorEvent.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/rtmp/SharedObjectMessage.h"

namespace aulivo {

using EventType = SharedObjectMessage::EventType;

SharedObject::~SharedObject()
{
    close();
}

void SharedObject::connect(const std::shared_ptr<RtmpConnection>& connection)
{
    close();
    _data = Value::record();
    _connection = connection;
    _connection->listenToSharedObject(_name, {this, &SharedObject::received});
    _connection->send({.name = _name, .isPersistent = _isPersistent, .events = {{EventType::Use}}});
}

void SharedObject::close()
{
    const auto connection = std::exchange(_connection, nullptr);
    if (connection && connection->leaveSharedObject(_name, this))
        connection->send({.name = _name, .isPersistent = _isPersistent, .events = {{EventType::Release}}});
}

void SharedObject::received(const SharedObjectMessage& message)
{
    bool isChanged = false;
    for (const auto& event : message.events) {
        if (event.type == EventType::Status) {
            dispatchEvent(make<ErrorEvent>(ErrorEvent::asyncError, event.text));
            continue;
        }
        if (event.type == EventType::Clear)
            _data = Value::record();
        else if (event.type == EventType::Remove)
            _data.remove(event.text);
        for (const auto& [key, value] : event.changes)
            _data.set(key, value);
        isChanged |= event.type == EventType::Clear || event.type == EventType::Remove || !event.changes.empty();
    }
    if (isChanged && _connection)
        dispatchEvent(sync);
}

}  // namespace aulivo
