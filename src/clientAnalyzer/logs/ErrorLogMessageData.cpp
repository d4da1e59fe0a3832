/*
 * Builds the record for one line, with the time written as date, tab and clock.
 */
#include "clientAnalyzer/logs/ErrorLogMessageData.h"

#include "core/DateUtils.h"

namespace aulivo {

Value ErrorLogMessageData::getSendObject() const
{
    return Value::record(
        {{u"time"_s, DateUtils::format(time, u"{0}/{1}/{2}\t{3}:{4}:{5}"_s)}, {u"message"_s, message}});
}

}  // namespace aulivo
