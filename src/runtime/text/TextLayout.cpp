#include "runtime/text/TextLayout.h"

#include <QPainter>
#include <algorithm>

#include "runtime/text/Fonts.h"

namespace aulivo {
namespace {

constexpr double endless = 1e7;

QTextOption wrapping(QTextOption::WrapMode mode)
{
    QTextOption option;
    option.setWrapMode(mode);
    return option;
}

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

bool isHiragana(QChar letter)
{
    return letter.unicode() >= 0x3041 && letter.unicode() <= 0x309F;
}

/// Japanese has no blanks between words, but most phrases end in hiragana, and the next begins with other letters.
bool isBetweenPhrases(QChar last, QChar first)
{
    static const QString inWords = u"おごきぎしじちびみりえけげせぜべめれ"_s;  // as in "お|使い" and "読み|込み"
    const bool opens = first.category() == QChar::Punctuation_Open;
    if (first.isSpace() || (first.isPunct() && !opens))
        return false;
    if (last.isSpace() || last.isPunct())
        return last.category() != QChar::Punctuation_Open;
    return isHiragana(last) && !isHiragana(first) && !inWords.contains(last);
}

/// How much of a line to keep so that it ends with a phrase; none: that would be less than a fifth of it.
std::optional<int> lengthUpToPhrase(QStringView line, QChar next)
{
    for (qsizetype end = line.size(); end > line.size() / 5; --end) {
        if (isBetweenPhrases(line[end - 1], end < line.size() ? line[end] : next))
            return static_cast<int>(end);
    }
    return std::nullopt;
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
    _layout->setTextOption(wrapping(wrapWidth ? QTextOption::WrapAtWordBoundaryOrAnywhere : QTextOption::ManualWrap));
    _layout->setFormats(rangesOf(text, format));
    _layout->setCacheEnabled(true);

    const double width = std::max(1.0, wrapWidth.value_or(endless));
    _keepsPhrases = false;
    breakLines({width});
    const int fewest = lineCount();
    if (!wrapWidth || fewest < 2)
        return;
    if (std::ranges::any_of(lines, isHiragana)) {
        _keepsPhrases = true;
        breakLines({width});
        _keepsPhrases = lineCount() == fewest;
    }
    if (format.align == TextFormat::Align::Center)
        balanceLines(width);
    else if (lineCount() > fewest)
        breakLines({width});
}

/// Each paragraph gets a width of its own, the last one's for all that follow.
TextLayout::Breaks TextLayout::breakLines(const std::vector<double>& widths)
{
    const QString text = _layout->text();
    Breaks breaks;
    _width = 0;
    _height = 0;
    _layout->beginLayout();
    for (QTextLine line = _layout->createLine(); line.isValid(); line = _layout->createLine()) {
        const double width = widths[std::min(breaks.lines.size(), widths.size()) - 1];
        line.setLineWidth(width);
        const int next = line.textStart() + line.textLength();
        if (_keepsPhrases && next < text.size() && text[next - 1] != QChar::LineSeparator) {
            const auto length =
                lengthUpToPhrase(QStringView(text).sliced(line.textStart(), line.textLength()), text[next]);
            line.setNumColumns(length.value_or(line.textLength()), width);
            breaks.brokenPhrases += length ? 0 : 1;
        }
        line.setPosition({0, _height});
        _height += line.height() + _format.leading;
        _width = std::max(_width, line.naturalTextWidth());
        ++breaks.lines.back();
        if (text[line.textStart() + line.textLength() - 1] == QChar::LineSeparator)
            breaks.lines.push_back(0);
    }
    _layout->endLayout();
    _height -= _format.leading;
    return breaks;
}

/// Each paragraph is made as narrow as it can be without another line or a broken word.
void TextLayout::balanceLines(double width)
{
    constexpr double goodEnough = 2;
    constexpr std::size_t mostParagraphs = 10;
    const Breaks breaks = breakLines({width});
    if (breaks.lines.size() > mostParagraphs)
        return;
    const double widestWord = std::min(width, widthOfWidestWord());
    std::vector<double> widths(breaks.lines.size(), width);
    for (std::size_t i = 0; i < breaks.lines.size(); ++i) {
        double tooNarrow = breaks.lines[i] > 1 ? std::max(width / 2, widestWord) : width;
        while (widths[i] - tooNarrow > goodEnough) {
            const double wideEnough = std::exchange(widths[i], (widths[i] + tooNarrow) / 2);
            if (breakLines(widths) != breaks)
                tooNarrow = std::exchange(widths[i], wideEnough);
        }
    }
    breakLines(widths);
}

double TextLayout::widthOfWidestWord()
{
    const QTextOption usual = _layout->textOption();
    _layout->setTextOption(wrapping(QTextOption::WordWrap));
    breakLines({1});
    _layout->setTextOption(usual);
    return _width;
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
