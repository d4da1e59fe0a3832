#pragma once

#include <QColor>
#include <QString>
#include <optional>
#include <vector>

namespace aulivo {

/// A text of which parts look different or lead somewhere.
struct StyledText {
    struct Run {
        qsizetype start = 0;
        qsizetype length = 0;
        std::optional<QRgb> colour;  ///< none: that of the whole text
        std::optional<double> size;
        QString link;  ///< empty: none
    };

    QString text;
    std::vector<Run> runs;

    /// Reads font (color, size), a href, br and character references. Other tags are dropped, what only looks like a
    /// tag stays, and so do blanks and line feeds.
    [[nodiscard]] static StyledText fromHtml(const QString& html);
};

}  // namespace aulivo
