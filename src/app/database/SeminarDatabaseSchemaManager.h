#pragma once

#include "app/database/DatabaseSchemaManager.h"

namespace aulivo {

/// The tables of the client's local store, as they have grown.
class SeminarDatabaseSchemaManager final : public DatabaseSchemaManager {
public:
    using DatabaseSchemaManager::DatabaseSchemaManager;

    [[nodiscard]] QStringList getUpdateHitories() const override;
};

}  // namespace aulivo
