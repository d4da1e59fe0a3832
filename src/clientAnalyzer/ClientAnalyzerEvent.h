#pragma once

#include "runtime/event/Event.h"

namespace aulivo {

/// The pipeline or one of its actors has done something.
class ClientAnalyzerEvent final : public Event {
public:
    // From the pipeline
    static inline const QString STOP = QStringLiteral("stop");  ///< frozen
    static inline const QString RESTART = QStringLiteral("restart");

    // From the actor itself
    static inline const QString COLLECT = QStringLiteral("collect");
    static inline const QString SEND = QStringLiteral("send");
    static inline const QString ANALYZE = QStringLiteral("analyze");
    static inline const QString ACTIVATE = QStringLiteral("actorActivate");
    static inline const QString DEACTIVATE = QStringLiteral("actorDeactivate");

    explicit ClientAnalyzerEvent(const QString& type) : Event(type) {}

    [[nodiscard]] std::shared_ptr<Event> clone() const override { return make<ClientAnalyzerEvent>(type()); }
};

}  // namespace aulivo
