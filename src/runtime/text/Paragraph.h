#pragma once

#include <QTextLayout>
#include <optional>

#include "runtime/text/TextFormat.h"
#include "runtime/text/UnspacedLines.h"

namespace aulivo {

/// A paragraph broken into lines and measured. Nothing of it changes afterwards, so that texts can share it.
class Paragraph {
public:
    struct Source {
        QString text;
        QVector<QTextLayout::FormatRange> ranges;
        TextFormat format;
        std::optional<double> wrapWidth;
        friend bool operator==(const Source&, const Source&) = default;
    };

    explicit Paragraph(Source source);

    [[nodiscard]] const Source& source() const { return _source; }
    [[nodiscard]] const QTextLayout& lines() const { return _lines; }
    [[nodiscard]] double width() const { return _width; }  ///< of the widest line
    [[nodiscard]] double height() const { return _height; }

private:
    struct Breaks {
        int lines = 0;
        int broken = 0;  // phrases, and words without blanks between them
        friend bool operator==(const Breaks&, const Breaks&) = default;
    };
    void wrapLines();
    Breaks breakLines(double width);
    void endWell(QTextLine& line, double width, Breaks& breaks);
    void balanceLines(double width, const Breaks& breaks);
    double widthOfWidestWord();

    Source _source;
    QTextLayout _lines;
    std::optional<UnspacedLines> _unspaced;  // while lines are broken
    bool _keepsPhrases = false;
    double _width = 0;
    double _height = 0;
};

}  // namespace aulivo
