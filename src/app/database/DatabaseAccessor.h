#pragma once

#include <optional>

#include "app/database/SqlData.h"

namespace aulivo {

/// Runs the statements of the local store, each to its end, and writes them to the debug output.
/// What the database refuses throws DatabaseError.
class DatabaseAccessor {
public:
    void connnect(const QString& file, const QString& encryptKey = {});  ///< made when missing; no key: unencrypted
    void close() { _database.close(); }
    [[nodiscard]] bool connected() const { return _database.isOpen(); }

    void beginTransaction() { _database.begin(); }
    void commit() { _database.commit(); }
    void rollback() { _database.rollback(); }

    std::vector<Value> execute(const SqlData& data);  ///< the rows, each a record by column name
    [[nodiscard]] std::vector<Value> select(const SqlData& data) { return execute(data); }
    void executeInsert(const SqlData& data) { execute(data); }
    void executeUpdate(const SqlData& data) { execute(data); }
    void executeDelete(const SqlData& data) { execute(data); }
    /// Inserts; updates instead when a row with the same unique key exists.
    void executeUpsert(const SqlData& insertData, const SqlData& updateData);

    /// The moment that a time-stamp column names; the database writes them in UTC.
    [[nodiscard]] static std::optional<Date> getDateValue(const Value& timeStamp);
    /// Midnight, here, of a day written as year/month/day.
    [[nodiscard]] static std::optional<Date> getDateFromString(const QString& text);

private:
    Database _database;
};

}  // namespace aulivo
