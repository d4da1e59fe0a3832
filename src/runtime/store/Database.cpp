#include "runtime/store/Database.h"

#include <sqlite3.h>

#include <QScopeGuard>
#include <cmath>
#include <memory>

#include "runtime/store/DatabaseError.h"

namespace aulivo {
namespace {

constexpr int patienceMs = 3000;  // with another process that works on the file

/// A page that the disk refuses to read passes for a damaged one. The file itself remembers the refusal.
[[noreturn]] void fail(sqlite3* connection, const QString& reason, int code)
{
    int refusal = 0;
    // SQLITE_CORRUPT with a remembered errno of 5 is thrown as SQLITE_IOERR, for which
    // `isUnreadableFile` is false. With errno 0 the code stays as it was.
    if (DatabaseError(reason, code).isUnreadableFile())
        sqlite3_file_control(connection, "main", SQLITE_FCNTL_LAST_ERRNO, &refusal);
    throw DatabaseError(reason, refusal == 0 ? code : SQLITE_IOERR);
}

[[noreturn]] void fail(sqlite3* connection)
{
    fail(connection, QString::fromUtf8(sqlite3_errmsg(connection)), sqlite3_extended_errcode(connection));
}

[[noreturn]] void refuse(const QString& reason)
{
    throw DatabaseError(reason, SQLITE_MISUSE);
}

class Statement {
public:
    Statement(sqlite3* connection, const QString& sql) : _connection(connection)
    {
        const QByteArray utf8 = sql.toUtf8();
        sqlite3_stmt* statement = nullptr;
        const char* rest = nullptr;
        if (sqlite3_prepare_v2(connection, utf8.constData(), static_cast<int>(utf8.size()), &statement, &rest) !=
            SQLITE_OK)
            fail(connection);
        // Owned before the test below, so that a refused statement is finalized although the
        // constructor throws.
        _statement.reset(statement);
        // Blank SQL gives no statement at all. "SELECT 1; " passes, as only a blank is left behind
        // it, while "SELECT 1; SELECT 2" is refused before anything runs.
        if (!statement || !QByteArray(rest).trimmed().isEmpty())
            refuse(QStringLiteral("One statement is expected at a time"));
    }

    void bind(const Database::Parameters& parameters)
    {
        for (const auto& [name, value] : parameters) {
            const int index = sqlite3_bind_parameter_index(_statement.get(), name.toUtf8().constData());
            if (index == 0)
                refuse(QStringLiteral("The statement has no parameter \"%1\"").arg(name));
            if (bind(index, value) != SQLITE_OK)
                fail(_connection);
        }
        // A name that occurs twice in the SQL counts once here. With ":a" and ":b" in the
        // statement and a value for ":a" alone, 2 is compared with 1 and the call is refused;
        // SQLite itself would take the missing one for null.
        if (sqlite3_bind_parameter_count(_statement.get()) != static_cast<int>(parameters.size()))
            refuse(QStringLiteral("The statement has parameters without a value"));
    }

    std::vector<Value> run()
    {
        std::vector<Value> rows;
        int result = SQLITE_OK;
        // Steps until SQLITE_DONE even when nobody wants the rows: only then is a change outside a
        // transaction committed.
        while ((result = sqlite3_step(_statement.get())) == SQLITE_ROW)
            rows.push_back(row());
        if (result != SQLITE_DONE)
            fail(_connection);
        return rows;
    }

private:
    int bind(int index, const Value& value)
    {
        if (value.isNothing())
            return sqlite3_bind_null(_statement.get(), index);
        if (value.isText()) {
            const QByteArray utf8 = value.toText().toUtf8();
            // SQLITE_TRANSIENT makes SQLite copy the bytes, which are gone when this method
            // returns.
            return sqlite3_bind_text64(_statement.get(), index, utf8.constData(), utf8.size(), SQLITE_TRANSIENT,
                                       SQLITE_UTF8);
        }
        if (!value.isNumber() && !value.isBoolean())
            refuse(QStringLiteral("A parameter is neither text nor number nor null"));
        const double number = value.toNumber();
        constexpr double largestWhole = 9007199254740992;
        // Up to 2^53 a double holds each whole number exactly, so 3.0 is bound as the integer 3.
        // 2.5, larger numbers, infinity and NaN are bound as doubles.
        if (std::abs(number) <= largestWhole && std::trunc(number) == number)
            return sqlite3_bind_int64(_statement.get(), index, static_cast<sqlite3_int64>(number));
        return sqlite3_bind_double(_statement.get(), index, number);
    }

    Value row()
    {
        Value result = Value::record();
        for (int column = 0; column < sqlite3_column_count(_statement.get()); ++column)
            result.set(QString::fromUtf8(sqlite3_column_name(_statement.get(), column)), cell(column));
        return result;
    }

