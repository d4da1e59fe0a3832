#pragma once

#include "app/database/DatabaseAccessor.h"
#include "app/database/SchemaUpdateData.h"

namespace aulivo {

/// Brings a database to its newest form, step by step. A process may end at any moment: the next one goes on.
class DatabaseSchemaManager {
public:
    explicit DatabaseSchemaManager(DatabaseAccessor& db) : _db(db) {}
    virtual ~DatabaseSchemaManager() = default;

    void updateSchema();

    /// One statement a step, the oldest first. What was published once never changes.
    [[nodiscard]] virtual QStringList getUpdateHitories() const = 0;

private:
    int currentVersion();
    void run(const SchemaUpdateData& step);

    DatabaseAccessor& _db;
};

}  // namespace aulivo
