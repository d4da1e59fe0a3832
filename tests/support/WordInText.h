#pragma once

#include <QString>

namespace aulivo::testing {

struct WordInText {
    QString before;
    QString word;
    QString after;
};

/// However wide the lines are: none ends within the word if one has room for it.
void expectWholeWord(const WordInText& text);

}  // namespace aulivo::testing
