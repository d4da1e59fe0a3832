#pragma once

#include <QString>

namespace aulivo {

/// What users do that goes into the operation log.
struct OperationType {
    static inline const QString REFRESH = QStringLiteral("REFRESH");
    static inline const QString CHANGE_LAYOUT = QStringLiteral("CHANGE_LAYOUT");
    static inline const QString DOWNLOAD_FILE_CABINET =
        QStringLiteral("DOWNLOAD_FILE_CABINET");  ///< nobody logs it yet
};

}  // namespace aulivo
