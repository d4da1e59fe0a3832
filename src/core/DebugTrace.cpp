/*
 * Writes each traced line to Qt's debug output and, while the switch is on, also raises it as an
 * event; object dumps go out as events only.
 */
#include "core/DebugTrace.h"

#include <QDebug>

#include "core/DebugTraceEvent.h"

namespace aulivo {

bool DebugTrace::enabled()
{
    return getInstance()->_enabled;
}

void DebugTrace::setEnabled(bool enabled)
{
    getInstance()->_enabled = enabled;
}

void DebugTrace::sendLog(const QString& message, const std::vector<Value>& rest)
{
    // The message becomes the first list item, so the list's text form yields one line with the
    // further values behind it.
    Value parts = Value::list({message});
    for (const Value& part : rest)
        parts.append(part);
    const QString line = parts.toText();
    qDebug().noquote() << line;
    if (enabled())
        getInstance()->dispatchEvent(make<DebugTraceEvent>(DebugTraceEvent::SEND_LOG, line));
}

void DebugTrace::sendDumpLog(const Value& object)
{
    if (enabled())
        getInstance()->dispatchEvent(make<DebugTraceEvent>(DebugTraceEvent::SEND_DUMP_LOG, object));
}

}  // namespace aulivo
