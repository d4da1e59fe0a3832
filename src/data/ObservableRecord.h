#pragma once

#include <optional>

#include "data/PropertyChangeEvent.h"
#include "runtime/event/EventSource.h"

namespace aulivo {

/// Base of records and models whose properties announce what they are set to, each with an event of the given class:
///
///     class Poll : public ObservableRecord<PollEvent, ComponentModel> {  // without a base: an EventSource
///     public:
///         Property<int> index{*this, PollEvent::DID_UPDATE_INDEX};                     // told when it changes
///         Property<bool> isOpen{*this, PollEvent::DID_UPDATE_OPEN, Announce::EverySet};  // told at each set
///         Property<int> seats{*this, PollEvent::DID_UPDATE_SEATS, Announce::Changes, 3};  // 3 in a new record
///     };
///
///     poll->index();       // reads it
///     poll->index.set(3);  // sets it; listeners can read the new value already
///
/// The event's value is the new value. A PropertyChangeEvent tells the old one and the property's name, too:
///
///     Property<bool> logined{*this, "logined", RoomEvent::DID_CHANGE_LOGINED};
template <std::derived_from<Event> ChangeEvent, std::derived_from<EventSource> Base = EventSource>
class ObservableRecord : public Base {
public:
    using Base::Base;

    enum class Announce { Changes, EverySet };

    /// A derived record may have an event class of its own: Property<bool, OwnEvent>.
    template <class T, std::derived_from<Event> Announcement = ChangeEvent>
    class Property {
        static constexpr bool tellsChange = std::derived_from<Announcement, PropertyChangeEvent>;

    public:
        Property(ObservableRecord& record, QString eventType, Announce announce = Announce::Changes, T initial = T())
            requires(!tellsChange)
            : Property(record, announce, std::move(initial), std::move(eventType), QString())
        {
        }
        Property(ObservableRecord& record, const char* name, QString eventType, Announce announce = Announce::Changes,
                 T initial = T())
            requires tellsChange
            : Property(record, announce, std::move(initial), std::move(eventType), QString::fromLatin1(name))
        {
        }
        Property(const Property&) = delete;
        Property& operator=(const Property&) = delete;

        const T& operator()() const { return _value; }

        void set(const T& value)
        {
            if (_announce == Announce::Changes && isSame(_value, value))
                return;
            if constexpr (tellsChange) {
                const Value oldValue = toValue(copyOf(_value));
                _value = value;
                _record.dispatchEvent(make<Announcement>(
                    _eventType, PropertyChangeEvent::Change{_name, oldValue, toValue(_value), share(&_record)}));
            } else {
                _value = value;
                _record.dispatchEvent(make<Announcement>(_eventType, toValue(_value)));
            }
        }

        /// Anything else that a number or flag is made of, read as the servers' values are.
        template <class Other>
            requires(std::is_arithmetic_v<T> && !std::same_as<Other, T>)
        void set(const Other& other)
        {
            const Value value(other);
            if constexpr (std::same_as<T, bool>)
                set(value.truth());
            else if constexpr (std::floating_point<T>)
                set(value.toNumber());
            else if constexpr (std::same_as<T, std::uint32_t>)
                set(value.toUInt32());
            else
                set(value.toInt32());
        }

        void setSilently(const T& value) { _value = value; }
        void reset() { _value = _initial; }  ///< silently

    private:
        Property(ObservableRecord& record, Announce announce, T initial, QString eventType, QString name)
            : _record(record),
              _name(std::move(name)),
              _eventType(std::move(eventType)),
              _announce(announce),
              _initial(std::move(initial)),
              _value(_initial)
        {
            record._resets.push_back([this] { reset(); });
        }

        ObservableRecord& _record;
        QString _name;
        QString _eventType;
        Announce _announce;
        T _initial;
        T _value;
    };

protected:
    /// All properties back to what they are in a new record. Tells nobody.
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
