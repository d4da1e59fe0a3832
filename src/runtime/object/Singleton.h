#pragma once

#include "runtime/object/Object.h"
#include "runtime/object/Singletons.h"

namespace aulivo {

/// Base of objects that exist once a process, made by their first user:
///
///     class Orders final : public Singleton<Orders, ComponentModel> {
///     public:
///         using Singleton::Singleton;
///
/// Those that end before the process does call `forget`; the next user gets a new one.
template <class Self, class Base = Object>
class Singleton : public Base {
protected:
    struct Key {};  ///< only the class itself has one, so nobody else can make an instance

public:
    explicit Singleton(Key) {}

    static std::shared_ptr<Self> getInstance()
    {
        return Singletons::get<Self>([] { return make<Self>(Key()); });
    }

protected:
    /// Only if the present instance is this one: an old object's end must not take a newer one along.
    void forget() { Singletons::forget(static_cast<const Self*>(this)); }
};

}  // namespace aulivo
