/*
 * Fills numbered placeholders and strips characters from the ends of texts. The element-wise trim
 * splits a text, sends each piece through trim and joins the pieces again.
 */
#include "core/StringUtil.h"

#include <QStringList>

namespace aulivo::StringUtil {

QString substitute(const QString& str, const std::vector<Value>& values)
{
    // A lone list is unpacked, so one list of two items fills {0} and {1}. A list beside other
    // values fills a single placeholder as text.
    const bool isOneList = values.size() == 1 && values.front().isList();
    const std::span<const Value> all = isOneList ? values.front().items() : std::span<const Value>(values);
    QString text = str;
    for (std::size_t i = 0; i < all.size(); ++i)
        text.replace(QStringLiteral("{%1}").arg(i), all[i].toText());
    return text;
}

bool isWhitespace(QChar character)
{
    return whitespace.contains(character);
}

QString trim(const QString& text, QStringView characters)
{
    qsizetype first = 0;
    qsizetype end = text.size();
    while (first < end && characters.contains(text[first]))
        ++first;
    // Stopping at first matters for a text made up only of trimmed characters: the range is then
    // empty.
    while (end > first && characters.contains(text[end - 1]))
        --end;
    return text.mid(first, end - first);
}

QString trimArrayElements(const QString& text, const QString& delimiter)
{
    if (text.isEmpty())
        return text;
    QStringList pieces = text.split(delimiter);
    for (QString& piece : pieces)
        piece = trim(piece);
    return pieces.join(delimiter);
}

}  // namespace aulivo::StringUtil
