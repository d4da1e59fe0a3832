/*
 * Tests the client's own database file: what becomes of it when it is damaged, locked, written by
 * several clients at once or encrypted with another key, and when the disk is full. Each test gets
 * a folder of its own in which the server "first" is already remembered. Most then harm or block
 * the file and start the accessor anew. What it remembers, which files lie in the folder and what
 * bytes they hold tell whether data was kept, set aside or lost.
 */
#include "app/localData/LocalDataAccessor.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/wait.h>
#include <unistd.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include "runtime/files/Folders.h"
#include "runtime/store/DatabaseError.h"
#include "support/FaultyDisk.h"

namespace aulivo {
namespace {

/// A client loses patience after some looks at a file that others work on. On a slow machine these are soon over: with
/// this in place of its sleep, it looks again only when the others have let go.
int sleepWhileOthersWork(sqlite3_vfs*, int microseconds)
{
    static const QString path = folders::storage() + u'/' + LocalDataAccessor::DATABASE_FILE_PATH;
    // Opened once for the process and kept.
    static const int file = ::open(qUtf8Printable(path), O_RDWR | O_CLOEXEC);  // to close it would free all locks
    // SQLite takes its locks on bytes from 1 GiB on: one pending, one reserved and 510 shared, 512
    // together.
    constexpr off_t placeOfLocks = 0x40000000;
    struct flock lock = {};
    do {
        ::usleep(microseconds);
        // Filled in anew for each look, because F_GETLK overwrites it with the lock that is in the
        // way, or sets its type to F_UNLCK. The loop also ends if fcntl fails, so it can't hang on
        // a file that couldn't be opened.
        lock = {.l_type = F_WRLCK, .l_whence = SEEK_SET, .l_start = placeOfLocks, .l_len = 512};
    } while (::fcntl(file, F_GETLK, &lock) == 0 && lock.l_type != F_UNLCK);
    return microseconds;
}

class LocalDataAccessorTest : public ::testing::Test {
protected:
    LocalDataAccessorTest()
    {
        // Must come before init(), which looks for its file in this folder.
        folders::setStorage(folder.path());
        LocalDataAccessor accessor;
        accessor.init();
        accessor.registSuccessURLforPasscode("first");
    }
    // Runs before the members are destroyed, so the storage no longer points to the folder when
    // that is deleted.
    ~LocalDataAccessorTest() override { folders::setStorage({}); }

    /// The remembered server of a new run of the client.
    static QString rememberedAtNextStart()
    {
        LocalDataAccessor accessor;
        accessor.init();
        return accessor.getLastSuccessURLforPasscode();
    }

    QStringList files() const { return QDir(folder.path()).entryList(QDir::Files); }

    static QByteArray bytesOf(const QString& path)
    {
        QFile file(path);
        // A file that can't be opened reads as empty; comparisons with real content then fail.
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    }

    static void write(const QString& path, const QByteArray& bytes)
    {
        QFile file(path);
        ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write(bytes) == bytes.size());
    }

