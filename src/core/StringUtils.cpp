/*
 * Measures, pads, cleans and escapes texts without keeping any state. The zero-padding functions
 * go through lpad and rpad, and the stricter control character filter builds on the one that keeps
 * line ends. Each function leaves its argument alone and returns a new value.
 */
#include "core/StringUtils.h"

#include <QXmlStreamReader>
#include <algorithm>
#include <array>
#include <cmath>

#include "runtime/value/Numbers.h"

namespace aulivo::StringUtils {

std::uint32_t getBytesTotal(const QString& text)
{
    std::uint32_t total = 0;
    for (const QChar c : text) {
        const auto code = c.unicode();
        // Both bounds of the second range are exclusive. A character outside the 16-bit range is
        // two units and so counts 4.
        total += code < 127 || (code > 65377 && code < 65439) ? 1 : 2;
    }
    return total;
}

bool hasSurrogatePair(const QString& text)
{
    return std::adjacent_find(text.begin(), text.end(),
                              [](QChar a, QChar b) { return a.isHighSurrogate() && b.isLowSurrogate(); }) != text.end();
}

QString removeControlCharacterAllowReturn(const QString& text)
{
    QString clean = text;
    // Tabs go too, since only line feed and carriage return are spared below the space.
    clean.removeIf([](QChar c) { return (c < u' ' && c != u'\n' && c != u'\r') || c == QChar(127); });
    return clean;
}

QString lpad(const QString& text, int length, QChar padChar)
{
    // The length is a minimum: a longer text comes back whole, not cut.
    return text.rightJustified(length, padChar);
}

QString rpad(const QString& text, int length, QChar padChar)
{
    return text.leftJustified(length, padChar);
}

QString zeroPad(int value, int length)
{
    return lpad(QString::number(value), length, u'0');
}

QString formatBytes(double bytes, int precision)
{
    // Written as a negation so that NaN ends here as well as zero and negative sizes.
    if (!(bytes > 0))
        return QStringLiteral("0KB");
    static constexpr std::array units = {"B", "KB", "MB", "GB", "TB", "PB", "EB", "ZB", "YB"};
    std::size_t unit = 0;
    while (bytes >= 1024 && unit + 1 < units.size()) {
        bytes /= 1024;
        ++unit;
    }
    // For 1536 and precision 1 the loop leaves 1.5 and KB; 15 is rounded and divided by 10 again.
    // Plain bytes get no decimals.
    const double scale = unit == 0 ? 1 : std::pow(10, precision);
    return numbers::toText(numbers::round(bytes * scale) / scale) + QLatin1String(units[unit]);
}

QString zeroRPad(int value, int length)
{
    return rpad(QString::number(value), length, u'0');
}

QString removeControlCharacter(const QString& text)
{
    return removeControlCharacterAllowReturn(text).remove(u'\n').remove(u'\r');
}

QString htmlEncode(const QString& text)
{
    QString encoded = text;
    // The ampersand must go first, or the ones brought in by the other two replacements would be
    // escaped again.
    return encoded.replace(u'&', u"&amp;"_s).replace(u'<', u"&lt;"_s).replace(u'>', u"&gt;"_s);
}

QString htmlDecode(const QString& text)
{
    // The parser needs a root element, hence the wrapping. "a &lt; b" becomes "a < b", while "a &
    // b" is malformed and is returned unchanged.
    QXmlStreamReader reader(u"<t>"_s + text + u"</t>"_s);
    reader.readNextStartElement();
    const QString decoded = reader.readElementText(QXmlStreamReader::IncludeChildElements);
    return reader.hasError() || decoded.isEmpty() ? text : decoded;
}

}  // namespace aulivo::StringUtils
