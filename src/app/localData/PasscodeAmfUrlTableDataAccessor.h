#pragma once

#include "app/localData/TableDataAccessor.h"

namespace aulivo {

/// The servers whose gateway has answered.
class PasscodeAmfUrlTableDataAccessor final : public TableDataAccessor {
public:
    explicit PasscodeAmfUrlTableDataAccessor(DatabaseAccessor& db) : TableDataAccessor(db) {}

    void regist(const QString& url);    ///< makes it the newest, also when it is known
    [[nodiscard]] QString getNewest();  ///< "" before the first
};

}  // namespace aulivo
