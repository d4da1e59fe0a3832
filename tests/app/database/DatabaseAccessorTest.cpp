/*
 * Runs DatabaseAccessor against a database in memory that each test gets anew. Covered are inserts
 * that turn into updates, what is traced of a statement and its parameters, and the reading of
 * dates.
 */
#include "app/database/DatabaseAccessor.h"

#include <gtest/gtest.h>

#include "runtime/store/DatabaseError.h"

namespace aulivo {
namespace {

class DatabaseAccessorTest : public ::testing::Test {
protected:
    DatabaseAccessorTest()
    {
        db.connnect(":memory:");
        // The two constraints on name let the tests tell a duplicate, which leads to an update,
        // from a null, which is an error.
        db.execute(SqlData("create table t (name text not null, note text, unique (name))"));
    }

    void upsert(const Value& name, const QString& note)
    {
        const Database::Parameters parameters = {{":name", name}, {":note", note}};
        db.executeUpsert(SqlData("insert into t values (:name, :note)", parameters),
                         SqlData("update t set note = 'again ' || :note where name = :name", parameters));
    }

    QString notes() { return db.select(SqlData("select group_concat(note) as notes from t"))[0]["notes"].toText(); }

    DatabaseAccessor db;
};

TEST_F(DatabaseAccessorTest, updatesOnlyWhatCannotBeInsertedTwice)
{
    upsert("a", "1");
    upsert("b", "2");
    upsert("a", "3");
    // The second "a" violates the unique constraint, so the update rewrites its row in place: "1"
    // becomes "again 3".
    EXPECT_EQ(notes(), u"again 3,2"_s);
    // A null breaks another constraint. Taking that for a duplicate would run an update that
    // matches no row and lose the note silently.
    EXPECT_THROW(upsert(nullptr, "4"), DatabaseError);
    EXPECT_EQ(notes(), u"again 3,2"_s);
}

TEST_F(DatabaseAccessorTest, neverTracesCredentials)
{
    // Static because the handler below is a plain function pointer, so its lambda can't capture
    // anything.
    static QString traced;
    traced.clear();
    const auto previous = qInstallMessageHandler(
        [](QtMsgType, const QMessageLogContext&, const QString& line) { traced += line + u'\n'; });
    db.execute(SqlData("select\n:qid_api_password,\t:qid_auth_token, :title",
                       {{":qid_api_password", "secret"}, {":qid_auth_token", "secret"}, {":title", "Talk"}}));
    qInstallMessageHandler(previous);
    // Line breaks and tabs of the statement are traced as single spaces.
    EXPECT_TRUE(traced.startsWith(u"select :qid_api_password, :qid_auth_token, :title\n"_s));
    EXPECT_FALSE(traced.contains(u"secret"_s));
#ifndef NDEBUG
    // Values of other parameters appear in debug builds only.
    EXPECT_TRUE(traced.contains(u"\n[:title] Talk\n"_s));
#else
    EXPECT_FALSE(traced.contains(u"Talk"_s));
#endif
}

TEST(DatabaseAccessor, readsNoDateWhereThereIsNone)
{
    EXPECT_EQ(DatabaseAccessor::getDateValue(nullptr), std::nullopt);
    // Read as UTC, in milliseconds: two seconds before 1 March 2020, which begins at
    // 1583020800000.
    EXPECT_EQ(DatabaseAccessor::getDateValue("2020-02-29 23:59:58"), Date{1583020798000.0});
    EXPECT_EQ(DatabaseAccessor::getDateFromString({}), std::nullopt);
}

}  // namespace
}  // namespace aulivo
