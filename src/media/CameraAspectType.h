#pragma once

#include <QString>

namespace aulivo {

/// The shapes of the own picture, as servers know them.
struct CameraAspectType {
    static inline const QString ASPECT_16_9 = QStringLiteral("16_9");
    static inline const QString ASPECT_4_3 = QStringLiteral("4_3");
};

}  // namespace aulivo
