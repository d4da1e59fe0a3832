#pragma once

#include <QStringList>

#include "net/ProtocolData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// How a server can be reached: the way that was chosen, if there is any, and a line of the report for each one tried.
class ParallelCheckActionEvent final : public EventClass<ParallelCheckActionEvent> {
public:
    static inline const QString PROTOCOL_FIX = QStringLiteral("protocolFix");
    static inline const QString PROTOCOL_ERROR = QStringLiteral("protocolError");

    explicit ParallelCheckActionEvent(const QString& type, ProtocolData protocolData = {}, QString domain = {},
                                      QStringList details = {})
        : EventClass(type),
          _protocolData(std::move(protocolData)),
          _domain(std::move(domain)),
          _details(std::move(details))
    {
    }

    [[nodiscard]] const ProtocolData& protocolData() const { return _protocolData; }
    [[nodiscard]] const QString& domain() const { return _domain; }
    [[nodiscard]] const QStringList& details() const { return _details; }

private:
    ProtocolData _protocolData;
    QString _domain;
    QStringList _details;
};

}  // namespace aulivo
