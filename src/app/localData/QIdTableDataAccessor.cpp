/*
 * Builds the statements for the settings row out of column names. Values are bound as parameters,
 * but names go into the text of the statement, so requireColumn checks them before anything runs.
 * Reading and writing share the same condition and so meet the same row.
 */
#include "app/localData/QIdTableDataAccessor.h"

#include "runtime/object/Error.h"

namespace aulivo {
namespace {

// Takes the lowest id, so one row is used even if there were several. In an empty table nothing
// matches, and an update then stores nothing.
const QString ofTargetRow = QStringLiteral(" where id = (select min(id) from q_id)");

/// Names become part of statements.
void requireColumn(const QString& name)
{
    if (!QidEntity::columns().contains(name))
        throw Error(u"The table %1 has no column \"%2\""_s.arg(QidEntity::TBL_NAME, name));
}

}  // namespace

// Needs at least one column, since SQL allows no empty set list. The column quazel_id, for
// example, becomes "quazel_id = :quazel_id".
void QIdTableDataAccessor::registMultiColumn(const std::vector<Value::Entry>& columns)
{
    SqlData data;
    QStringList assignments;
    // The names are checked before the statement is run, so one unknown name leaves the whole row
    // unchanged.
    for (const auto& [name, value] : columns) {
        requireColumn(name);
        assignments += name + u" = :"_s + name;
        data.addParameter(u':' + name, value);
    }
    data.sql = u"update "_s + QidEntity::TBL_NAME + u" set "_s + assignments.join(u", "_s) + ofTargetRow;
    db.executeUpdate(data);
}

void QIdTableDataAccessor::registMulti(const QidEntity& entity)
{
    // One statement for all six, so they change together or not at all.
    registMultiColumn({
        {QidEntity::KEY_LIVE_AMF_URL, columnOf(entity.liveAmfUrl)},
        {QidEntity::KEY_ONDEMAND_AMF_URL, columnOf(entity.ondemandAmfUrl)},
        {QidEntity::KEY_QID_API_URL, columnOf(entity.qidApiUrl)},
        {QidEntity::KEY_PORTAL_API_URL, columnOf(entity.portalApiUrl)},
        {QidEntity::KEY_QID_CONSUMER_KEY, columnOf(entity.qidConsumerKey)},
        {QidEntity::KEY_QID_API_PASSWORD, columnOf(entity.qidApiPassword)},
    });
}

Value QIdTableDataAccessor::selectMultiColumn(const QStringList& columns)
{
    std::ranges::for_each(columns, requireColumn);
    const QString sql = u"select "_s + columns.join(u", "_s) + u" from "_s + QidEntity::TBL_NAME + ofTargetRow;
    const auto rows = db.select(SqlData(sql));
    if (!rows.empty())
        return rows.front();
    Value row = Value::record();
    for (const QString& column : columns)
        row.set(column, "");
    return row;
}

}  // namespace aulivo
