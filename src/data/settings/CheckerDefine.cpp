/*
 * Logs a checker result with its secrets masked, then refills the single record with the unmasked
 * data.
 */
#include "data/settings/CheckerDefine.h"

#include "core/DebugTrace.h"
#include "core/Secrets.h"

namespace aulivo {

void CheckerDefine::createWithObject(const Value& data)
{
    DebugTrace::sendLog(u"[CheckerDefine]----------\n"_s);
    DebugTrace::sendDumpLog(maskSecrets(data));
    DebugTrace::sendLog(u"-----------------------"_s);
    refill(data);
}

}  // namespace aulivo
