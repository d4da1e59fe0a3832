#include "core/Utils.h"

#include <QDateTime>
#include <cmath>

#include "core/StringUtils.h"
#include "core/TimeUtils.h"
#include "runtime/object/ClassName.h"
#include "runtime/platform/Device.h"
#include "runtime/time/Clock.h"

namespace aulivo::Utils {
namespace {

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
    return StringUtils::zeroPad(static_cast<int>(secTime / 60), 2) + u':' +
           StringUtils::zeroPad(static_cast<int>(secTime % 60), 2);
}

QString getTimeFromMilliSecond(double msecTime)
{
    const double time = std::isfinite(msecTime) ? std::clamp(msecTime, 0.0, 1e15) : 0;
    return TimeUtils::getTimeFromSecond(static_cast<std::int64_t>(time / 1000));
}

QString getNowTimeString()
{
    return QDateTime::fromMSecsSinceEpoch(static_cast<qint64>(clock::epochMs()))
        .toString(QStringLiteral("hh:mm:ss yyyy/MM/dd"));
}

bool isNumeric(const Value& value)
{
    return !std::isnan(value.toNumber());
}

QString trimString(const QString& text)
{
    const auto isBlank = [](QChar c) { return c == u' ' || c == u'\n' || c == u'\r' || c == u'\t'; };
    const auto first = std::find_if_not(text.begin(), text.end(), isBlank);
    const auto last = std::find_if_not(text.rbegin(), text.rend(), isBlank).base();
    return first < last ? QString(first, last - first) : QString();
}

QString getFQCN(const Value& value)
{
    return value.isNothing() ? QStringLiteral("null")
                             : ClassName::of(value).replace(QStringLiteral("::"), QStringLiteral("."));
}

bool validateVersion(const QString& currentVersion, const QString& minimumVersion)
{
    const QStringList current = currentVersion.split(u'.');
    const QStringList minimum = minimumVersion.split(u'.');
    if (current.size() != minimum.size())
        return false;
    for (qsizetype i = 0; i < current.size(); ++i) {
        if (current[i].toInt() != minimum[i].toInt())
            return current[i].toInt() > minimum[i].toInt();
    }
    return true;
}

bool validateRequiredPlayerVersion(const QString& requiredPlayerVersion)
{
    const QString current = Device::current().versionText.section(u' ', 1).replace(u',', u'.');
    return requiredPlayerVersion.contains(u'.') && validateVersion(current, requiredPlayerVersion);
}

}  // namespace aulivo::Utils
