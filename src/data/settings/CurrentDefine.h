#pragma once

#include <memory>

#include "runtime/object/Singletons.h"

namespace aulivo {

/// Where a settings record's class keeps its present record and whether that has been filled.
template <class Define>
struct CurrentDefine {
    std::shared_ptr<Define> record;
    bool initialized = false;

    static CurrentDefine& get()
    {
        return *Singletons::get<CurrentDefine>([] { return std::make_shared<CurrentDefine>(); });
    }
};

}  // namespace aulivo
