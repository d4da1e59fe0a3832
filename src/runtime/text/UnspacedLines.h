#pragma once

#include <QString>
#include <QStringList>
#include <optional>
#include <vector>

namespace aulivo {

/// Knows where lines of Japanese, Chinese and Thai end well. They have no blanks between words, and Unicode lets a line
/// end nearly anywhere in them.
class UnspacedLines {
public:
    /// What dictionaries take for several words, and readers for one.
    static void setLongWords(const QStringList& words);

    explicit UnspacedLines(const QString& text);

    [[nodiscard]] static bool isIn(const QString& text);
    [[nodiscard]] bool hasPhrases() const;  ///< as Japanese has them

    // How much of a line to keep so that it ends with a word or a phrase; none: it has no such end
    [[nodiscard]] std::optional<int> upToWord(int start, int length) const;
    [[nodiscard]] std::optional<int> upToPhrase(int start, int length) const;  ///< nor less than a fifth of the line

private:
    using Check = bool (UnspacedLines::*)(int place) const;
    [[nodiscard]] std::optional<int> upTo(Check isGood, int start, int length, int least) const;
    [[nodiscard]] bool isBetweenWords(int place) const;
    [[nodiscard]] bool isBetweenPhrases(int place) const;
    [[nodiscard]] bool isInLongWord(int place) const;

    QString _text;
    // Whether each place in the text is one
    std::vector<bool> _lineEnds;
    std::vector<bool> _wordEnds;  // as a dictionary has them
};

}  // namespace aulivo
