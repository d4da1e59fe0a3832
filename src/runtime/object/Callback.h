#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <type_traits>

#include "runtime/object/MethodKey.h"
#include "runtime/object/Object.h"

namespace aulivo {

template <class Signature>
class Callback;

/// A function that can be recognised again. Copies are equal; so are two callbacks made of the same object and the
/// same method. A callback with an owner never keeps it alive and does nothing once the owner is gone.
template <class Result, class... Arguments>
class Callback<Result(Arguments...)> {
public:
    using Function = std::function<Result(Arguments...)>;

    Callback() = default;

    /// A free-standing function: lives until it is removed.
    template <class F>
        requires(!std::derived_from<std::remove_cvref_t<F>, Callback> &&
                 std::is_invocable_r_v<Result, F&, Arguments...>)
    Callback(F&& function)  // NOLINT(google-explicit-constructor): lambdas are handed over as they are
        : _function(std::make_shared<Function>(std::forward<F>(function)))
    {
    }

    /// A function that ends with its owner.
    template <std::derived_from<Object> Owner, class F>
        requires std::is_invocable_r_v<Result, F&, Arguments...>
    Callback(Owner* owner, F&& function) : Callback(owner, std::forward<F>(function), MethodKey())
    {
    }

    /// A method of its owner.
    template <std::derived_from<Object> Owner, class Class>
    Callback(Owner* owner, Result (Class::*method)(Arguments...))
        : Callback(owner, std::bind_front(method, static_cast<Class*>(owner)), MethodKey(method))
    {
    }

    /// False also once the owner is gone.
    explicit operator bool() const { return _function && !(_owned && _owner.expired()); }

    Result operator()(Arguments... arguments) const
    {
        const auto function = _function;
        const auto owner = _owner.lock();
        if (!function || (_owned && !owner))
            return Result();
        return (*function)(std::forward<Arguments>(arguments)...);
    }

    [[nodiscard]] bool belongsTo(const Object* owner) const { return _owned && owner && _owner.lock().get() == owner; }

    friend bool operator==(const Callback& a, const Callback& b)
    {
        if (a._function == b._function)
            return true;
        const bool sameOwner = !a._owner.owner_before(b._owner) && !b._owner.owner_before(a._owner);
        return a._method && a._method == b._method && sameOwner;
    }

protected:
    Callback(const Object* owner, Function function, MethodKey method)
        : _function(std::make_shared<Function>(std::move(function))),
          _owner(owner->weak_from_this()),
          _method(method),
          _owned(true)
    {
    }

private:
    std::shared_ptr<Function> _function;
    std::weak_ptr<const Object> _owner;
    MethodKey _method;
    bool _owned = false;
};

}  // namespace aulivo
