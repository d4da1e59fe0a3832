/*
 * Converts between numbers and text, and wraps numbers to 32 bits, without keeping any state. Text
 * is read by from_chars after checks for the forms it treats differently. Writing takes the
 * shortest digits from to_chars and places the decimal point itself.
 */
#include "runtime/value/Numbers.h"

#include <charconv>
#include <cmath>
#include <limits>

namespace aulivo::numbers {
namespace {

constexpr double notANumber = std::numeric_limits<double>::quiet_NaN();

// Takes the digits behind "0x": "1F" gives 1 * 16 + 15 = 31. Summing in a double lets long input
// lose precision instead of wrapping.
double fromHexadecimal(QStringView digits)
{
    if (digits.isEmpty())
        return notANumber;
    double result = 0;
    for (const QChar c : digits) {
        const char32_t lower = c.toLower().unicode();
        if (lower >= u'0' && lower <= u'9')
            result = result * 16 + (lower - u'0');
        else if (lower >= u'a' && lower <= u'f')
            result = result * 16 + (lower - u'a' + 10);
        else
            return notANumber;
    }
    return result;
}

}  // namespace

double fromText(QStringView text)
{
    const QStringView trimmed = text.trimmed();
    if (trimmed.isEmpty())
        return 0;
    // Only without a sign: "-0x10" goes on below and ends as NaN, because reading stops at the x.
    if (trimmed.startsWith(u"0x", Qt::CaseInsensitive))
        return fromHexadecimal(trimmed.sliced(2));

    const bool isSigned = trimmed.front() == u'+' || trimmed.front() == u'-';
    // isSigned serves as an index, 0 or 1. A lone sign leaves a null character, which the next
    // test rejects.
    const QChar first = trimmed.size() > isSigned ? trimmed[isSigned] : QChar();
    // from_chars also reads "inf" and "nan"; neither is a number here.
    if ((first < u'0' || first > u'9') && first != u'.')
        return notANumber;
    // from_chars takes a leading minus but no plus, so only the plus is cut off.
    const QByteArray digits = trimmed.sliced(trimmed.front() == u'+').toLatin1();
    double result = 0;
    const auto [end, error] = std::from_chars(digits.begin(), digits.end(), result);
    // Text left over, as in "12px", makes the whole no number.
    if (end != digits.end() || error == std::errc::invalid_argument)
        return notANumber;
    // from_chars leaves the result untouched here; Qt's reading turns "1e999" into infinity.
    if (error == std::errc::result_out_of_range)
        return digits.toDouble();
    return result;
}

QString toText(double number)
{
    if (std::isnan(number))
        return QStringLiteral("NaN");
    if (std::isinf(number))
        return number > 0 ? QStringLiteral("Infinity") : QStringLiteral("-Infinity");
    // Also catches negative zero, which loses its sign.
    if (number == 0)
        return QStringLiteral("0");

    char buffer[32];
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, std::abs(number), std::chars_format::scientific).ptr;
    const QByteArray scientific(buffer, end - buffer);
    const auto exponentAt = scientific.indexOf('e');
    QByteArray digits = scientific.left(exponentAt);
    digits.replace(".", "");
    // 1234.5 comes as "1.2345e+03", which gives the digits "12345" and point 4.
    const int point = scientific.mid(exponentAt + 1).toInt() + 1;  // digits before the decimal point
    const int count = static_cast<int>(digits.size());

    QByteArray text;
    // 1e20 has point 21 and is written out, 1e21 becomes "1e+21"; 0.000001 has point -5 and is
    // written out, 1e-7 keeps its exponent.
    if (point > 21 || point < -5) {
        text = digits.left(1) + (count > 1 ? "." + digits.mid(1) : QByteArray()) + (point > 0 ? "e+" : "e-") +
               QByteArray::number(std::abs(point - 1));
    } else if (point <= 0) {
        // 0.05 has the digit "5" and point -1, hence one zero between.
        text = "0." + QByteArray(-point, '0') + digits;
    } else if (point >= count) {
        text = digits + QByteArray(point - count, '0');
    } else {
        text = digits.left(point) + "." + digits.mid(point);
    }
    return QString::fromLatin1(number < 0 ? "-" + text : text);
}

std::uint32_t toUInt32(double number)
{
    if (!std::isfinite(number))
        return 0;
    constexpr double range = 4294967296.0;
    double wrapped = std::fmod(std::trunc(number), range);
    // fmod keeps the sign of its argument, and casting a negative double to unsigned is undefined.
    // -1 becomes 4294967295.
    if (wrapped < 0)
        wrapped += range;
    return static_cast<std::uint32_t>(wrapped);
}

std::int32_t toInt32(double number)
{
    // The upper half turns negative: 4294967295 becomes -1.
    return static_cast<std::int32_t>(toUInt32(number));
}

std::optional<double> leadingInteger(QStringView text)
{
    const QStringView trimmed = text.trimmed();
    const bool negative = trimmed.startsWith(u'-');
    const qsizetype start = negative || trimmed.startsWith(u'+') ? 1 : 0;
    qsizetype end = start;
    double result = 0;
    for (; end < trimmed.size() && trimmed[end] >= u'0' && trimmed[end] <= u'9'; ++end)
        result = result * 10 + (trimmed[end].unicode() - u'0');
    // No digits is told apart from zero: "-" gives nothing, "0px" gives 0.
    if (end == start)
        return std::nullopt;
    return negative ? -result : result;
}

double round(double number)
{
    const double below = std::floor(number);
    // -2.5 has the floor -3 and a rest of 0.5, so it gives -2.
    return number - below >= 0.5 ? below + 1 : below;  // floor(number + 0.5) errs just below a half
}

QString toFixed(double number, int digits)
{
    // Infinities and NaN get the spelling of toText() rather than Qt's.
    return std::isfinite(number) ? QString::number(number, 'f', digits) : toText(number);
}

}  // namespace aulivo::numbers
