#pragma once

#include "app/localData/TableDataAccessor.h"

namespace aulivo {

/// What the tables of recordings and documents have in common. A content is named by its gateway and its public key.
class ContentTableDataAccessor : public TableDataAccessor {
public:
    void updateLastPlayTime(const QString& amfUrl, const QString& publicKey);
    [[nodiscard]] std::optional<Date> getLastPlayDate(const QString& amfUrl, const QString& publicKey);
    void deleteContent(const QString& amfUrl, const QString& publicKey);

protected:
    ContentTableDataAccessor(DatabaseAccessor& db, QString table) : TableDataAccessor(db), _table(std::move(table)) {}

    /// A statement on the row of one content: the given beginning, then the condition.
    [[nodiscard]] static SqlData onContent(const QString& sql, const QString& amfUrl, const QString& publicKey);

private:
    QString _table;
};

}  // namespace aulivo
