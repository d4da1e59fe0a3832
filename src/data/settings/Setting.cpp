/*
 * Reads loosely typed settings by first testing whether a value counts as true; what fails becomes
 * an empty text, 0 or null. The time and integer readers build on toNumber and so share that rule.
 */
#include "data/settings/Setting.h"

#include <algorithm>
#include <cmath>

#include "data/limits.h"
#include "data/wire.h"
#include "runtime/value/Numbers.h"

namespace aulivo::settings {

QString toText(const Value& value)
{
    return value.truth() ? wire::text(value) : QString();
}

double toNumber(const Value& value)
{
    return value.truth() ? value.toNumber() : 0;
}

double toBufferTime(const Value& value)
{
    const double seconds = toNumber(value);
    // NaN passes through std::clamp unchanged, so it is caught first; -3 becomes 0.
    return std::isnan(seconds) ? 0 : std::clamp(seconds, 0.0, limits::bufferSeconds);
}

std::int32_t toInteger(const Value& value)
{
    return numbers::toInt32(toNumber(value));
}

bool toFlag(const Value& value)
{
    return value.isText() ? value.toText() == u"1" : value.truth();
}

Value toList(const Value& value)
{
    if (!value.truth())
        return nullptr;
    // A lone value such as 5 becomes the list [5].
    return value.isList() ? Value::list({value.items().begin(), value.items().end()}) : Value::list({value});
}

}  // namespace aulivo::settings
