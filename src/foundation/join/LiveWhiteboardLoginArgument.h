#pragma once

#include "runtime/value/Value.h"

/// The record with which a user logs in to the whiteboard server of a live seminar.
namespace aulivo::LiveWhiteboardLoginArgument {

[[nodiscard]] Value createWith(const QString& userName, const QString& applicationMode = {});

}  // namespace aulivo::LiveWhiteboardLoginArgument
