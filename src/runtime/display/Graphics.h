#pragma once

#include <QColor>
#include <QImage>
#include <QPainterPath>
#include <QPointF>
#include <QRectF>
#include <functional>
#include <memory>
#include <vector>

class QPainter;

namespace aulivo {

/// A colour run for gradient fills.
struct Gradient {
    enum class Type { Linear, Radial };

    Type type = Type::Linear;
    std::vector<QRgb> colours;   ///< 0xRRGGBB
    std::vector<double> alphas;  ///< 0 to 1; of another count than the colours: all 1
    std::vector<double> ratios;  ///< 0 to 255; of another count: evenly spread
    QRectF box;
    double angleDegrees = 0;  ///< at 90 the first colour is on top
};

/// The lines and fills of one node. What is drawn stays until `clear`; later drawing goes over earlier.
class Graphics {
public:
    explicit Graphics(std::function<void(const QRectF& changed)> onChange);
    ~Graphics();
    Graphics(const Graphics&) = delete;
    Graphics& operator=(const Graphics&) = delete;

    void clear();

    void beginFill(QRgb colour, double alpha = 1);  ///< alpha 0 shows nothing but still catches the pointer
    void beginFill(const Gradient& gradient);
    void beginFill(const QImage& picture);  ///< from (0, 0), repeated
    void endFill();

    enum class LineScale { WithNode, ScreenPixels };
    void lineStyle(double thickness, QRgb colour, double alpha = 1, bool snapToPixels = false,
                   LineScale scale = LineScale::WithNode);
    void noLine();

    // Shapes take the present line and fill; negative sizes draw to the left and up.
    void drawRect(double x, double y, double width, double height);
    void drawRoundRect(double x, double y, double width, double height, double cornerWidth, double cornerHeight);
    void drawRoundRectTop(double x, double y, double width, double height, double cornerWidth,
                          double cornerHeight);  ///< lower corners square
    void drawEllipse(double x, double y, double width, double height);
    void drawCircle(double x, double y, double radius) { drawEllipse(x - radius, y - radius, 2 * radius, 2 * radius); }
    void drawPath(const QPainterPath& path);
    void moveTo(double x, double y);
    void lineTo(double x, double y);  ///< grows the path at little cost

    [[nodiscard]] bool isEmpty() const;
    [[nodiscard]] bool isPlain() const;   ///< just a rectangle of one colour: as quickly drawn as copied
    [[nodiscard]] QRectF bounds() const;  ///< lines included
    [[nodiscard]] bool contains(QPointF point) const;
    [[nodiscard]] QPainterPath outline() const;  ///< of all that is drawn, as a mask cuts
    void paint(QPainter& painter) const;

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace aulivo
