#include "runtime/text/TextLayout.h"

#include <QPainter>
#include <algorithm>

#include "runtime/text/Fonts.h"

namespace aulivo {
namespace {

constexpr double endless = 1e7;

QVector<QTextLayout::FormatRange> rangesOf(const StyledText& text, const TextFormat& format)
{
    QVector<QTextLayout::FormatRange> ranges;
    for (const StyledText::Run& run : text.runs) {
        QTextLayout::FormatRange range{static_cast<int>(run.start), static_cast<int>(run.length), {}};
        if (run.colour)
            range.format.setForeground(QColor::fromRgb(*run.colour));
        if (run.size) {
            TextFormat sized = format;
            sized.size = *run.size;
            range.format.setFont(fonts::find(sized));
        }
        if (!run.link.isEmpty())
            range.format.setFontUnderline(true);
        ranges.append(range);
    }
    return ranges;
}

}  // namespace

void TextLayout::arrange(const StyledText& text, const TextFormat& format, std::optional<double> wrapWidth)
{
    _text = text;
    _format = format;
    _width = 0;
    _height = 0;
    _layout.reset();
    if (text.text.isEmpty())
        return;

    QString lines = text.text;
    lines.replace(u"\r\n"_s, u"\n\u200B"_s);  // as long as before: runs count characters
    lines.replace(u'\r', u'\n').replace(u'\n', QChar::LineSeparator);
    _layout = std::make_unique<QTextLayout>(lines, fonts::find(format));
    QTextOption option;
    option.setWrapMode(wrapWidth ? QTextOption::WrapAtWordBoundaryOrAnywhere : QTextOption::ManualWrap);
    _layout->setTextOption(option);
    _layout->setFormats(rangesOf(text, format));
    _layout->setCacheEnabled(true);

    _layout->beginLayout();
    for (QTextLine line = _layout->createLine(); line.isValid(); line = _layout->createLine()) {
        line.setLineWidth(std::max(1.0, wrapWidth.value_or(endless)));
        line.setPosition({0, _height});
        _height += line.height() + format.leading;
        _width = std::max(_width, line.naturalTextWidth());
    }
    _layout->endLayout();
    _height -= format.leading;
}

double TextLayout::indentOf(const QTextLine& line, double boxWidth) const
{
    const double free = boxWidth - line.naturalTextWidth();
    switch (_format.align) {
    case TextFormat::Align::Center: return free / 2;
    case TextFormat::Align::Right: return free;
    case TextFormat::Align::Left: break;
    }
    return 0;
}

void TextLayout::paint(QPainter& painter, QPointF topLeft, double boxWidth) const
{
    painter.setPen(QColor::fromRgb(_format.colour));
    for (int i = 0; i < lineCount(); ++i) {
        const QTextLine line = _layout->lineAt(i);
        line.draw(&painter, topLeft + QPointF(indentOf(line, boxWidth), 0));
    }
}

QString TextLayout::linkAt(QPointF point, double boxWidth) const
{
    for (int i = 0; i < lineCount(); ++i) {
        const QTextLine line = _layout->lineAt(i);
        const double x = point.x() - indentOf(line, boxWidth);
        if (point.y() < line.y() || point.y() >= line.y() + line.height() || x < 0 || x >= line.naturalTextWidth())
            continue;
        const int at = line.xToCursor(x, QTextLine::CursorOnCharacter);
        const auto run = std::ranges::find_if(_text.runs, [&](const auto& candidate) {
            return at >= candidate.start && at < candidate.start + candidate.length;
        });
        return run == _text.runs.end() ? QString() : run->link;
    }
    return {};
}

}  // namespace aulivo
