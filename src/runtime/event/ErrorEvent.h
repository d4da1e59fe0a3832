#pragma once

#include "runtime/event/Event.h"

namespace aulivo {

/// Something failed that was begun earlier. Holds a text for people.
class ErrorEvent : public Event {
public:
    static inline const QString ioError = QStringLiteral("ioError");
    static inline const QString asyncError = QStringLiteral("asyncError");
    static inline const QString securityError = QStringLiteral("securityError");

    ErrorEvent(const QString& type, const QString& text, int id = 0);

    [[nodiscard]] QString text() const { return payload().toText(); }
    [[nodiscard]] int id() const { return _id; }
    [[nodiscard]] std::shared_ptr<Event> clone() const override;

private:
    int _id;
};

}  // namespace aulivo