    QTemporaryDir folder;
    // Initialised from folder and so declared after it.
    QString path = folder.filePath("Aulivo.db");
};

TEST_F(LocalDataAccessorTest, keepsDamagedFilesAndBeginsNewOnes)
{
    EXPECT_EQ(rememberedAtNextStart(), u"first"_s);

    const QByteArray whole = bytesOf(path);
    QByteArray damagedInside = whole;
    // A single flipped bit, 500 bytes before the end: the beginning of the file is intact and the
    // damage lies further in.
    damagedInside[whole.size() - 500] ^= 1;
    const QByteArray unreadable[] = {damagedInside, whole.first(whole.size() / 2), "no database", "nor this one"};
    QStringList expected = {"Aulivo.db"};
    for (const QByteArray& bytes : unreadable) {
        write(path, bytes);
        // The list starts with one name, so its size gives the numbers 1, 2, 3 and 4 in turn.
        // Earlier damaged files have to stay beside the new one.
        expected += u"Aulivo.db.damaged%1"_s.arg(expected.size());
        EXPECT_EQ(rememberedAtNextStart(), u""_s);
        EXPECT_EQ(files(), expected);
        EXPECT_EQ(bytesOf(folder.filePath(expected.back())), bytes);

        // The file begun in place of the damaged one must be a working one that keeps what is
        // written to it.
        LocalDataAccessor accessor;
        accessor.init();
        accessor.registSuccessURLforPasscode("next");
        accessor.close();
        EXPECT_EQ(rememberedAtNextStart(), u"next"_s);
    }
}

/// As when somebody logs in twice and both sessions start the client.
TEST_F(LocalDataAccessorTest, severalClientsCanMakeTheFileAtTheSameMoment)
{
    constexpr int clients = 4;
    for (int round = 0; round < 5; ++round) {
        // The fixture has made the file already; each round needs it gone so that the clients
        // compete to create it.
        ASSERT_TRUE(QFile::remove(path));
        int starter[2];
        ASSERT_EQ(pipe(starter), 0);
        std::vector<pid_t> processes;
        for (int client = 0; client < clients; ++client) {
            const pid_t process = fork();
            if (process == 0) {
                // The read below ends only when no process holds the writing end any more, so each
                // child has to give up its own copy.
                close(starter[1]);
                char end = 0;
                const bool isStarted = read(starter[0], &end, 1) == 0;  // all at once, when the pipe closes
                // Set after the fork, so it changes SQLite in the child only.
                sqlite3_vfs_find(nullptr)->xSleep = sleepWhileOthersWork;
                LocalDataAccessor accessor;
                accessor.init();
                // Each client writes a number of its own, which shows afterwards whose entry got
                // lost.
                accessor.registAnsweredEnquete("url", client);
                // Ends the child here; it must not go on with the rest of the test as a second
                // parent.
                _exit(isStarted ? 0 : 1);
            }
            processes.push_back(process);
        }
        close(starter[0]);
        // The last writing end in the parent: closing it lets the waiting clients go.
        close(starter[1]);
        for (const pid_t process : processes) {
            int status = 0;
            waitpid(process, &status, 0);
            EXPECT_EQ(status, 0);
        }
        // No client may have taken a file that another was still making for a damaged one.
        EXPECT_EQ(files(), QStringList("Aulivo.db"));
        LocalDataAccessor accessor;
        accessor.init();
        for (int client = 0; client < clients; ++client)
            EXPECT_TRUE(accessor.isAnsweredEnquete("url", client)) << client;
    }
}

TEST_F(LocalDataAccessorTest, takesUpAgainWhatAReleaseWithAnotherKeyHasSetAside)
{
    // The copy with the higher number holds the older state, "first". The one that becomes
    // damaged1 below holds "second", so going by the highest number would bring back the wrong
    // file.
    ASSERT_TRUE(QFile::copy(path, path + ".damaged2"));
    {
        LocalDataAccessor accessor;
        accessor.init();
        accessor.registSuccessURLforPasscode("second");
    }
    ASSERT_TRUE(QFile::rename(path, path + ".damaged1"));
    {
        DatabaseAccessor other;
        other.connnect(path, "another key 0123");
        other.execute(SqlData("create table t (n integer)"));
    }
    const QByteArray inBetween = bytesOf(path);
    EXPECT_EQ(rememberedAtNextStart(), u"second"_s) << "the newest one";
    // A further start finds a readable file and must not move anything again.
    EXPECT_EQ(rememberedAtNextStart(), u"second"_s);
    // damaged1 has gone back to its place. The file with the other key gets 3, a number that
    // wasn't in use.
    EXPECT_EQ(files(), QStringList({"Aulivo.db", "Aulivo.db.damaged2", "Aulivo.db.damaged3"}));
    EXPECT_EQ(bytesOf(path + ".damaged3"), inBetween) << "its key may come back, too";
}

TEST_F(LocalDataAccessorTest, takesTheJournalAlongWithADamagedFile)
{
    write(path, "no database");
    write(path + "-journal", QByteArray(512, '\0'));  // any other would be gone after the first look at the file
    EXPECT_EQ(rememberedAtNextStart(), u""_s);
    // Left behind, the journal would bear the name under which SQLite looks for that of the new
    // file. Renamed alike, the two still belong together.
    EXPECT_EQ(files(), QStringList({"Aulivo.db", "Aulivo.db.damaged1", "Aulivo.db.damaged1-journal"}));
}

TEST_F(LocalDataAccessorTest, leavesAFileAloneThatCannotBeUsedNow)
{
    const QByteArray before = bytesOf(path);
    // While the file can't be used the accessor starts out empty but still works: what it is told
    // lasts for the session and doesn't reach the file.
    const auto workWithoutFile = [] {
        LocalDataAccessor accessor;
        accessor.init();
        EXPECT_EQ(accessor.getLastSuccessURLforPasscode(), u""_s);
        accessor.registSuccessURLforPasscode("lost");
        EXPECT_EQ(accessor.getLastSuccessURLforPasscode(), u"lost"_s);
    };
    {
        DatabaseAccessor other;
        other.connnect(path, LocalDataAccessor::ENCRYPT_KEY);
        // Keeps other connections out until this one is destroyed at the end of the block.
        other.execute(SqlData("begin exclusive"));
        workWithoutFile();
    }
    {
        // Here changes would be allowed; it is the second callback that refuses.
        const testing::FaultyDisk disk([] { return true; }, [] { return false; });
        workWithoutFile();
    }
    {
        const testing::FaultyDisk writeProtected([] { return true; }, [] { return true; }, [] { return false; });
        workWithoutFile();
    }
    // Being unusable for a while is no damage: the file is neither changed nor set aside, and the
    // next start reads "first" from it.
    EXPECT_EQ(bytesOf(path), before);
    EXPECT_EQ(files(), QStringList("Aulivo.db"));
    EXPECT_EQ(rememberedAtNextStart(), u"first"_s);
}

TEST_F(LocalDataAccessorTest, losesNothingOnAFullDisk)
{
    LocalDataAccessor accessor;
    // Opened while the disk still works, so the failure hits a write on an open file.
    accessor.init();
    {
        const testing::FaultyDisk disk([] { return false; });
        EXPECT_THROW(accessor.registQuazelId("me"), DatabaseError);
        // The refused entry must not show in this session either, or it would seem saved.
        EXPECT_TRUE(accessor.selectQuazelId().isNull());
    }
    accessor.registQuazelId("me");
    // Closed and opened again, so that the values below come from the file.
    accessor.close();
    accessor.init();
    EXPECT_EQ(accessor.selectQuazelId(), u"me"_s);
    EXPECT_EQ(accessor.getLastSuccessURLforPasscode(), u"first"_s);
}

TEST_F(LocalDataAccessorTest, answersOnlyWhileItIsOpen)
{
    LocalDataAccessor accessor;
    EXPECT_THROW(accessor.registQuazelId("me"), Error);
    accessor.init();
    accessor.registQuazelId("me");
    // A second init() on an open accessor must keep what was written.
    accessor.init();
    EXPECT_EQ(accessor.selectQuazelId(), u"me"_s);
    accessor.close();
    // Closing twice has to be harmless; after it each request throws until init() is called again.
    accessor.close();
    EXPECT_THROW((void)accessor.selectQuazelId(), Error);
    accessor.init();
    EXPECT_EQ(accessor.selectQuazelId(), u"me"_s);
}

}  // namespace
}  // namespace aulivo
