#pragma once

#include <QString>

namespace aulivo {

/// What the client runs in.
struct QZRuntimeType {
    static inline const QString APPLICATION = QStringLiteral("application");  ///< installed on the device
    static inline const QString PLUG_IN = QStringLiteral("plugIn");           ///< of a browser
};

}  // namespace aulivo
