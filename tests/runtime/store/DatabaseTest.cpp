/*
 * Exercises a database on a real file in a temporary folder, by running SQL through it and looking
 * at the rows or the error that come back. For what SQL cannot show, tests read the file's bytes,
 * compute its authentication code with Qt, or put a faulty disk or another sleep beneath SQLite.
 * The fixture turns thrown errors into values, so that a test can ask what kind of failure it was.
 * Tests open the same path repeatedly with one object, so an opening has to cope with whatever was
 * open or had failed before.
 */
#include "runtime/store/Database.h"

#include <gtest/gtest.h>
#include <sqlite3.h>

#include <QFile>
#include <QMessageAuthenticationCode>
#include <QPasswordDigestor>
#include <QTemporaryDir>

#include "runtime/store/DatabaseError.h"
#include "support/FaultyDisk.h"

namespace aulivo {
namespace {

class DatabaseTest : public ::testing::Test {
protected:
    // Empty when the action succeeds. Exceptions of other types pass through and fail the test.
    static std::optional<DatabaseError> errorOf(const std::function<void()>& action)
    {
        try {
            action();
        } catch (const DatabaseError& error) {
            return error;
        }
        return {};
    }

    QByteArray fileBytes() const
    {
        QFile file(path);
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    }

    // The order of these members matters: path is built from folder, and the database is destroyed
    // before the folder deletes itself.
    QTemporaryDir folder;
    QString path = folder.filePath(u"ü.db"_s);
    QByteArray key = "0123456789abcdef";
    Database database;
};

TEST_F(DatabaseTest, returnsRowsAsTheyWereBound)
{
    database.open(path);
    database.execute("create table t (name text, count integer, note text)");
    // Would end the string and drop the table if it were pasted into the SQL instead of bound; the
    // number bound beside it, 2^32, no longer fits in 32 bits.
    const QString hostile = u"'); drop table t; -- é"_s;
    database.execute("insert into t values (:name, :count, :note)",
                     {{":note", nullptr}, {":count", 4294967296.0}, {":name", hostile}});
    const auto rows =
        database.execute("select name, count as n, note, 1.5 as half from t where name = :name", {{":name", hostile}});
    ASSERT_EQ(rows.size(), 1);
    EXPECT_EQ(rows[0]["name"], hostile);
    EXPECT_EQ(rows[0]["n"], 4294967296.0);
    EXPECT_EQ(rows[0]["note"], nullptr);
    EXPECT_EQ(rows[0]["half"], 1.5);
    EXPECT_TRUE(database.execute("select * from t where count = 0").empty());
}

TEST_F(DatabaseTest, keepsAnEncryptedFileForItsKeyOnly)
{
    database.open(path, key);
    database.execute("create table secrets (word text)");
    database.execute("insert into secrets values ('marmalade')");
    database.close();
    EXPECT_EQ(fileBytes().size() % 1024, 0);
    EXPECT_FALSE(fileBytes().contains("marmalade") || fileBytes().contains("SQLite"));

    // The first of these differs from the right key in the case of one letter. The right key must
    // still work after both, so a refused opening may not change the file.
    for (const QByteArray& wrong : {QByteArray("0123456789abcdeF"), QByteArray()}) {
        const auto error = errorOf([&] { database.open(path, wrong); });
        ASSERT_TRUE(error);
        EXPECT_TRUE(error->isUnreadableFile());
        EXPECT_FALSE(database.isOpen());
    }
    database.open(path, key);
    EXPECT_EQ(database.execute("select word from secrets")[0]["word"], "marmalade");
}

TEST_F(DatabaseTest, tellsADamagedFileFromAnUnreadableDisk)
{
    database.open(path, key);
    database.execute("create table t (word text)");
    for (int i = 0; i < 10; ++i)
        database.execute("insert into t values (hex(randomblob(100)))");
    database.execute("insert into t values (hex(randomblob(4000)))");  // spread over pages of its own
    database.close();

    for (const bool isLasting : {false, true}) {
        for (int reads = 0;; ++reads) {
            // Counts down with each read: from 2 it goes to 1 and 0, and the third read makes it
            // -1 and is refused. Later ones find it below -1 and work again, unless the fault is
            // lasting.
            int left = reads;
            const testing::FaultyDisk disk([] { return true; },
                                           [&] { return --left >= 0 || (left < -1 && !isLasting); });
            const auto error = errorOf([&] { database.open(path, key); });
            // No read was refused, so the opening needs no more than this many and all of them
            // have been tried.
            if (left >= 0)
                break;
            EXPECT_TRUE(error && !error->isUnreadableFile()) << "read " << reads << (isLasting ? " and later" : "");
        }
    }
    database.close();

    const QByteArray whole = fileBytes();
    // Two places in each page of 1024 bytes, 400 and 912 in the first, both within what the
    // authentication code covers. An error is expected for each, so opening has to check all pages
    // and not just the first.
    for (qsizetype at = 400; at < whole.size(); at += 512) {
        QByteArray damaged = whole;
        damaged[at] ^= 1;
        QFile file(path);
        ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write(damaged) == damaged.size());
        file.close();
        const auto error = errorOf([&] { database.open(path, key); });
        EXPECT_TRUE(error && error->isUnreadableFile()) << "byte " << at;
    }
}

TEST_F(DatabaseTest, changesInPlaceWhatAFullDiskHolds)
{
    database.open(path, key);
    database.execute("create table t (word text)");
    database.execute("insert into t values ('a long word that is there')");
    {
        const auto yes = [] { return true; };
        // The last answer is the one that makes the disk full: what is there can still be written
        // over, but the file cannot grow.
        const testing::FaultyDisk full(yes, yes, yes, [] { return false; });
        const auto error = errorOf([&] { database.execute("insert into t values (hex(randomblob(4000)))"); });
        EXPECT_TRUE(error && error->isFullDisk());
        EXPECT_FALSE(errorOf([&] { database.execute("update t set word = null"); }));
        database.begin();
        EXPECT_TRUE(errorOf([&] { database.execute("update t set word = 'x'"); })) << "half of what belongs together";
        database.rollback();
    }
    // Opened anew, so that the rows come from the file: the null was kept, and neither the insert
    // nor the update that was rolled back left a trace.
    database.open(path, key);
    const auto rows = database.execute("select word from t");
    ASSERT_EQ(rows.size(), 1U);
    EXPECT_TRUE(rows[0]["word"].isNothing());
}

/// While it lives, this is what happens instead whenever a database sleeps.
class DatabasesSleep {
public:
    explicit DatabasesSleep(std::function<void()> happens)
    {
        // xSleep is a plain function pointer and cannot capture, so the callback lives in a static
        // member, and two of these objects may not live at once. _usual already holds the old
        // function, as member initialisers run before this body.
        happening = std::move(happens);
        files().xSleep = [](sqlite3_vfs*, int microseconds) {
            happening();
            return microseconds;
        };
    }
    ~DatabasesSleep() { files().xSleep = _usual; }
    DatabasesSleep(const DatabasesSleep&) = delete;
    DatabasesSleep& operator=(const DatabasesSleep&) = delete;

private:
    static sqlite3_vfs& files() { return *sqlite3_vfs_find(nullptr); }