    Value cell(int column)
    {
        sqlite3_stmt* statement = _statement.get();
        // A function, so that the size is asked for after the text or blob has been fetched:
        // fetching may convert the cell and change its length.
        const auto size = [&] { return sqlite3_column_bytes(statement, column); };
        switch (sqlite3_column_type(statement, column)) {
        case SQLITE_INTEGER: return sqlite3_column_int64(statement, column);
        case SQLITE_FLOAT: return sqlite3_column_double(statement, column);
        case SQLITE_TEXT: {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
            return QString::fromUtf8(text, size());
        }
        case SQLITE_BLOB: {
            const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, column));
            // Copies the bytes, since SQLite's pointer holds only until the next step.
            return QByteArray(bytes, size());
        }
        default: return nullptr;
        }
    }

    struct Finalize {
        void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
    };

    sqlite3* _connection;
    std::unique_ptr<sqlite3_stmt, Finalize> _statement;
};

}  // namespace

void Database::open(const QString& path, const QByteArray& key)
{
    close();
    constexpr int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE;
    const int result = sqlite3_open_v2(path.toUtf8().constData(), &_connection, flags, nullptr);
    try {
        // SQLite usually gives a handle even when opening fails. The message is read from it here,
        // and the handler below closes it.
        if (result != SQLITE_OK)
            fail(_connection);
        // SQLite falls back to reading only when it may not write the file, and still reports
        // success.
        if (sqlite3_db_readonly(_connection, "main") == 1)
            throw DatabaseError(QStringLiteral("The file is write-protected"), SQLITE_READONLY);
        setUp(key);
    } catch (const DatabaseError&) {
        close();
        throw;
    }
}

void Database::setUp(const QByteArray& key)
{
    sqlite3_extended_result_codes(_connection, 1);
    sqlite3_busy_timeout(_connection, patienceMs);
    if (!key.isEmpty()) {
        // The key has to come before anything touches the file, and the cipher settings between
        // the two.
        if (sqlite3_key(_connection, key.constData(), static_cast<int>(key.size())) != SQLITE_OK)
            fail(_connection);
        // The form of existing files, whatever the library's own has become. Libraries that know no other ignore it.
        execute("PRAGMA cipher_compatibility = 3");
        execute("PRAGMA cipher_page_size = 1024");
    } else {
        // Shapes a new file only; one that already has pages keeps their size.
        execute("PRAGMA page_size = 1024");
    }
    execute("PRAGMA auto_vacuum = NONE");
    requireWholeFile();
}

void Database::requireWholeFile()
{
    // Reads every page: tells a wrong key at once, and damage that would else show up in the middle of some work.
    const QString verdict = execute("PRAGMA quick_check(1)").at(0).entries().front().second.toText();
    // Limited to one finding, the check gives a single row: "ok" or the first problem, whose text
    // becomes the reason.
    if (verdict != u"ok")
        fail(_connection, verdict, SQLITE_CORRUPT);
}

void Database::close()
{
    // Does nothing for null, so closing twice or after a failed `open` is fine.
    sqlite3_close_v2(_connection);
    _connection = nullptr;
}

void Database::rollback()
{
    if (isOpen() && !sqlite3_get_autocommit(_connection))
        execute("ROLLBACK");
}

std::vector<Value> Database::execute(const QString& sql, const Parameters& parameters)
{
    if (!isOpen())
        refuse(QStringLiteral("The database is not open"));
    // Asked before the statement runs, because a full disk can make SQLite roll back a transaction
    // and so change the answer. Within a transaction the error goes straight to the caller: the
    // journal mode cannot change there, and repeating one statement would not bring back those
    // before it.
    const bool standsAlone = sqlite3_get_autocommit(_connection) != 0;
    try {
        return run(sql, parameters);
    } catch (const DatabaseError& error) {
        if (!standsAlone || !error.isFullDisk())
            throw;
    }
    // The journal had no room. In memory it needs none, but ends with the process: so it is there for this change only
    run(QStringLiteral("PRAGMA journal_mode = MEMORY"));
    // Runs whether the second attempt returns or throws. It ignores its own failure, as an
    // exception from here would end the process.
    const auto asUsual =
        qScopeGuard([this] { sqlite3_exec(_connection, "PRAGMA journal_mode = DELETE", nullptr, nullptr, nullptr); });
    return run(sql, parameters);
}

std::vector<Value> Database::run(const QString& sql, const Parameters& parameters)
{
    Statement statement(_connection, sql);
    statement.bind(parameters);
    return statement.run();
}

}  // namespace aulivo
