#pragma once

#include "core/Provided.h"

namespace aulivo {

/// Whom the logs are about. The session above provides it.
class LogUser : public Provided<LogUser> {
public:
    [[nodiscard]] virtual QString uid() const { return {}; }
    [[nodiscard]] virtual bool asHost() const { return false; }
};

}  // namespace aulivo
