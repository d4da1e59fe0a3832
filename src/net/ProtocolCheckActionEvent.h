#pragma once

#include "net/ProtocolData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// The outcome of a race for a server: the fastest way to it, or none.
class ProtocolCheckActionEvent final : public EventClass<ProtocolCheckActionEvent> {
public:
    static inline const QString PROTOCOL_FIX = QStringLiteral("protocolFix");
    static inline const QString PROTOCOL_ERROR = QStringLiteral("protocolError");

    ProtocolCheckActionEvent(const QString& type, QString host, ProtocolData winner = {})
        : EventClass(type), _host(std::move(host)), _winner(std::move(winner))
    {
    }

    [[nodiscard]] const QString& url() const { return _host; }  ///< the host alone
    [[nodiscard]] const QString& protocol() const { return _winner.protocol; }
    [[nodiscard]] const QString& port() const { return _winner.port; }
    [[nodiscard]] int connectTime() const { return _winner.connectTime; }  ///< milliseconds
    [[nodiscard]] const ProtocolData& winner() const { return _winner; }

private:
    QString _host;
    ProtocolData _winner;
};

}  // namespace aulivo
