#pragma once

#include <QString>

namespace aulivo {

/// One step from an older form of the database to the next.
struct SchemaUpdateData {
    int version;  ///< from 1
    QString ddlSQL;
};

}  // namespace aulivo
