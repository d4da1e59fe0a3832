#include "runtime/rtmp/SharedObject.h"

#include "runtime/event/ErrorEvent.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/rtmp/SharedObjectMessage.h"

namespace aulivo {

using EventType = SharedObjectMessage::EventType;

namespace {

constexpr double silenceMs = 3000;  // longer than a bad line takes to send something again

}  // namespace

SharedObject::~SharedObject()
{
    close();
}

void SharedObject::connect(const std::shared_ptr<RtmpConnection>& connection)
{
    close();
    _data = Value::record();
    _hasContent = false;
    _connection = connection;
    _connection->listenToSharedObject(_name, {this, &SharedObject::received});
    _connection->send({.name = _name, .isPersistent = _isPersistent, .events = {{EventType::Use}}});
}

void SharedObject::close()
{
    Schedule::instance().cancel(std::exchange(_silence, 0));
    const auto connection = std::exchange(_connection, nullptr);
    if (connection && connection->leaveSharedObject(_name, this))
        connection->send({.name = _name, .isPersistent = _isPersistent, .events = {{EventType::Release}}});
}

void SharedObject::received(const SharedObjectMessage& message)
{
    Schedule::instance().cancel(std::exchange(_silence, 0));
    bool isAnswered = false;
    bool isChanged = false;
    for (const auto& event : message.events) {
        if (event.type == EventType::Status) {
            dispatchEvent(make<ErrorEvent>(ErrorEvent::asyncError, event.text));
            continue;
        }
        isAnswered = true;
        if (event.type == EventType::Clear)
            _data = Value::record();
        else if (event.type == EventType::Remove)
            _data.remove(event.text);
        for (const auto& [key, value] : event.changes)
            _data.set(key, value);
        isChanged |= event.type == EventType::Clear || event.type == EventType::Remove || !event.changes.empty();
    }
    if (!_connection || !isAnswered)
        return;
    _hasContent |= _data.size() > 0;
    if (!_hasContent)
        waitForContent();
    else if (isChanged)
        dispatchEvent(sync);
}

/// Some servers greet with a message that clears the record, and send what is in it behind that; for an empty one there
/// is nothing to send.
void SharedObject::waitForContent()
{
    _silence = Schedule::instance().after(silenceMs, [this] {
        if (_connection->isAmidMessage())
            return waitForContent();
        _hasContent = true;
        dispatchEvent(sync);
    });
}

}  // namespace aulivo
