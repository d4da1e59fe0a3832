#pragma once

namespace aulivo {

/// A plain property of a component that layouts go by, and hear of when it changes.
template <class Owner, class T>
class LayoutProperty {
public:
    LayoutProperty(Owner* owner, T value) : _owner(*owner), _value(value) {}
    LayoutProperty(const LayoutProperty&) = delete;

    operator T() const { return _value; }  // NOLINT(google-explicit-constructor): reads like a plain member
    LayoutProperty& operator=(const LayoutProperty& other) { return *this = other._value; }
    LayoutProperty& operator=(T value)
    {
        if (value != _value) {
            _value = value;
            _owner.layoutPropertyChanged();
        }
        return *this;
    }

private:
    Owner& _owner;
    T _value;
};

}  // namespace aulivo
