#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// One line of a log, as the center server keeps it.
struct ErrorLogMessageData {
    Date time;
    QString message;

    [[nodiscard]] Value getSendObject() const;  ///< {time, message}, the time as local text
};

}  // namespace aulivo
