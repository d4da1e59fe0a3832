/*
 * Formats points in time and reads them from ISO 8601 texts with a numeric offset. Both readers
 * share partsOf(): one puts the parts into a text as they stand, the other reckons them into UTC.
 * Formatting from a Date uses local time in format() and UTC in getISO8601StringFromDate().
 */
#include "core/DateUtils.h"

#include <QDateTime>
#include <QRegularExpression>
#include <QTimeZone>

#include "core/StringUtil.h"
#include "core/StringUtils.h"

namespace aulivo::DateUtils {
namespace {

/// The first date and time with an offset in a text: year to seconds, then sign, hours and minutes of the offset.
QStringList partsOf(const QString& text)
{
    static const QRegularExpression form(
        QStringLiteral("(\\d{4})-(\\d{1,2})-(\\d{1,2})T(\\d{1,2}):(\\d{1,2}):(\\d{1,2})([+-])(\\d{1,2}):(\\d{1,2})"));
    // Drops the whole match, so index 0 is the year and 6 the sign of the offset. Without a match
    // the list is empty. The sign must follow the seconds directly, so a text ending in Z or with
    // fractions of a second gives no parts.
    return form.match(text).capturedTexts().mid(1);
}

}  // namespace

QString format(Date date, const QString& formatString)
{
    const QDateTime local = QDateTime::fromMSecsSinceEpoch(static_cast<qint64>(date.epochMs));
    const auto twoDigits = [](int number) { return Value(StringUtils::zeroPad(number, 2)); };
    return StringUtil::substitute(
        formatString,
        {StringUtils::zeroPad(local.date().year(), 4), twoDigits(local.date().month()), twoDigits(local.date().day()),
         twoDigits(local.time().hour()), twoDigits(local.time().minute()), twoDigits(local.time().second())});
}

QString getISO8601StringFromDate(Date value)
{
    // Numbers are not padded: 7:08:09 on 5 March 2024 becomes 2024-3-5T7:8:9Z.
    return QDateTime::fromMSecsSinceEpoch(static_cast<qint64>(value.epochMs), QTimeZone::utc())
        .toString(u"yyyy-M-d'T'H:m:s'Z'"_s);
}

QString formatFromISO8601String(const QString& value, const QString& formatStr)
{
    QStringList parts = partsOf(value);
    // A text that isn't recognised is handed on whole, as the first and only value.
    if (parts.isEmpty())
        parts = QStringList(value);
    return StringUtil::substitute(formatStr, std::vector<Value>(parts.begin(), parts.end()));
}

std::optional<Date> getUnixTimeFromISO8601String(const QString& value)
{
    const QStringList parts = partsOf(value);
    if (parts.isEmpty())
        return std::nullopt;
    const int offsetMinutes = parts[7].toInt() * 60 + parts[8].toInt();
    // The clock time is first taken as if it were UTC; the offset is reckoned in below.
    const QDateTime atOffset(QDate(parts[0].toInt(), parts[1].toInt(), parts[2].toInt()),
                             QTime(parts[3].toInt(), parts[4].toInt(), parts[5].toInt()), QTimeZone::utc());
    // The pattern checks only the count of digits, so month 13 or hour 25 gets this far and is
    // turned away here.
    if (!atOffset.isValid())
        return std::nullopt;
    // Zones ahead of UTC reach a clock time earlier, so a plus is subtracted: 09:00 at +09:00 is
    // shifted by -540 minutes to 00:00 UTC.
    const int shift = parts[6] == u"+" ? -offsetMinutes : offsetMinutes;
    return Date{static_cast<double>(atOffset.addSecs(60 * shift).toMSecsSinceEpoch())};
}

}  // namespace aulivo::DateUtils
