/*
 * Brings database files of every schema version up to the newest and compares the results. Old
 * files are made by running only the first of the published steps. To cut a migration short, the
 * tests copy the file ahead of each change or let the disk refuse writing, then migrate again.
 * Contents are compared as JSON text that includes sqlite_master, so a difference in the tables'
 * definitions shows as well as one in their rows.
 */
#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

#include "app/database/SeminarDatabaseSchemaManager.h"
#include "runtime/encoding/Json.h"
#include "runtime/store/DatabaseError.h"
#include "support/FaultyDisk.h"

namespace aulivo {
namespace {

/// Any steps in place of the published ones.
class Steps final : public DatabaseSchemaManager {
public:
    // The steps are kept in a member, as updateSchema() asks for them through the virtual method
    // below.
    Steps(DatabaseAccessor& db, QStringList steps) : DatabaseSchemaManager(db), _steps(std::move(steps)) {}
    [[nodiscard]] QStringList getUpdateHitories() const override { return _steps; }

private:
    QStringList _steps;
};

class DatabaseSchemaManagerTest : public ::testing::Test {
protected:
    // Has to grow with each published step, since the tests expect this number in schema_version.
    static constexpr int newest = 9;

    /// Opens a file and brings it to a version, the newest unless another is asked for.
    static void migrate(DatabaseAccessor& db, const QString& path, int version = newest)
    {
        db.connnect(path);
        // Version n is reached by the first n steps, and first() requires that there are at least
        // that many.
        Steps(db, SeminarDatabaseSchemaManager(db).getUpdateHitories().first(version)).updateSchema();
    }

    /// A file as an old client left it, with a recording in it.
    void writeOldFile(const QString& path, int version) const
    {
        DatabaseAccessor db;
        migrate(db, path, version);
        // A file of version 0 has been through no step and has no table to write to yet.
        if (version > 0)
            db.execute(SqlData("insert into ondemand (title, public_key, amf_url) values ('Talk', 'key', 'url')"));
    }

    static QString rowsOf(DatabaseAccessor& db, const QString& table)
    {
        return json::write(Value::list(db.select(SqlData(u"select * from "_s + table))));
    }

    /// Migrates a file, and copies it ahead of each change: as it is left when the process is killed there.
    QStringList migrateWithCopies(const QString& path) const
    {
        QStringList copies;
        // Called ahead of each change to the disk. Its result decides whether the change may go
        // ahead, so a copy that fails would also make the migration fail.
        const testing::FaultyDisk disk([&] {
            const QString copy = u"%1-%2"_s.arg(path).arg(copies.size());
            copies += copy;
            // SQLite looks for the journal of a file under the file's name with this ending.
            // Copied along under the matching name, it lets the copy be rolled back when it is
            // opened.
            const QString journal = "-journal";
            return QFile::copy(path, copy) &&
                   (!QFile::exists(path + journal) || QFile::copy(path + journal, copy + journal));
        });
        DatabaseAccessor db;
        migrate(db, path);
        return copies;
    }

    /// All that a file holds.
    static QStringList contentOf(const QString& path)
    {
        DatabaseAccessor db;
        // Migrates before reading, so a file that was cut short is first recovered and completed.
        migrate(db, path);
        QStringList content = {rowsOf(db, "sqlite_master")};
        for (const char* table : {"schema_version", "ondemand", "document", "enquete", "passcode_amf_url", "q_id"})
            content += rowsOf(db, table);
        return content;
    }

