/*
 * Converts between counts of time and colon-separated texts, and checks or tidies such texts. The
 * millisecond form takes its whole seconds from getTimeFromSecond and adds only the fraction
 * itself.
 */
#include "core/TimeUtils.h"

#include <QRegularExpression>
#include <QStringList>
#include <cmath>

#include "core/StringUtils.h"
#include "runtime/value/Numbers.h"

namespace aulivo::TimeUtils {

Time getTimeObjFromMilliSecond(std::int32_t msecTime)
{
    const int time = std::max(msecTime, 0);
    // 3723004 gives 1 hour, 2 minutes, 3 seconds and 4 milliseconds. Hours are not wrapped at 24.
    return {time / 3600000, time / 60000 % 60, time / 1000 % 60, time % 1000};
}

QString getTimeFromMilliSecond(std::int32_t msecTime, int precision)
{
    const int time = std::max(msecTime, 0);
    const QString text = getTimeFromSecond(time / 1000);
    // Padding to three digits before cutting keeps the leading zero: 45 ms at precision 2 gives
    // ".04". The fraction is cut, not rounded, and never has more than three digits.
    return precision > 0 ? text + u'.' + StringUtils::zeroPad(time % 1000, 3).left(precision) : text;
}

QString getTimeFromSecond(std::int64_t secTime)
{
    return QStringLiteral("%1:%2:%3")
        .arg(StringUtils::zeroPad(static_cast<int>(secTime / 3600), 2),
             StringUtils::zeroPad(static_cast<int>(secTime / 60 % 60), 2),
             StringUtils::zeroPad(static_cast<int>(secTime % 60), 2));
}

std::int32_t getMilliSecondFromTime(const QString& time)
{
    const QStringList parts = time.split(u':');
    if (parts.size() != 3)
        return 0;
    const auto number = [](const QString& text) { return numbers::leadingInteger(text).value_or(0); };
    const double whole = ((number(parts[0]) * 60 + number(parts[1])) * 60 + number(parts[2])) * 1000;
    const QString fraction = parts[2].section(u'.', 1, 1);
    // The power of ten scales the fraction by its number of digits: in "01:02:03.5" the 5 is
    // multiplied by 100, giving 3723500.
    return numbers::toInt32(fraction.isEmpty() ? whole : whole + number(fraction) * std::pow(10, 3 - fraction.size()));
}

QString formatTimeString(const QString& value, int precision)
{
    QStringList parts = value.section(u'.', 0, 0).split(u':');
    for (QString& part : parts)
        part = StringUtils::lpad(part, 2, u'0');
    const QString text = parts.join(u':');
    // "1:2:3.4" at precision 3 becomes "01:02:03.400". A fraction longer than the precision is
    // kept whole.
    return precision > 0 ? text + u'.' + StringUtils::rpad(value.section(u'.', 1, 1), precision, u'0') : text;
}

bool isValidFormat(const QString& value, int precision)
{
    const QString fraction = precision > 0 ? QStringLiteral("(\\.\\d{%1})?").arg(precision) : QString();
    // The fraction may be absent, but if present it needs exactly the given number of digits.
    // Seconds stop at 59, whereas minutes may be any two digits.
    const QRegularExpression form(QStringLiteral("\\A\\d{1,2}:\\d{1,2}:(\\d|[0-5]\\d)%1\\z").arg(fraction));
    return form.match(value).hasMatch();
}

}  // namespace aulivo::TimeUtils
