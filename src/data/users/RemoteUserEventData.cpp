/*
 * Reads a participant's name, pid and new mode from a server record; a mode that is not sent
 * counts as off.
 */
#include "data/users/RemoteUserEventData.h"

#include "data/wire.h"

namespace aulivo {

std::shared_ptr<RemoteUserEventData> RemoteUserEventData::create(const Value& data)
{
    if (data.isNothing())
        return nullptr;
    auto event = make<RemoteUserEventData>();
    event->targetUserName = wire::text(data["uid"]);
    event->targetPid = wire::text(data["pid"]);
    event->mode = data["mode"].truth();
    return event;
}

}  // namespace aulivo
