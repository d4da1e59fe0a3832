#pragma once

#include <QHash>

#include "runtime/value/Value.h"

namespace aulivo {

/// Keys and values in the order in which the keys were first set.
class ValueRecord {
public:
    ValueRecord() = default;
    explicit ValueRecord(std::vector<Value::Entry> entries);

    [[nodiscard]] const std::vector<Value::Entry>& entries() const { return _entries; }
    [[nodiscard]] const Value* find(const QString& key) const;
    void set(const QString& key, Value value);
    void remove(const QString& key);

private:
    [[nodiscard]] int indexOf(const QString& key) const;

    std::vector<Value::Entry> _entries;
    QHash<QString, int> _index;  // empty while the record is small enough to be searched faster without it
};

}  // namespace aulivo
