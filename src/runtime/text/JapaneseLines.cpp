#include "runtime/text/JapaneseLines.h"

#include <QRegularExpression>
#include <algorithm>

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
        uR"((?<=\p{N})\p{L})"_s,          // what is counted
        uR"((?<=[ァ-ヺー])[ァ-ヺー])"_s,  // katakana
        uR"((?<=[おご])[一-龠])"_s,       // behind a polite "お"
        u"(?<=もう)一"_s,                 // "もう一度" is one word
        // Most words have two Chinese letters: none ends behind the first or the third of a row
        u"(?<=^[一-龠]|[^一-龠][一-龠]|^[一-龠]{3}|[^一-龠][一-龠]{3})[一-龠]"_s,
        u"(?<=研)[讨討]|(?<=[讨討])[会會]"_s,                               // a seminar
        uR"([一-龠]\p{P}*$)"_s,                                             // alone in the last line
        uR"([\p{L}\p{N}]{1,8}\p{Pe})"_s,                                    // up to a closing bracket
        u"[がきぎけげざせちてとにのはびべへみめらりるれろをん込](?!ー)"_s,  // begins hardly any word
        u"く(?!だ)|し[いく]|[ぁ-ゖ](?=くだ)|(?<=ござ)い"_s,                 // "ください" and "ございます" are words
        u"(?![おご][一-龠]|もう一)[ぁ-ゖ]{1,3}(?![ぁ-ゖー])"_s,             // a short ending
    };
    static const QRegularExpression rest(uR"((?<![\p{P}\p{Z}\s])(?:%1))"_s.arg(rests.join(u'|')));
    return rest;
}

}  // namespace

bool JapaneseLines::isIn(const QString& text)
{
    return std::ranges::any_of(text,
                               [](QChar letter) { return letter.unicode() >= 0x3041 && letter.unicode() <= 0x9FFF; });
}

bool JapaneseLines::hasPhrases() const
{
    return std::ranges::any_of(_text, isHiragana);
}

std::optional<int> JapaneseLines::upToWord(int start, int length)
{
    return upTo(&JapaneseLines::isBetweenWords, start, length, 0);
}

std::optional<int> JapaneseLines::upToPhrase(int start, int length)
{
    return upTo(&JapaneseLines::isBetweenPhrases, start, length, length / 5);
}

std::optional<int> JapaneseLines::upTo(Check isGood, int start, int length, int least)
{
    for (; length > least; --length) {
        _ends.setPosition(start + length);
        if (_ends.isAtBoundary() && (this->*isGood)(start + length))
            return length;
    }
    return std::nullopt;
}

bool JapaneseLines::isBetweenWords(int place) const
{
    constexpr int furthestBehind = 4;
    constexpr int furthestAhead = 10;
    const int start = std::max(0, place - furthestBehind);
    return !restOfWord()
                .match(_text.mid(start, place + furthestAhead - start), place - start, QRegularExpression::NormalMatch,
                       QRegularExpression::AnchorAtOffsetMatchOption)
                .hasMatch();
}

/// Most phrases end in hiragana, and the next begins with other letters.
bool JapaneseLines::isBetweenPhrases(int place) const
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
