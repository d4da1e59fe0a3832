/*
 * Turns a loosely typed value into an event about one user; absent texts become empty strings, and
 * a value of nothing gives a null pointer.
 */
#include "data/RemoteUserEventData.h"

namespace aulivo {

std::shared_ptr<RemoteUserEventData> RemoteUserEventData::create(const Value& data)
{
    if (data.isNothing())
        return nullptr;
    const auto text = [&](const char* key) { return data[key].isNothing() ? QString() : data[key].toText(); };
    auto event = make<RemoteUserEventData>();
    event->targetUserName = text("uid");
    event->targetPid = text("pid");
    event->mode = data["mode"].truth();
    return event;
}

}  // namespace aulivo
