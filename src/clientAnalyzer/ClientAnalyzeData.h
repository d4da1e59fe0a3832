#pragma once

#include <typeindex>

#include "runtime/object/Object.h"

namespace aulivo {

/// Everything that goes through the analyzer pipeline: samples on their way in, records on their way to the service.
class ClientAnalyzeData : public Object {
public:
    /// The most derived class. The pool keeps samples apart by it.
    [[nodiscard]] std::type_index myClass() const { return typeid(*this); }

protected:
    ClientAnalyzeData() = default;
};

}  // namespace aulivo
