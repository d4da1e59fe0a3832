#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// How far a network check is, and how long it may still take.
class ConnectTesterActionProgressEvent final : public EventClass<ConnectTesterActionProgressEvent> {
public:
    static inline const QString CHANGE = QStringLiteral("change");

    ConnectTesterActionProgressEvent(const QString& type, double progress, int remainingTimeSec)
        : EventClass(type), _progress(progress), _remainingTimeSec(remainingTimeSec)
    {
    }

    [[nodiscard]] double progress() const { return _progress; }  ///< of 1, or beyond
    [[nodiscard]] int remainingTimeSec() const { return _remainingTimeSec; }

private:
    double _progress;
    int _remainingTimeSec;
};

}  // namespace aulivo
