#pragma once

#include "app/localData/TableDataAccessor.h"

namespace aulivo {

/// The questionnaires that were answered on this device.
class EnqueteTableDataAccessor final : public TableDataAccessor {
public:
    explicit EnqueteTableDataAccessor(DatabaseAccessor& db) : TableDataAccessor(db) {}

    void registAnsweredEnquete(const QString& amfUrl, int enqueteId);  ///< refused the second time
    [[nodiscard]] bool isAnsweredEnquete(const QString& amfUrl, int enqueteId);
};

}  // namespace aulivo
