#pragma once

#include <optional>

#include "runtime/value/Value.h"

/// Remembers a user's name for a moment: long enough to enter again after a lost connection.
namespace aulivo::LastLoginInformationUtils {

[[nodiscard]] Value getSaveData(const QString& saveName);
[[nodiscard]] std::optional<QString> getLoginName(const Value& data);  ///< none when older than 30 seconds

}  // namespace aulivo::LastLoginInformationUtils
