/*
 * Lays the text out at many widths, aligned left and centered, and checks that the line where the
 * word begins also holds its end.
 */
#include "support/WordInText.h"

#include <gtest/gtest.h>

#include "runtime/text/Paragraph.h"

namespace aulivo::testing {

void expectWholeWord(const WordInText& text)
{
    const auto& [before, word, after] = text;
    for (const auto align : {TextFormat::Align::Left, TextFormat::Align::Center}) {
        const TextFormat format{.size = 20, .align = align};
        const double whole = Paragraph({before + word + after, {}, format, {}}).width();
        // Starts with room for the word and one character behind it, and stops before everything
        // fits on one line.
        for (double width = Paragraph({word + after.left(1), {}, format, {}}).width() + 1; width < whole; ++width) {
            const Paragraph paragraph({before + word + after, {}, format, width});
            const auto line = paragraph.lines().lineForTextPosition(static_cast<int>(before.size()));
            ASSERT_GE(line.textStart() + line.textLength(), before.size() + word.size())
                << word.toStdString() << " in " << width;
        }
    }
}

}  // namespace aulivo::testing
