#pragma once

#include "runtime/object/Object.h"
#include "runtime/object/Singletons.h"

namespace aulivo {

/// Base of interfaces through which a lower floor reaches a higher one. Until the higher floor has provided its own,
/// the interface itself stands in with what it does by default.
template <class Interface>
class Provided : public Object {
public:
    static std::shared_ptr<Interface> current() { return slot(); }
    static void setCurrent(std::shared_ptr<Interface> provided)  ///< none: back to the default
    {
        slot() = provided ? std::move(provided) : make<Interface>();
    }

private:
    struct Slot {
        std::shared_ptr<Interface> provided = make<Interface>();
    };
    static std::shared_ptr<Interface>& slot()
    {
        return Singletons::get<Slot>([] { return std::make_shared<Slot>(); })->provided;
    }
};

}  // namespace aulivo
