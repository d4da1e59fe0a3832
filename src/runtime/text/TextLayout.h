#pragma once

#include <QPointF>
#include <memory>
#include <optional>
#include <vector>

#include "runtime/text/StyledText.h"
#include "runtime/text/TextFormat.h"

class QPainter;
class QTextLine;

namespace aulivo {

class Paragraph;

/// A text broken into lines and measured.
class TextLayout {
public:
    /// Without a width only line feeds break a line. Where centred text needs several lines, they are of about the same
    /// length. Paragraphs that are as before aren't laid out again.
    void arrange(const StyledText& text, const TextFormat& format, std::optional<double> wrapWidth);

    [[nodiscard]] double width() const { return _width; }  ///< of the widest line
    [[nodiscard]] double height() const { return _height; }
    [[nodiscard]] int lineCount() const;

    /// Lines are aligned within the given width, from the given point on.
    void paint(QPainter& painter, QPointF topLeft, double boxWidth) const;
    [[nodiscard]] QString linkAt(QPointF point, double boxWidth) const;  ///< empty: none

private:
    struct Placed {
        std::shared_ptr<const Paragraph> paragraph;
        int start = 0;  // in the text
        double top = 0;
    };
    [[nodiscard]] double indentOf(const QTextLine& line, double boxWidth) const;

    std::vector<Placed> _paragraphs;
    StyledText _text;
    TextFormat _format;
    double _width = 0;
    double _height = 0;
};

}  // namespace aulivo
