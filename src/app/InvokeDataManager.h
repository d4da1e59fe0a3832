#pragma once

#include <QSet>

#include "runtime/object/Singletons.h"

namespace aulivo {

/// Remembers which invocations were accepted: none is followed twice, whoever delivers it.
class InvokeDataManager {
public:
    /// True for a text that is new; from then on it is not.
    [[nodiscard]] static bool isValidKey(const QString& key)
    {
        auto& accepted =
            Singletons::get<InvokeDataManager>([] { return std::make_shared<InvokeDataManager>(); })->_accepted;
        if (key.isEmpty() || accepted.contains(key))
            return false;
        accepted.insert(key);
        return true;
    }

private:
    QSet<QString> _accepted;
};

}  // namespace aulivo
