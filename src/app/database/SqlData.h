#pragma once

#include "runtime/store/Database.h"

namespace aulivo {

/// One statement to run. Its parameters are named as in the statement, colon included.
class SqlData {
public:
    explicit SqlData(QString sql = {}, Database::Parameters parameters = {})
        : sql(std::move(sql)), _parameters(std::move(parameters))
    {
    }

    SqlData& addParameter(const QString& name, const Value& value)
    {
        _parameters.emplace_back(name, value);
        return *this;
    }

    [[nodiscard]] const Database::Parameters& parameters() const { return _parameters; }

    QString sql;

private:
    Database::Parameters _parameters;
};

}  // namespace aulivo
