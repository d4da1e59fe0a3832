/*
 * Opens a shared object, waits for its first sync or error, then lets go of it and reports. A new
 * getData drops a reading that is still under way.
 */
#include "ondemand/join/SharedObjectManager.h"

#include "runtime/event/ErrorEvent.h"
#include "runtime/rtmp/SharedObject.h"

namespace aulivo {

void SharedObjectManager::getData(const QString& path)
{
    removeEvent();
    _object = _server->connectionProxy()->createSharedObject(path, true, false);
    if (!_object)
        return failed();
    _object->addEventListener(SharedObject::sync, {this, &SharedObjectManager::received});
    _object->addEventListener(ErrorEvent::asyncError, {this, &SharedObjectManager::failed});
    _object->connect(_server->connectionProxy()->netConnection());
}

void SharedObjectManager::removeEvent()
{
    if (const auto object = std::exchange(_object, nullptr)) {
        object->removeEventListenersOf(this);
        object->close();
    }
}

void SharedObjectManager::received()
{
    // Copied before finish closes the object that the data comes from.
    const Value data = _object->data().deepCopy();
    if (data.size() == 0)
        failed();
    else
        finish(DID_GET_DATA, data);
}

void SharedObjectManager::finish(const QString& outcome, const Value& data)
{
    // Must come first: a listener may call getData at once, and a later removeEvent would close
    // that new reading.
    removeEvent();
    dispatchEvent(outcome, data);
}

}  // namespace aulivo
