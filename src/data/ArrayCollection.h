#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// A list over an array that others may hold too.
class ArrayCollection {
public:
    explicit ArrayCollection(Value source = Value::list()) : _source(std::move(source)) {}

    [[nodiscard]] const Value& source() const { return _source; }
    [[nodiscard]] int length() const { return static_cast<int>(_source.items().size()); }

    void addItem(const Value& value) { _source.append(value); }
    void addItemAt(const Value& value, int index) { _source.insert(index, value); }
    [[nodiscard]] Value getItemAt(int index) const { return _source[index]; }
    [[nodiscard]] int getItemIndex(const Value& value) const;  ///< -1: not in the list
    void removeItemAt(int index) { _source.removeAt(index); }
    void removeAll() { _source = Value::list(); }  ///< other holders keep their items

private:
    Value _source;
};

}  // namespace aulivo
