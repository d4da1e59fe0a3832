/*
 * Traces only the summary meant for the log, then sends the gateway the player version and the
 * full summary.
 */
#include "core/gateway/AMFAlertSeminarApplicationAction.h"

#include "core/DebugTrace.h"

namespace aulivo {

void AMFAlertSeminarApplicationAction::doAMF(const QString& amfURL, const QString& playerVersion,
                                             const QString& summary, const QString& summaryForTrace)
{
    DebugTrace::sendLog(u"[AMFAlertSeminarApplicationAction]"_s + summaryForTrace);
    run(amfURL, {playerVersion, summary});
}

}  // namespace aulivo
