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

    // How much of a line to keep so that it ends with one; none: that would be nothing, or less than a fifth of it
    [[nodiscard]] std::optional<int> upToWord(int start, int length);
    [[nodiscard]] std::optional<int> upToPhrase(int start, int length);

private:
    [[nodiscard]] bool isBetweenWords(int place) const;
    [[nodiscard]] bool isBetweenPhrases(int place) const;
    template <class Place>
    [[nodiscard]] std::optional<int> upTo(Place isGood, int start, int length, int least);

    QString _text;
    QTextBoundaryFinder _ends;
};

}  // namespace aulivo
