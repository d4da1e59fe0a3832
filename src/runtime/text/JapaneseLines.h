#pragma once

#include <QTextBoundaryFinder>
#include <optional>

namespace aulivo {

/// Knows where lines of Japanese end well. It has no blanks between words, and Unicode lets a line end nearly anywhere.
class JapaneseLines {
public:
    explicit JapaneseLines(const QString& text) : _text(text), _ends(QTextBoundaryFinder::Line, text) {}

    [[nodiscard]] static bool isIn(const QString& text);  ///< or Chinese, for which the same is good
    [[nodiscard]] bool hasPhrases() const;

    // How much of a line to keep so that it ends with a word or a phrase; none: it has no such end
    [[nodiscard]] std::optional<int> upToWord(int start, int length);
    [[nodiscard]] std::optional<int> upToPhrase(int start, int length);  ///< nor less than a fifth of the line

private:
    using Check = bool (JapaneseLines::*)(int place) const;
    [[nodiscard]] std::optional<int> upTo(Check isGood, int start, int length, int least);
    [[nodiscard]] bool isBetweenWords(int place) const;
    [[nodiscard]] bool isBetweenPhrases(int place) const;

    QString _text;
    QTextBoundaryFinder _ends;
};

}  // namespace aulivo
