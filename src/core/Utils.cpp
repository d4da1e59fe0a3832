/*
 * Gathers the name numbering and small helpers for times, versions and values, most of the latter
 * resting on the neighbouring utility namespaces. The numbering lives in one table for the whole
 * process: intern fills it and externName reads it back. Entries are not removed, so a number
 * stays valid once given.
 */
#include "core/Utils.h"

#include <cmath>

#include "core/DateUtils.h"
#include "core/SeminarCoreUtils.h"
#include "core/StringUtil.h"
#include "core/StringUtils.h"
#include "core/TimeUtils.h"
#include "runtime/object/ClassName.h"
#include "runtime/platform/Device.h"
#include "runtime/time/Clock.h"

namespace aulivo::Utils {
namespace {

// The two members mirror each other: the number stored for a text is its index in names.
struct NameTable {
    QHash<QString, InternedName> numbers;
    QStringList names;
};

NameTable& nameTable()
{
    static NameTable table;
    return table;
}

}  // namespace

InternedName intern(const QString& name)
{
    NameTable& table = nameTable();
    const auto found = table.numbers.constFind(name);
    if (found != table.numbers.cend())
        return *found;
    // The size before the append is the index that the new text is about to get, so the table must
    // not change between here and the append.
    const auto number = static_cast<InternedName>(table.names.size());
    table.numbers.insert(name, number);
    table.names.append(name);
    return number;
}

std::optional<QString> externName(InternedName number)
{
    const QStringList& names = nameTable().names;
    return number >= 0 && number < names.size() ? std::optional(names[number]) : std::nullopt;
}

QString convertSecNumberToTimeString(std::uint32_t secTime, bool unuseHour)
{
    if (!unuseHour)
        return TimeUtils::getTimeFromSecond(secTime);
    // Without hours the minutes run on past 59: 3725 seconds give "62:05".
    return StringUtils::zeroPad(static_cast<int>(secTime / 60), 2) + u':' +
           StringUtils::zeroPad(static_cast<int>(secTime % 60), 2);
}

QString getTimeFromMilliSecond(double msecTime)
{
    // NaN and infinities count as 0, since clamping would not catch NaN. The upper limit leaves at
    // most 1e12 seconds, whose hours still fit the int that getTimeFromSecond casts to.
    const double time = std::isfinite(msecTime) ? std::clamp(msecTime, 0.0, 1e15) : 0;
    return TimeUtils::getTimeFromSecond(static_cast<std::int64_t>(time / 1000));
}

QString getNowTimeString()
{
    return DateUtils::format(Date{clock::epochMs()}, u"{3}:{4}:{5} {0}/{1}/{2}"_s);
}

bool isNumeric(const Value& value)
{
    return !std::isnan(value.toNumber());
}

QString trimString(const QString& text)
{
    return StringUtil::trim(text, u" \t\r\n");
}

QString getFQCN(const Value& value)
{
    return value.isNothing() ? QStringLiteral("null")
                             : ClassName::of(value).replace(QStringLiteral("::"), QStringLiteral("."));
}

bool validateVersion(const QString& currentVersion, const QString& minimumVersion)
{
    // Versions with different numbers of parts do not match at all: "1.2.0" fails against a
    // minimum of "1.2".
    return currentVersion.count(u'.') == minimumVersion.count(u'.') &&
           SeminarCoreUtils::compareVersion(currentVersion, minimumVersion) >= 0;
}

bool validateRequiredPlayerVersion(const QString& requiredPlayerVersion)
{
    const QString current = Device::current().versionText.section(u' ', 1).replace(u',', u'.');
    return requiredPlayerVersion.contains(u'.') && validateVersion(current, requiredPlayerVersion);
}

}  // namespace aulivo::Utils
