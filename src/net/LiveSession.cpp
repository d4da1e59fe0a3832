/*
 * Sends a log line to DebugTrace, any detail joined on without a separator.
 */
#include "net/LiveSession.h"

#include "core/DebugTrace.h"

namespace aulivo {

void LiveSession::submit(const QString& line, const Value& detail)
{
    DebugTrace::sendLog(detail.isNothing() ? line : line + detail.toText());
}

}  // namespace aulivo
