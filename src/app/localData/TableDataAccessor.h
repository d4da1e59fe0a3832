#pragma once

#include "app/database/DatabaseAccessor.h"

namespace aulivo {

/// Owns every statement on one table.
class TableDataAccessor {
protected:
    explicit TableDataAccessor(DatabaseAccessor& db) : db(db) {}

    // A null text stands for a column without a value.
    [[nodiscard]] static QString textOf(const Value& column)
    {
        return column.isNothing() ? QString() : column.toText();
    }
    [[nodiscard]] static Value columnOf(const QString& text) { return text.isNull() ? Value(nullptr) : Value(text); }

    DatabaseAccessor& db;
};

}  // namespace aulivo
