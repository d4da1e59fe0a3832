#pragma once

#include <QHash>
#include <functional>
#include <vector>

#include "runtime/value/Value.h"

namespace aulivo {

/// Functions by name that the other side may call, open to change at any time.
class MethodTable final : public Object {
public:
    using Method = std::function<Value(const std::vector<Value>& arguments)>;

    void set(const QString& name, Method method) { _methods[name] = std::move(method); }
    void remove(const QString& name) { _methods.remove(name); }
    [[nodiscard]] Method find(const QString& name) const { return _methods.value(name); }  ///< empty when there is none

private:
    QHash<QString, Method> _methods;
};

}  // namespace aulivo
