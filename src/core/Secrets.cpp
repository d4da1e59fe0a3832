/*
 * Copies a value deeply and overwrites the secret entries in the copy, so the caller's value keeps
 * them. Lists and records are searched recursively.
 */
#include "core/Secrets.h"

#include <QSet>

namespace aulivo {
namespace {

void maskIn(Value& value)
{
    static const QSet<QString> secretKeys = {"password", "passwordHash", "userHash", "akamaiPublishPassword",
                                             "presenterKey"};
    for (int i = 0; i < static_cast<int>(value.items().size()); ++i) {
        Value item = value[i];
        maskIn(item);
    }
    // Walks a copy of the entries, since set changes the record meanwhile.
    const std::vector<Value::Entry> entries(value.entries().begin(), value.entries().end());
    for (auto [key, inner] : entries) {
        // Replaced whatever the value is, so nothing nested under a secret key remains.
        if (secretKeys.contains(key))
            value.set(key, "***");
        else
            maskIn(inner);
    }
}

}  // namespace

Value maskSecrets(const Value& value)
{
    Value copy = value.deepCopy();
    maskIn(copy);
    return copy;
}

}  // namespace aulivo
