#pragma once

#include <QString>

/// The words on pictures. They belong to the pictures, not to the texts of the screens.
namespace aulivo::captions {

/// Each word that is a key is translated, all others stand as they are.
[[nodiscard]] QString find(const QString& words, const QString& locale);

}  // namespace aulivo::captions