    QTemporaryDir folder{"/dev/shm/aulivo-XXXXXX"};  // in memory: hundreds of files are written through to the disk
    QString path = folder.filePath("test.db");
    DatabaseAccessor db;
};

TEST_F(DatabaseSchemaManagerTest, preparesANewFile)
{
    migrate(db, path);
    EXPECT_EQ(rowsOf(db, "schema_version"), u"[{\"current_version\":9}]"_s);
    const auto rows = db.select(SqlData("select * from q_id"));
    ASSERT_EQ(rows.size(), 1);
    // The table starts with one row in which everything but the id is still null, so later writes
    // find a row to update.
    EXPECT_EQ(rows[0].size(), 12);
    for (const auto& [column, value] : rows[0].entries())
        EXPECT_EQ(value, column == u"id" ? Value(1) : Value(nullptr)) << column.toStdString();
    for (const char* table : {"ondemand", "document", "enquete", "passcode_amf_url"})
        EXPECT_EQ(rowsOf(db, table), u"[]"_s) << table;
}

TEST_F(DatabaseSchemaManagerTest, bringsFilesOfEveryAgeToTheSameForm)
{
    // The oldest file with a recording gives the form that all others are measured by.
    writeOldFile(path, 1);
    const QStringList expected = contentOf(path);
    // Index 2 is the ondemand table. These columns weren't given when the recording was written,
    // so their values come from the schema.
    EXPECT_TRUE(expected[2].contains(u"\"resume_scene\":0,\"resume_second\":0,\"is_history\":1"_s));
    for (int version = 2; version <= newest; ++version) {
        const QString file = folder.filePath(QString::number(version));
        writeOldFile(file, version);
        EXPECT_EQ(contentOf(file), expected) << version;
    }
}

TEST_F(DatabaseSchemaManagerTest, takesAFileWithoutAVersionForANewOne)
{
    db.connnect(path);
    // The table exists but has no row, which has to count as version 0 and not as an error.
    db.execute(SqlData("create table schema_version (current_version integer primary key)"));
    migrate(db, path);
    EXPECT_EQ(rowsOf(db, "schema_version"), u"[{\"current_version\":9}]"_s);
}

TEST_F(DatabaseSchemaManagerTest, losesNothingWhenTheProcessIsKilledAtAnyMoment)
{
    // From version 0 the tables are built from nothing; from version 1 there is a recording that
    // must survive.
    for (const int oldVersion : {0, 1}) {
        const QString file = folder.filePath(u"old%1"_s.arg(oldVersion));
        writeOldFile(file, oldVersion);
        const QStringList left = migrateWithCopies(file);  // between two changes, every moment is like the other
        // From version 1 to 9 there are eight steps, and at least three changes are expected for
        // each.
        EXPECT_GT(left.size(), 8 * 3);                     // each step was cut
        const QStringList expected = contentOf(file);
        for (const QString& copy : left)
            ASSERT_EQ(contentOf(copy), expected) << copy.toStdString();
    }
}

TEST_F(DatabaseSchemaManagerTest, goesOnFromTheStepThatFailed)
{
    db.connnect(path);
    const QString first = "create table a (x integer)";
    // The second step fails because table a exists already. The first stays done and counted, so
    // the version is 1.
    EXPECT_THROW(Steps(db, {first, "create table a (y integer)"}).updateSchema(), DatabaseError);
    EXPECT_EQ(rowsOf(db, "schema_version"), u"[{\"current_version\":1}]"_s);
    // Were the first step run again, it would fail on the existing table. That this succeeds shows
    // that only the second one ran.
    Steps(db, {first, "create table b (y integer)"}).updateSchema();
    EXPECT_EQ(rowsOf(db, "schema_version"), u"[{\"current_version\":2}]"_s);
    EXPECT_EQ(rowsOf(db, "b"), u"[]"_s);
}

TEST_F(DatabaseSchemaManagerTest, takesAStepBackWhenTheDiskIsFull)
{
    writeOldFile(path, 6);
    db.connnect(path);
    {
        // Refuses each change until the end of the block; the retry then uses the same connection,
        // which the failure must not leave within a transaction.
        const testing::FaultyDisk disk([] { return false; });
        EXPECT_THROW(SeminarDatabaseSchemaManager(db).updateSchema(), DatabaseError);
    }
    SeminarDatabaseSchemaManager(db).updateSchema();
    EXPECT_TRUE(rowsOf(db, "ondemand").contains(u"\"is_history\":1"_s));
}

TEST_F(DatabaseSchemaManagerTest, needsAnOpenDatabase)
{
    // EXPECT_THROW couldn't look at the message, hence the try block. FAIL() is reached when
    // nothing is thrown.
    try {
        SeminarDatabaseSchemaManager(db).updateSchema();
        FAIL();
    } catch (const Error& error) {
        EXPECT_EQ(error.message(), u" database connection is not opened."_s);
    }
}

}  // namespace
}  // namespace aulivo
