#pragma once

#include <QColor>

namespace aulivo {

/// A soft copy of a node's shape behind it: a shadow thrown to one side, or a glow around.
struct Filter {
    double distance = 0;
    double angleDegrees = 45;
    QColor colour = Qt::black;  ///< with its alpha
    double blurX = 4;
    double blurY = 4;
    double strength = 1;  ///< above 1 the blur gets denser

    static Filter dropShadow(double distance, double angleDegrees, QColor colour, double blur, double strength = 1)
    {
        return {distance, angleDegrees, colour, blur, blur, strength};
    }
    static Filter glow(QColor colour, double blur, double strength = 1) { return {0, 0, colour, blur, blur, strength}; }

    friend bool operator==(const Filter&, const Filter&) = default;
};

}  // namespace aulivo
