#include "runtime/text/UnspacedLines.h"

#include <unicode/brkiter.h>

#include <QRegularExpression>
#include <algorithm>
#include <memory>

#include "runtime/object/Error.h"
#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

bool isHiragana(QChar letter)
{
    return letter.unicode() >= 0x3041 && letter.unicode() <= 0x309F;
}

/// What goes on with the word before it.
const QRegularExpression& restOfWord()
{
    static const QStringList rests{
        uR"((?<=\p{N})\p{L})"_s,                                            // what is counted
        uR"((?<=[ァ-ヺー])[ァ-ヺー])"_s,                                    // katakana
        uR"((?<=[おご])[一-龠])"_s,                                         // behind a polite "お"
        u"(?<=もう)一"_s,                                                   // "もう一度" is one word
        uR"([一-龠]\p{P}*$)"_s,                                             // alone in the last line
        uR"([\p{L}\p{N}]{1,8}\p{Pe})"_s,                                    // up to a closing bracket
        u"[がきぎけげざせちてとにのはびべへみめらりるれろをん込](?!ー)"_s,  // begins hardly any word
        u"く(?!だ)|し[いく]|[ぁ-ゖ](?=くだ)|(?<=ござ)い"_s,                 // "ください" and "ございます" are words
        u"ま[しすせ]|的"_s,                                                 // as in "できません" and "您的"
        u"(?![おご][一-龠]|もう一)[ぁ-ゖ]{1,3}(?![ぁ-ゖー])"_s,             // a short ending
    };
    static const QRegularExpression rest(uR"((?<![\p{P}\p{Z}\s])(?:%1))"_s.arg(rests.join(u'|')));
    return rest;
}

struct LongWords {
    QStringList all;
};

QStringList& longWords()
{
    return Singletons::get<LongWords>([] { return std::make_shared<LongWords>(); })->all;
}

/// Found in one go: asked here and there, an iterator begins each time anew with the whole row of letters.
std::vector<bool> findPlaces(decltype(icu::BreakIterator::createWordInstance) create, const QString& text)
{
    const icu::UnicodeString letters(false, reinterpret_cast<const char16_t*>(text.utf16()),
                                     static_cast<int>(text.size()));  // not copied
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<icu::BreakIterator> places(create(icu::Locale::getRoot(), error));
    if (U_FAILURE(error) != 0)
        throw Error(QString::fromLatin1(u_errorName(error)));
    places->setText(letters);
    std::vector<bool> found(text.size() + 1);
    for (int place = places->first(); place != icu::BreakIterator::DONE; place = places->next())
        found[place] = true;
    return found;
}

}  // namespace

void UnspacedLines::setLongWords(const QStringList& words)
{
    longWords() = words;
}

UnspacedLines::UnspacedLines(const QString& text)
    : _text(text),
      _lineEnds(findPlaces(icu::BreakIterator::createLineInstance, text)),
      _wordEnds(findPlaces(icu::BreakIterator::createWordInstance, text))
{
}

bool UnspacedLines::isIn(const QString& text)
{
    return std::ranges::any_of(text, [](QChar letter) {
        const char16_t code = letter.unicode();
        return (code >= 0x3041 && code <= 0x9FFF) || (code >= 0x0E01 && code <= 0x0E5B);
    });
}

bool UnspacedLines::hasPhrases() const
{
    return std::ranges::any_of(_text, isHiragana);
}

std::optional<int> UnspacedLines::upToWord(int start, int length) const
{
    return upTo(&UnspacedLines::isBetweenWords, start, length, 0);
}

std::optional<int> UnspacedLines::upToPhrase(int start, int length) const
{
    return upTo(&UnspacedLines::isBetweenPhrases, start, length, length / 5);
}

std::optional<int> UnspacedLines::upTo(Check isGood, int start, int length, int least) const
{
    for (; length > least; --length) {
        if (_lineEnds[start + length] && (this->*isGood)(start + length))
            return length;
    }
    return std::nullopt;
}

bool UnspacedLines::isBetweenWords(int place) const
{
    if (!_wordEnds[place] || isInLongWord(place))
        return false;
    constexpr int furthestBehind = 4;
    constexpr int furthestAhead = 10;
    const int start = std::max(0, place - furthestBehind);
    return !restOfWord()
                .match(_text.mid(start, place + furthestAhead - start), place - start, QRegularExpression::NormalMatch,
                       QRegularExpression::AnchorAtOffsetMatchOption)
                .hasMatch();
}

bool UnspacedLines::isInLongWord(int place) const
{
    return std::ranges::any_of(longWords(), [this, place](const QString& word) {
        const auto length = static_cast<int>(word.size());
        for (int begin = std::max(0, place - length + 1); begin < place; ++begin) {
            if (QStringView(_text).sliced(begin).startsWith(word))
                return true;
        }
        return false;
    });
}

/// Most phrases end in hiragana, and the next begins with other letters.
bool UnspacedLines::isBetweenPhrases(int place) const
{
    static const QString inWords = u"おごきぎしじちびみりえけげせぜべめれ"_s;  // as in "お|使い" and "読み|込み"
    const QChar last = _text[place - 1];
    const QChar first = _text[place];
    if (last.isSpace() || last.isPunct() || QStringView(_text).sliced(place).startsWith(u"もう一"))
        return true;
    return isHiragana(last) && !isHiragana(first) && !inWords.contains(last) &&
           !QStringView(_text).first(place).endsWith(u"もう");
}

}  // namespace aulivo
