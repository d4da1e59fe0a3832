#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Something failed that was begun earlier. Holds a text for people.
class ErrorEvent : public EventClass<ErrorEvent> {
public:
    static inline const QString ioError = QStringLiteral("ioError");
    static inline const QString asyncError = QStringLiteral("asyncError");
    static inline const QString securityError = QStringLiteral("securityError");

    ErrorEvent(const QString& type, const QString& text, int id = 0);

    [[nodiscard]] QString text() const { return value().toText(); }
    [[nodiscard]] int id() const { return _id; }

private:
    int _id;
};

}  // namespace aulivo
