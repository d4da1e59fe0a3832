#pragma once

#include "runtime/event/Event.h"
#include "runtime/object/Callback.h"

namespace aulivo {

/// What listens to events: a method or function that takes the event, the class of event it expects, or nothing.
/// An event of another class than the expected one does not reach it.
class EventHandler : public Callback<void(Event&)> {
public:
    template <std::derived_from<Object> Owner, class Class>
    EventHandler(Owner* owner, void (Class::*method)())
        : Callback(
              owner, [object = static_cast<Class*>(owner), method](Event&) { (object->*method)(); }, MethodKey(method))
    {
    }

    /// Expected: Event or a class derived from it, const or not.
    template <std::derived_from<Object> Owner, class Class, class Expected>
    EventHandler(Owner* owner, void (Class::*method)(Expected&))
        : Callback(owner, expecting<Expected>(std::bind_front(method, static_cast<Class*>(owner))), MethodKey(method))
    {
    }

    /// A function that ends with its owner. To remove it alone, keep the handler.
    template <std::derived_from<Object> Owner, class Function>
        requires(!std::is_member_function_pointer_v<std::remove_cvref_t<Function>>)
    EventHandler(Owner* owner, Function function) : Callback(owner, adapt(std::move(function)), MethodKey())
    {
    }

    /// A function without owner: it stays until it is removed.
    template <class Function>
        requires(!std::derived_from<Function, EventHandler>)
    EventHandler(Function function)  // NOLINT(google-explicit-constructor): lambdas are handed over as they are
        : Callback(adapt(std::move(function)))
    {
    }

private:
    template <class Expected, class Function>
    static auto expecting(Function function)
    {
        return [function = std::move(function)](Event& event) mutable {
            if (auto* expected = dynamic_cast<Expected*>(&event))
                function(*expected);
        };
    }

    template <class Function, class Expected>
    static auto expectedBy(Function function, void (Function::*)(Expected&) const)
    {
        return expecting<Expected>(std::move(function));
    }

    template <class Function>
    static auto adapt(Function function)
    {
        if constexpr (std::is_invocable_v<Function&, Event&>)
            return [function = std::move(function)](Event& event) mutable { function(event); };
        else if constexpr (std::is_invocable_v<Function&>)
            return [function = std::move(function)](Event&) mutable { function(); };
        else
            return expectedBy(std::move(function), &Function::operator());
    }
};

}  // namespace aulivo
