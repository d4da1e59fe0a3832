#pragma once

#include <vector>

#include "runtime/value/Value.h"

struct sqlite3;

namespace aulivo {

/// An SQLite file, encrypted when it is opened with a key. Everything is done when a call returns, for which it waits a
/// few seconds while another process works on the file; what cannot be done throws DatabaseError. A full disk still
/// takes changes that need no more room.
class Database {
public:
    using Parameters = std::vector<Value::Entry>;

    Database() = default;
    ~Database() { close(); }
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    /// The file is made when missing, and refused when damaged or write-protected.
    void open(const QString& path, const QByteArray& key = {});
    void close();
    [[nodiscard]] bool isOpen() const { return _connection != nullptr; }

    /// Runs one statement and returns its rows, each a record by column name. Parameters are named as in the statement
    /// (":name") and hold text, whole numbers or null; each of the statement's must be given.
    std::vector<Value> execute(const QString& sql, const Parameters& parameters = {});

    void begin() { execute("BEGIN IMMEDIATE"); }  ///< from here on others wait
    void commit() { execute("COMMIT"); }
    void rollback();  ///< nothing when the failure that leads here has already taken everything back

private:
    std::vector<Value> run(const QString& sql, const Parameters& parameters = {});
    void setUp(const QByteArray& key);
    void requireWholeFile();

    sqlite3* _connection = nullptr;  // closed by `close`
};

}  // namespace aulivo
