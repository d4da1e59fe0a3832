#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The number of samples that wait in the pool has crossed the threshold.
class ClientAnalyzerDataPoolEvent final : public EventClass<ClientAnalyzerDataPoolEvent> {
public:
    static inline const QString OVER_DATA_COUNT = QStringLiteral("overDataCount");    ///< reached it
    static inline const QString UNDER_DATA_COUNT = QStringLiteral("underDataCount");  ///< fell below it again

    ClientAnalyzerDataPoolEvent(const QString& type, int count) : EventClass(type), _count(count) {}

    [[nodiscard]] int count() const { return _count; }

private:
    int _count;
};

}  // namespace aulivo
