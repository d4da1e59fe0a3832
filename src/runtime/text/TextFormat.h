#pragma once

#include <QColor>
#include <QString>

namespace aulivo {

/// How a text looks.
struct TextFormat {
    enum class Align { Left, Center, Right };

    QString family = QStringLiteral("_sans");
    double size = 12;  ///< pixels; a fraction is kept, and drawn at the nearest whole one
    QRgb colour = 0x000000;
    bool bold = false;
    bool underline = false;
    double leading = 8;  ///< extra pixels between lines
    Align align = Align::Left;

    friend bool operator==(const TextFormat&, const TextFormat&) = default;
};

}  // namespace aulivo
