#pragma once

#include "runtime/event/Event.h"
#include "runtime/object/Handler.h"

namespace aulivo {

/// What listens to events.
using EventHandler = Handler<Event>;

}  // namespace aulivo
