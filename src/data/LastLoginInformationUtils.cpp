/*
 * Pairs a user name with the time of saving, and gives the name back only while that is recent.
 */
#include "data/LastLoginInformationUtils.h"

#include "runtime/time/Clock.h"

namespace aulivo::LastLoginInformationUtils {
namespace {
constexpr double validForMs = 30000;
}

Value getSaveData(const QString& saveName)
{
    return Value::record({{"userName", saveName}, {"saveTime", clock::epochMs()}});
}

std::optional<QString> getLoginName(const Value& data)
{
    // Written as a negated <= so that a NaN time fails too; an age of 30000 ms passes, 30001 does
    // not.
    if (!data.isRecord() || !(clock::epochMs() - data["saveTime"].toNumber() <= validForMs))
        return std::nullopt;
    return data["userName"].toText();
}

}  // namespace aulivo::LastLoginInformationUtils
