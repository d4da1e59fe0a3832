#pragma once

#include <QString>

namespace aulivo {

/// The roads that an invocation may start; without a type the main menu is shown.
struct InvokeType {
    static inline const QString LIVE = QStringLiteral("liveinfo");
    static inline const QString ONDEMAND = QStringLiteral("ondemandinfo");
    static inline const QString WHITEBOARD = QStringLiteral("whiteboardinfo");
    static inline const QString CHECKER = QStringLiteral("checkerinfo");

    [[nodiscard]] static bool isExistType(const QString& value)
    {
        return value == LIVE || value == ONDEMAND || value == WHITEBOARD || value == CHECKER;
    }
};

}  // namespace aulivo
