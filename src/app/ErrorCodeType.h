/*
 * Gives error codes as shared string constants; being inline, they are defined here and still
 * exist once in the program, however many sources include them.
 */
#pragma once

#include <QString>

namespace aulivo {

/// The codes that users read behind an error text, and can tell the support.
struct ErrorCodeType {
    // QStringLiteral lays out the characters at compile time, so copying a code into a message
    // allocates no new text.
    static inline const QString NETWORK_ERROR_CODE = QStringLiteral("E200");
    static inline const QString NETWORK_ERROR_CENTER_CODE = QStringLiteral("E210");
    static inline const QString PCHECK_ERROR_CENTER_CODE = QStringLiteral("E211");
    static inline const QString PCHECK_ERROR_RELAY_CODE = QStringLiteral("E221");
    static inline const QString CONNECT_ERROR_RELAY_CODE = QStringLiteral("E222");
    static inline const QString CONNECT_ERROR_STREAMING_CODE = QStringLiteral("E232");
    static inline const QString PCHECK_ERROR_WHITEBOARD_CODE = QStringLiteral("E241");
    static inline const QString CONNECT_ERROR_WHITEBOARD_CODE = QStringLiteral("E242");
    static inline const QString LOAD_FAIL_DATA_ERROR_CODE = QStringLiteral("E350");
};

}  // namespace aulivo
