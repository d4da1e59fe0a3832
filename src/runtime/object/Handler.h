#pragma once

#include "runtime/object/Callback.h"

namespace aulivo {

/// What hears news of one kind: a method or function that takes the news, a class derived from it, or nothing. News of
/// another class than the expected one don't reach it. Ends with its owner, or as soon as that stops listening.
template <class News>
class Handler : public Callback<void(News&)> {
    using Base = Callback<void(News&)>;

public:
    Handler() = default;

    template <std::derived_from<Object> Owner, class Class>
    Handler(Owner* owner, void (Class::*method)())
        : Base(
              owner, [object = static_cast<Class*>(owner), method](News&) { (object->*method)(); }, MethodKey(method)),
          _ears(owner->ears())
    {
    }

    /// Expected: the news or a class derived from it, const or not.
    template <std::derived_from<Object> Owner, class Class, class Expected>
    Handler(Owner* owner, void (Class::*method)(Expected&))
        : Base(owner, expecting<Expected>(std::bind_front(method, static_cast<Class*>(owner))), MethodKey(method)),
          _ears(owner->ears())
    {
    }

    /// A function that ends with its owner. To remove it alone, keep the handler.
    template <std::derived_from<Object> Owner, class Function>
        requires(!std::is_member_function_pointer_v<std::remove_cvref_t<Function>>)
    Handler(Owner* owner, Function function)
        : Base(owner, adapt(std::move(function)), MethodKey()), _ears(owner->ears())
    {
    }

    /// A function without owner: it stays until it is removed.
    template <class Function>
        requires(!std::derived_from<Function, Handler>)
    Handler(Function function)  // NOLINT(google-explicit-constructor): lambdas are handed over as they are
        : Base(adapt(std::move(function)))
    {
    }

    /// False also once the owner has gone or stopped listening.
    explicit operator bool() const { return Base::operator bool() && !(_ears && _ears->expired()); }

    void operator()(News& news) const
    {
        if (*this)
            Base::operator()(news);
    }

private:
    template <class Expected, class Function>
    static auto expecting(Function function)
    {
        return [function = std::move(function)](News& news) mutable {
            if constexpr (std::is_base_of_v<Expected, News>)
                function(news);
            else if (auto* expected = dynamic_cast<Expected*>(&news))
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
        if constexpr (std::is_invocable_v<Function&, News&>)
            return [function = std::move(function)](News& news) mutable { function(news); };
        else if constexpr (std::is_invocable_v<Function&>)
            return [function = std::move(function)](News&) mutable { function(); };
        else
            return expectedBy(std::move(function), &Function::operator());
    }

    std::optional<std::weak_ptr<void>> _ears;  // none without an owner
};

}  // namespace aulivo
