#pragma once

#include <QByteArray>

/// Small files of pictures with a sensible size that take gigabytes, or hours, to unpack all the same.
namespace aulivo::pictureTraps {

/// Only what can be seen of a PNG picture. Each text in it may unpack to megabytes, and it may have a thousand.
[[nodiscard]] QByteArray seenOf(const QByteArray& png);

/// A JPEG picture may be drawn over and over again.
[[nodiscard]] bool isDrawnTooOften(const QByteArray& jpeg);

}  // namespace aulivo::pictureTraps
