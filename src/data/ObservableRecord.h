#pragma once

#include <optional>

#include "data/PropertyChangeEvent.h"
#include "runtime/event/EventSource.h"

namespace aulivo {

/// Base of records whose properties announce their changes, each with an event of the given class:
///
///     Property<bool> logined{*this, "logined", ChangeEvent::DID_CHANGE_LOGINED};
///
///     room->logined();          // reads it
///     room->logined.set(true);  // changes it; listeners can read the new value already
template <std::derived_from<PropertyChangeEvent> ChangeEvent>
class ObservableRecord : public EventSource {
public:
    enum class Announce { Changes, EverySet };

    template <class T>
    class Property {
    public:
        Property(ObservableRecord& record, const char* name, QString eventType, Announce announce = Announce::Changes)
            : _record(record), _name(QString::fromLatin1(name)), _eventType(std::move(eventType)), _announce(announce)
        {
            record._resets.push_back([this] { _value = T(); });
        }
        Property(const Property&) = delete;
        Property& operator=(const Property&) = delete;

        const T& operator()() const { return _value; }

        void set(const T& value)
        {
            if (_announce == Announce::Changes && isSame(_value, value))
                return;
            const Value oldValue = toValue(copyOf(_value));
            _value = value;
            _record.dispatchEvent(make<ChangeEvent>(
                _eventType, PropertyChangeEvent::Change{_name, oldValue, toValue(_value), share(&_record)}));
        }

        /// Anything else that a number or flag is made of, read as the servers' values are.
        template <class Other>
            requires(std::is_arithmetic_v<T> && !std::same_as<Other, T>)
        void set(const Other& other)
        {
            const Value value(other);
            if constexpr (std::same_as<T, bool>)
                set(value.truth());
            else if constexpr (std::same_as<T, std::uint32_t>)
                set(value.toUInt32());
            else
                set(value.toInt32());
        }

        void setSilently(const T& value) { _value = value; }

    private:
        ObservableRecord& _record;
        QString _name;
        QString _eventType;
        Announce _announce;
        T _value = T();
    };

protected:
    /// Back to what the properties are in a new record. Tells nobody.
    void resetProperties()
    {
        for (const auto& reset : _resets)
            reset();
    }

private:
    template <class T>
    static bool isSame(const T& a, const T& b)
    {
        return a == b;
    }
    /// Each moment is news, even if it is the same one.
    static bool isSame(const std::optional<Date>& a, const std::optional<Date>& b) { return !a && !b; }

    template <class T>
    static T copyOf(const T& value)
    {
        if constexpr (requires { value->clone(); })
            return value ? value->clone() : nullptr;
        else
            return value;
    }

    template <class T>
    static Value toValue(const T& value)
    {
        if constexpr (requires { value.has_value(); })
            return value ? Value(*value) : Value(nullptr);
        else if constexpr (requires { value.get(); })
            return value ? Value(value) : Value(nullptr);
        else
            return value;
    }

    std::vector<std::function<void()>> _resets;
};

}  // namespace aulivo
