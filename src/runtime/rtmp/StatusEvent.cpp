#include "runtime/rtmp/StatusEvent.h"

namespace aulivo {

StatusEvent::StatusEvent(Value info, const QString& type) : Event(type, std::move(info)) {}

std::shared_ptr<Event> StatusEvent::clone() const
{
    return make<StatusEvent>(info(), type());
}

}  // namespace aulivo
