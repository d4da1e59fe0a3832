#pragma once

#include <QString>

namespace aulivo::LocaleUtil {

/// The client's language for one that a device names; English for those it doesn't speak.
[[nodiscard]] QString getLanguage(const QString& value);

}  // namespace aulivo::LocaleUtil
