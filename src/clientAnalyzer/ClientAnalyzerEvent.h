#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The pipeline or one of its actors has done something.
class ClientAnalyzerEvent final : public EventClass<ClientAnalyzerEvent> {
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

    using EventClass::EventClass;
};

}  // namespace aulivo
