#pragma once

#include <QString>

namespace aulivo {

/// How an XML request ended.
struct XMLRequestReasonType {
    static inline const QString SUCCESS = QStringLiteral("success");
    static inline const QString XML_ERROR = QStringLiteral("xmlError");  ///< the answer is no XML document
    static inline const QString IO_ERROR = QStringLiteral("ioError");
    static inline const QString SECURITY_ERROR = QStringLiteral("securityError");
    static inline const QString TIMEOUT_ERROR = QStringLiteral("timeoutError");
};

}  // namespace aulivo
