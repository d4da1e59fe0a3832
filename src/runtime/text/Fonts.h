#pragma once

#include <QFont>

#include "runtime/text/TextFormat.h"

/// The families that texts ask for, and what shows them here: every one covers Latin, Japanese, Chinese and Thai.
namespace aulivo::fonts {

[[nodiscard]] QFont find(const TextFormat& format);

}  // namespace aulivo::fonts
