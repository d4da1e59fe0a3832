#pragma once

#include <QTextLayout>
#include <optional>

#include "runtime/text/StyledText.h"
#include "runtime/text/TextFormat.h"

class QPainter;

namespace aulivo {

/// A text broken into lines and measured.
class TextLayout {
public:
    /// Without a width only line feeds break a line. Where centred text needs several lines, they are of about the same
    /// length.
    void arrange(const StyledText& text, const TextFormat& format, std::optional<double> wrapWidth);

    [[nodiscard]] double width() const { return _width; }  ///< of the widest line
    [[nodiscard]] double height() const { return _height; }
    [[nodiscard]] int lineCount() const { return _layout ? _layout->lineCount() : 0; }

    /// Lines are aligned within the given width, from the given point on.
    void paint(QPainter& painter, QPointF topLeft, double boxWidth) const;
    [[nodiscard]] QString linkAt(QPointF point, double boxWidth) const;  ///< empty: none

private:
    struct Breaks {
        std::vector<int> lines{0};  // of each paragraph
        int brokenPhrases = 0;
        friend bool operator==(const Breaks&, const Breaks&) = default;
    };
    Breaks breakLines(const std::vector<double>& widths);
    void balanceLines(double width);
    double widthOfWidestWord();
    [[nodiscard]] double indentOf(const QTextLine& line, double boxWidth) const;

    std::unique_ptr<QTextLayout> _layout;
    StyledText _text;
    TextFormat _format;
    bool _keepsPhrases = false;  // of Japanese
    double _width = 0;
    double _height = 0;
};

}  // namespace aulivo
