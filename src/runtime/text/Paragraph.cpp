/*
 * Lays a text out once, in the constructor, and keeps its measures. Without a wrap width only
 * breaks in the text itself end a line; otherwise lines are wrapped, tried again with ends at
 * phrases, and narrowed if centred. Each try goes through `breakLines`, which replaces the layout,
 * `_width` and `_height`, so the last run has to be the one that stays.
 */
#include "runtime/text/Paragraph.h"

#include <QTextBoundaryFinder>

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

/// Finds words of which no line can hold the rest. Qt would measure all of that for each line.
class EndlessWords {
public:
    explicit EndlessWords(const QString& text)
    {
        if (text.size() > longest)
            _words.emplace(QTextBoundaryFinder::Line, text);
    }

    bool goOnFrom(qsizetype start)
    {
        // Moves only forward, so lines must be asked about in order. With the next boundary at
        // 1500, a line from 200 has 1300 left and may break anywhere; one from 600 has 900 and
        // wraps as usual. Behind the last boundary `_end` is -1, which ends the search.
        while (_words && _end <= start && _end >= 0)
            _end = _words->toNextBoundary();
        return _end - start > longest;
    }

private:
    static constexpr qsizetype longest = 1000;

    std::optional<QTextBoundaryFinder> _words;  // none in a short text
    qsizetype _end = 0;
};

}  // namespace

Paragraph::Paragraph(Source source) : _source(std::move(source)), _lines(_source.text, fonts::find(_source.format))
{
    _lines.setFormats(_source.ranges);
    _lines.setCacheEnabled(true);
    if (!_source.wrapWidth) {
        _lines.setTextOption(wrapping(QTextOption::ManualWrap));
        breakLines(endless);
        return;
    }
    _lines.setTextOption(wrapping(QTextOption::WrapAtWordBoundaryOrAnywhere));
    if (UnspacedLines::isIn(_source.text))
        _unspaced.emplace(_source.text);
    wrapLines();
    _unspaced.reset();
}

void Paragraph::wrapLines()
{
    const double width = std::max(1.0, *_source.wrapWidth);
    Breaks breaks = breakLines(width);
    if (breaks.lines < 2)
        return;
    if (_unspaced && _unspaced->hasPhrases()) {
        _keepsPhrases = true;
        const Breaks afterPhrases = breakLines(width);
        // Phrases may not cost a line. If words need 3 lines and phrases 4, the flag is cleared
        // and the text broken by words again, because the phrase layout has replaced the first
        // one.
        _keepsPhrases = afterPhrases.lines == breaks.lines;
        breaks = _keepsPhrases ? afterPhrases : breakLines(width);
    }
    if (_source.format.align == TextFormat::Align::Center)
        balanceLines(width, breaks);
}

Paragraph::Breaks Paragraph::breakLines(double width)
{
    const QString& text = _source.text;
    const QTextOption usual = _lines.textOption();
    const bool mayBreakWords = usual.wrapMode() == QTextOption::WrapAtWordBoundaryOrAnywhere;
    EndlessWords endlessWords(text);
    Breaks breaks;
    _width = 0;
    _height = 0;
    _lines.beginLayout();
    for (QTextLine line = _lines.createLine(); line.isValid(); line = _lines.createLine()) {
        const bool breaksWord = mayBreakWords && endlessWords.goOnFrom(line.textStart());
        // Has to be set before the line gets its width, which is when Qt fills it.
        _lines.setTextOption(breaksWord ? wrapping(QTextOption::WrapAnywhere) : usual);
        line.setLineWidth(width);
        const int next = line.textStart() + line.textLength();
        if (_unspaced && next < text.size())
            endWell(line, width, breaks);
        line.setPosition({0, _height});
        _height += line.height() + _source.format.leading;
        _width = std::max(_width, line.naturalTextWidth());
        ++breaks.lines;
    }
    _lines.endLayout();
    _lines.setTextOption(usual);
    return breaks;
}

void Paragraph::endWell(QTextLine& line, double width, Breaks& breaks)
{
    const int start = line.textStart();
    const int longest = line.textLength();
    auto length = _keepsPhrases ? _unspaced->upToPhrase(start, longest) : std::nullopt;
    // A line without a phrase end adds one, and one more if it has no word end either.
    // `balanceLines` compares this sum along with the number of lines.
    breaks.broken += _keepsPhrases && !length;
    if (!length)
        length = _unspaced->upToWord(start, longest);
    breaks.broken += !length;
    int columns = length.value_or(longest);
    const int end = columns;
    // `columns` starts as a count of UTF-16 units. If 5 units hold 4 letters, one with a mark, 5
    // columns may cover 6 units; the next try with 4 covers the 5 wanted.
    do {  // a letter and its marks are one column
        line.setNumColumns(columns, width);
    } while (line.textLength() > end && --columns > 0);
}

/// As narrow as it can be without another line or a broken word.
void Paragraph::balanceLines(double width, const Breaks& breaks)
{
    constexpr double goodEnough = 2;
    double tooNarrow = std::max(width / 2, std::min(width, widthOfWidestWord()));
    // Halves the gap between a width that keeps the breaks and a lower bound. From 200 with a
    // widest word of 60, the bound is 100 and the first try 150: with equal breaks 150 becomes the
    // width, else the bound.
    while (width - tooNarrow > goodEnough) {
        const double middle = (width + tooNarrow) / 2;
        (breakLines(middle) == breaks ? width : tooNarrow) = middle;
    }
    // The last try may have been a rejected one, so the accepted width is laid out again.
    breakLines(width);
}

double Paragraph::widthOfWidestWord()
{
    const QTextOption usual = _lines.textOption();
    _lines.setTextOption(wrapping(QTextOption::WordWrap));
    // WordWrap leaves a word whole even when it is too wide, so at width 1 the widest line shows
    // the widest word. The layout is useless afterwards and must be made anew.
    breakLines(1);
    _lines.setTextOption(usual);
    return _width;
}

}  // namespace aulivo
