#pragma once

#include "runtime/value/Value.h"

/// What the client tells the center server about itself. No answer is awaited, and what cannot be sent is lost.
namespace aulivo::centerServerLog {

/// The user's name and id go ahead of the arguments. Nothing happens while the center server isn't connected.
void call(const QString& method, std::vector<Value> arguments);

/// Shows on the device what is sent. It tells what people do, so only debug builds show it.
void trace(const QString& line);

}  // namespace aulivo::centerServerLog
