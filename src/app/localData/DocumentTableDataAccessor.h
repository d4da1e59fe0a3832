#pragma once

#include "app/localData/ContentTableDataAccessor.h"
#include "app/localData/DocumentData.h"

namespace aulivo {

/// The documents that were opened.
class DocumentTableDataAccessor final : public ContentTableDataAccessor {
public:
    explicit DocumentTableDataAccessor(DatabaseAccessor& db) : ContentTableDataAccessor(db, "document") {}

    void updateContent(const localData::DocumentData& data);
};

}  // namespace aulivo
