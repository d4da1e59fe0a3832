#include "runtime/text/TextLayout.h"

#include <QPainter>
#include <algorithm>

#include "runtime/text/Fonts.h"
#include "runtime/text/Paragraph.h"

namespace aulivo {
namespace {

/// Of what lies between two places in the text.
QTextLayout::FormatRange rangeOf(const StyledText::Run& run, qsizetype start, qsizetype end, const TextFormat& format)
{
    const qsizetype first = std::max(run.start, start);
    const qsizetype behind = std::min(run.start + run.length, end);
    QTextLayout::FormatRange range{static_cast<int>(first - start), static_cast<int>(behind - first), {}};
    if (run.colour)
        range.format.setForeground(QColor::fromRgb(*run.colour));
    if (run.size) {
        TextFormat sized = format;
        sized.size = *run.size;
        range.format.setFont(fonts::find(sized));
    }
    if (!run.link.isEmpty())
        range.format.setFontUnderline(true);
    return range;
}

}  // namespace

void TextLayout::arrange(const StyledText& text, const TextFormat& format, std::optional<double> wrapWidth)
{
    QHash<QString, std::shared_ptr<const Paragraph>> known;
    for (const Placed& placed : _paragraphs)
        known.insert(placed.paragraph->source().text, placed.paragraph);
    _paragraphs.clear();
    _text = text;
    _format = format;
    _width = 0;
    _height = 0;

    QString lines = text.text;
    lines.replace(u"\r\n"_s, u"\n\u200B"_s);  // as long as before: runs count characters
    lines.replace(u'\r', u'\n').replace(QChar::LineSeparator, u'\n');
    auto run = text.runs.begin();
    for (qsizetype start = 0, end = 0; !lines.isEmpty() && start <= lines.size(); start = end + 1) {
        end = lines.indexOf(QChar(u'\n'), start);
        if (end < 0)
            end = lines.size();
        Paragraph::Source source{lines.sliced(start, end - start), {}, format, wrapWidth};
        while (run != text.runs.end() && run->start + run->length <= start)
            ++run;
        for (auto inside = run; inside != text.runs.end() && inside->start < end; ++inside)
            source.ranges.append(rangeOf(*inside, start, end, format));
        auto& paragraph = known[source.text];
        if (!paragraph || paragraph->source() != source)
            paragraph = std::make_shared<const Paragraph>(std::move(source));
        _paragraphs.push_back({paragraph, static_cast<int>(start), _height});
        _height += paragraph->height();
        _width = std::max(_width, paragraph->width());
    }
    if (!_paragraphs.empty())
        _height -= format.leading;
}

int TextLayout::lineCount() const
{
    int count = 0;
    for (const Placed& placed : _paragraphs)
        count += placed.paragraph->lines().lineCount();
    return count;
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
    const QRectF clip = painter.hasClipping() ? painter.clipBoundingRect() : QRectF(-1e9, -1e9, 2e9, 2e9);
    painter.setPen(QColor::fromRgb(_format.colour));
    for (const auto& [paragraph, start, paragraphTop] : _paragraphs) {
        const double top = topLeft.y() + paragraphTop;
        if (top > clip.bottom() || top + paragraph->height() < clip.top())
            continue;
        for (int i = 0; i < paragraph->lines().lineCount(); ++i) {
            const QTextLine line = paragraph->lines().lineAt(i);
            const double reach = line.height();  // letters may be higher than their line
            if (top + line.y() - reach < clip.bottom() && top + line.y() + line.height() + reach > clip.top())
                line.draw(&painter, {topLeft.x() + indentOf(line, boxWidth), top});
        }
    }
}

QString TextLayout::linkAt(QPointF point, double boxWidth) const
{
    for (const auto& [paragraph, start, top] : _paragraphs) {
        for (int i = 0; i < paragraph->lines().lineCount(); ++i) {
            const QTextLine line = paragraph->lines().lineAt(i);
            const double x = point.x() - indentOf(line, boxWidth);
            const double y = point.y() - top;
            if (y < line.y() || y >= line.y() + line.height() || x < 0 || x >= line.naturalTextWidth())
                continue;
            const int at = start + line.xToCursor(x, QTextLine::CursorOnCharacter);
            const auto run = std::ranges::find_if(_text.runs, [&](const auto& candidate) {
                return at >= candidate.start && at < candidate.start + candidate.length;
            });
            return run == _text.runs.end() ? QString() : run->link;
        }
    }
    return {};
}

}  // namespace aulivo
