#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// A few small values that outlive the process. They keep their type; `set` returns once the value is on disk.
/// What fails throws Error.
class KeyValueStore {
public:
    explicit KeyValueStore(const QString& name);

    [[nodiscard]] Value value(const QString& key) const;  ///< missing unless it was set
    void set(const QString& key, const Value& value);     ///< readable from now on, also when the disk refuses it

private:
    void read();
    void write() const;

    QString _path;
    Value _values = Value::record();
};

}  // namespace aulivo
