#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// Puts together what comes over the wire as a list with keys: whole numbers are places in the list, other keys names.
/// With names alone it is a record.
class AssociativeList {
public:
    void add(const QString& key, const Value& value);
    [[nodiscard]] int size() const { return _list.size(); }  ///< with the holes between places
    [[nodiscard]] Value finish();

private:
    Value _list = Value::list();
    Value _named = Value::record();
};

}  // namespace aulivo
