/*
 * Turns a log line into a record whose time is text, with a tab between date and clock.
 */
#include "clientAnalyzer/ErrorLogMessageData.h"

#include "core/DateUtils.h"

namespace aulivo {

Value ErrorLogMessageData::getSendObject() const
{
    return Value::record(
        {{u"time"_qs, DateUtils::format(time, u"{0}/{1}/{2}\t{3}:{4}:{5}"_qs)}, {u"message"_qs, message}});
}

}  // namespace aulivo
