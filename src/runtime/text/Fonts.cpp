/*
 * Turns a text format into a Qt font, with an ordered list of families in place of the one asked
 * for.
 */
#include "runtime/text/Fonts.h"

#include <QHash>
#include <QStringList>

#include "runtime/value/Numbers.h"

namespace aulivo::fonts {
namespace {

/// Installed families, best first; what one lacks the next one shows.
const QStringList& familiesFor(const QString& asked)
{
    static const QString japanese = "Noto Sans CJK JP";
    static const QString chinese = "Noto Sans CJK SC";
    static const QString traditional = "Noto Sans CJK TC";
    static const QString thai = "Loma";
    // Order matters: Japanese and Chinese share many code points, and the first family that has a
    // letter decides its shape. Hence "Simsun" puts the Chinese family first.
    static const QStringList usual = {japanese, thai, chinese, "sans-serif"};
    static const QHash<QString, QStringList> families = {
        {"_sans", usual},
        {"_ゴシック", usual},
        {"NotoSansCJK", usual},
        {"Simsun", {chinese, japanese, thai, "sans-serif"}},
        {"NotoSansTC", {traditional, japanese, thai, "sans-serif"}},
        {"THKrub", {thai, japanese, chinese, "sans-serif"}},
    };
    // Names must match exactly, including case; unknown ones get the usual list.
    const auto found = families.constFind(asked);
    return found == families.cend() ? usual : *found;
}

}  // namespace

QFont find(const TextFormat& format)
{
    QFont font;
    font.setFamilies(familiesFor(format.family));
    // Qt accepts only pixel sizes above zero, so a size of 0 becomes 1.
    font.setPixelSize(std::max(1, static_cast<int>(numbers::round(format.size))));
    font.setBold(format.bold);
    font.setUnderline(format.underline);
    font.setHintingPreference(QFont::PreferNoHinting);  // a text keeps its width at every scale
    return font;
}

}  // namespace aulivo::fonts
