/*
 * Gives the places of a popover as strings and tells whether a string is one of them.
 */
#pragma once

#include <QString>

namespace aulivo {

/// On which side of its target a popover stands.
struct QZPopoverDirection {
    static inline const QString TOP = QStringLiteral("top");
    static inline const QString BOTTOM = QStringLiteral("bottom");
    static inline const QString LEFT = QStringLiteral("left");
    static inline const QString RIGHT = QStringLiteral("right");
    static inline const QString CENTER = QStringLiteral("center");

    // Compares exactly, so case counts: "top" is contained, "Top" is not.
    [[nodiscard]] static bool contain(const QString& value)
    {
        return value == TOP || value == BOTTOM || value == LEFT || value == RIGHT || value == CENTER;
    }
};

}  // namespace aulivo
