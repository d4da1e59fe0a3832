#pragma once

#include "app/database/SchemaUpdateData.h"

namespace aulivo {

/// The steps in their order. Each one's version is its position.
class SchemaUpdateDataCollection {
public:
    void add(const QString& sql) { _datas.push_back({static_cast<int>(_datas.size()) + 1, sql}); }
    [[nodiscard]] const std::vector<SchemaUpdateData>& datas() const { return _datas; }

private:
    std::vector<SchemaUpdateData> _datas;
};

}  // namespace aulivo
