#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// A property of `source` has a new value. Base of all property events of the client.
class PropertyChangeEvent : public EventClass<PropertyChangeEvent> {
public:
    static inline const QString PROPERTY_CHANGE = QStringLiteral("propertyChange");
    static inline const QString PROPERTY_CHANGE_KIND_UPDATE = QStringLiteral("propertyUpdate");

    struct Change {
        QString property;
        Value oldValue;
        Value newValue;
        Value source;
        QString kind = PROPERTY_CHANGE_KIND_UPDATE;
    };

    /// An empty type becomes "propertyChange".
    PropertyChangeEvent(const QString& type, Change change);

    [[nodiscard]] const QString& kind() const { return _change.kind; }
    [[nodiscard]] const QString& property() const { return _change.property; }
    [[nodiscard]] const Value& oldValue() const { return _change.oldValue; }
    [[nodiscard]] const Value& newValue() const { return _change.newValue; }
    [[nodiscard]] const Value& source() const { return _change.source; }

protected:
    [[nodiscard]] const Change& change() const { return _change; }

private:
    Change _change;
};

}  // namespace aulivo
