/*
 * Joins a message with its detail: a list is put in parentheses whatever it holds, other details
 * are added only if truthy.
 */
#include "clientAnalyzer/logs/ErrorCollectedData.h"

namespace aulivo {

ErrorLogMessageData ErrorCollectedData::messageData() const
{
    if (data.isList())
        return {collectedTime(), message + u'(' + data.toText() + u')'};
    return {collectedTime(), data.truth() ? message + data.toText() : message};
}

}  // namespace aulivo
