#include "runtime/rtmp/StatusEvent.h"

namespace aulivo {

StatusEvent::StatusEvent(Value info, const QString& type) : EventClass(type, std::move(info)) {}

}  // namespace aulivo
