#pragma once

#include "runtime/value/Value.h"

/// The record with which a user logs in to the center server of a live seminar. Made from the settings and the own user
/// of the present login. Its "userName" and "applicationMode" (missing unless given) are read again during the join.
namespace aulivo::LiveLoginArgument {

[[nodiscard]] Value createWith(const QString& userName, bool reconnect = false, const QString& appMode = {});

}  // namespace aulivo::LiveLoginArgument
