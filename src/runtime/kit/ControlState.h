#pragma once

#include <QString>

namespace aulivo {

/// The states of a control, as skins and text formats name them.
struct ControlState {
    static inline const QString up = QStringLiteral("up");
    static inline const QString upOdd = QStringLiteral("up_odd");  ///< every other row of a list; texts only
    static inline const QString down = QStringLiteral("down");
    static inline const QString focus = QStringLiteral("focus");
    static inline const QString disabled = QStringLiteral("disabled");
    static inline const QString selected = QStringLiteral("selected");
    static inline const QString downSelected = QStringLiteral("down_selected");
    static inline const QString disabledSelected = QStringLiteral("disabled_selected");

    /// What stands in for a state that was given no look of its own, best first.
    [[nodiscard]] static QStringList standIns(const QString& state);
};

}  // namespace aulivo
