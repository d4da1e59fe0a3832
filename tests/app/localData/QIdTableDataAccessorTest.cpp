/*
 * Checks how single and multiple columns of the account table are read and written, on an
 * in-memory database whose schema is created afresh for each test. The accessor works on one row,
 * and the tests reach past it with plain SQL to add or delete rows.
 */
#include "app/localData/QIdTableDataAccessor.h"

#include <gtest/gtest.h>

#include "app/database/SeminarDatabaseSchemaManager.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

class QIdTableDataAccessorTest : public ::testing::Test {
protected:
    QIdTableDataAccessorTest()
    {
        db.connnect(":memory:");
        SeminarDatabaseSchemaManager(db).updateSchema();
    }

    DatabaseAccessor db;
    QIdTableDataAccessor table{db};
};

// The row with the lowest id counts: once row 1 is gone, the second takes its place.
TEST_F(QIdTableDataAccessorTest, writesToTheFirstRow)
{
    db.execute(SqlData("insert into q_id (quazel_id) values ('second')"));
    table.registQuazelId("first");
    EXPECT_EQ(table.selectQuazelId(), u"first"_s);
    db.execute(SqlData("delete from q_id where id = 1"));
    EXPECT_EQ(table.selectQuazelId(), u"second"_s);
}

TEST_F(QIdTableDataAccessorTest, readsAsEmptyTextsWithoutARow)
{
    db.execute(SqlData("delete from q_id"));
    // Without a row this write has nothing to update; it must neither fail nor insert one, as the
    // id of 0 shows.
    table.registQuazelId("nobody");
    const QidEntity entity = table.selectAllColumns();
    EXPECT_EQ(entity.id(), 0);
    EXPECT_TRUE(entity.quazelId.isEmpty() && !entity.quazelId.isNull());
    EXPECT_TRUE(entity.qidContractsObject().isNothing());
}

TEST_F(QIdTableDataAccessorTest, takesNoOtherNamesThanItsColumns)
{
    table.registQuazelId("me");
    // Spliced into an update, this name would also set quazel_id to 'you', so it has to be refused
    // before anything is written.
    const QString hostile = "quazel_id = 'you', qid_api_url";
    EXPECT_THROW(table.registMultiColumn({{hostile, "x"}}), Error);
    EXPECT_THROW((void)table.selectMultiColumn({"(select 1)"}), Error);
    EXPECT_EQ(table.selectQuazelId(), u"me"_s);
}

}  // namespace
}  // namespace aulivo