    static inline std::function<void()> happening;
    decltype(sqlite3_vfs::xSleep) _usual = files().xSleep;
};

TEST_F(DatabaseTest, waitsForAnotherClientOfTheFile)
{
    database.open(path);
    database.execute("create table t (n integer)");
    Database other;
    other.open(path);
    other.execute("begin exclusive");
    int sleeps = 0;
    // The other client gives way at the tenth sleep, so no real time needs to pass. The insert has
    // to keep trying until then.
    const DatabasesSleep sleep([&] {
        if (++sleeps == 10)
            other.commit();
    });
    EXPECT_FALSE(errorOf([&] { database.execute("insert into t values (1)"); }));
}

TEST_F(DatabaseTest, writesTheFormThatEveryBuildReads)
{
    database.open(path, key);
    database.execute("create table t (n integer)");
    database.close();

    // A page of 1024 bytes: salt (the first one only), content, initial vector, authentication code, padding.
    const QByteArray page = fileBytes().left(1024);
    const QByteArray salt = page.left(16);
    // The code has a key of its own, made in two rounds from the 64,000-round key and the file's
    // salt with each byte XORed with 0x3A. If Database used other numbers, files written before
    // would become unreadable.
    QByteArray codeSalt = salt;
    std::ranges::for_each(codeSalt, [](char& byte) { byte ^= 0x3A; });
    const auto derive = [](const QByteArray& from, const QByteArray& with, int rounds) {
        return QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha1, from, with, rounds, 32);
    };
    const QByteArray codeKey = derive(derive(key, salt, 64000), codeSalt, 2);
    // Bytes 16 to 991 of the page, then four that are appended for the calculation; their length
    // is given because the literal holds zeros.
    const QByteArray signedPart = page.sliced(16, 1024 - 16 - 32) + QByteArray("\1\0\0\0", 4);
    EXPECT_EQ(page.sliced(1024 - 32, 20).toHex(),
              QMessageAuthenticationCode::hash(signedPart, codeKey, QCryptographicHash::Sha1).toHex());
}

TEST_F(DatabaseTest, tellsOneFailureFromAnother)
{
    database.open(path);
    database.execute("create table t (id integer primary key, name text not null, unique (name))");
    database.execute("insert into t values (1, 'a')");
    struct Case {
        QString sql;
        bool isUnique;
    };
    // Just the first breaks the unique name. A second id of 1 breaks the primary key, which must
    // be told apart from that, as must statements that cannot run at all.
    const Case cases[] = {
        {"insert into t values (2, 'a')", true},
        {"insert into t values (1, 'b')", false},
        {"insert into t values (2, null)", false},
        {"insert into missing values (2)", false},
        {"select 1; select 2", false},
        {"select :unbound", false},
    };
    for (const Case& one : cases) {
        const auto error = errorOf([&] { database.execute(one.sql); });
        ASSERT_TRUE(error) << one.sql.toStdString();
        EXPECT_EQ(error->detailCode() == DatabaseError::uniqueConstraint, one.isUnique) << one.sql.toStdString();
        EXPECT_FALSE(error->isUnreadableFile());
        EXPECT_FALSE(error->message().isEmpty());
    }
    EXPECT_TRUE(errorOf([&] { database.execute("select 1", {{":unknown", 1}}); }));
    EXPECT_TRUE(errorOf([&] { database.open(folder.filePath("missing/a.db")); }));
    EXPECT_TRUE(errorOf([&] { database.execute("select 1"); }));  // the failed opening left it closed
}

TEST_F(DatabaseTest, takesBackWhatWasNotCommitted)
{
    database.open(path, key);
    database.execute("create table t (n integer)");
    database.begin();
    database.execute("insert into t values (1)");
    database.commit();
    database.begin();
    database.execute("insert into t values (2)");
    database.rollback();
    EXPECT_EQ(database.execute("select count(*) as n from t")[0]["n"], 1);
}

}  // namespace
}  // namespace aulivo
