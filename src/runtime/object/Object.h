#pragma once

#include <memory>
#include <utility>

namespace aulivo {

/// Base of everything that handlers may hold or destroy while it is on the stack.
/// Objects are made with `make`, never with their constructor: the constructor only stores what it is given;
/// `initialize` does the rest, when overrides and shared_from_this() work.
class Object : public std::enable_shared_from_this<Object> {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object() = default;

    /// Whoever has ended hears nothing more: no handler of this object runs any more. Those it makes from now on do.
    /// What must still arrive after its end goes to a Callback.
    void stopListening() { _ears.reset(); }

protected:
    /// Second phase of construction. Overrides call their base first.
    virtual void initialize() {}

private:
    template <class News>
    friend class Handler;

    [[nodiscard]] std::weak_ptr<void> ears()
    {
        if (!_ears)
            _ears = std::make_shared<char>();
        return _ears;
    }

    std::shared_ptr<void> _ears;  // handlers work as long as those that they were made with

    template <class T, class... Arguments>
    friend std::shared_ptr<T> make(Arguments&&... arguments);
};

/// The one way to make an object: constructs it, then initializes it as its most derived class.
template <class T, class... Arguments>
std::shared_ptr<T> make(Arguments&&... arguments)
{
    auto object = std::make_shared<T>(std::forward<Arguments>(arguments)...);
    static_cast<Object&>(*object).initialize();
    return object;
}

/// Shared ownership of an object that one holds by pointer, typically of `this`.
template <class T>
std::shared_ptr<T> share(T* object)
{
    return std::static_pointer_cast<T>(std::const_pointer_cast<Object>(object->shared_from_this()));
}

}  // namespace aulivo
