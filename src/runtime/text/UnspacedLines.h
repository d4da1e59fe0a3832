#pragma once

#include <unicode/brkiter.h>

#include <memory>
#include <optional>

namespace aulivo {

/// Knows where lines of Japanese, Chinese and Thai end well. They have no blanks between words, and Unicode lets a line
/// end nearly anywhere in them.
class UnspacedLines {
public:
    explicit UnspacedLines(const QString& text);

    [[nodiscard]] static bool isIn(const QString& text);
    [[nodiscard]] bool hasPhrases() const;  ///< as Japanese has them

    // How much of a line to keep so that it ends with a word or a phrase; none: it has no such end
    [[nodiscard]] std::optional<int> upToWord(int start, int length);
    [[nodiscard]] std::optional<int> upToPhrase(int start, int length);  ///< nor less than a fifth of the line

private:
    using Check = bool (UnspacedLines::*)(int place) const;
    [[nodiscard]] std::optional<int> upTo(Check isGood, int start, int length, int least);
    [[nodiscard]] bool isBetweenWords(int place) const;
    [[nodiscard]] bool isBetweenPhrases(int place) const;
    [[nodiscard]] bool isInLongWord(int place) const;

    QString _text;
    icu::UnicodeString _letters;  // the same, not copied
    std::unique_ptr<icu::BreakIterator> _lineEnds;
    std::unique_ptr<icu::BreakIterator> _words;  // as a dictionary has them
};

}  // namespace aulivo
