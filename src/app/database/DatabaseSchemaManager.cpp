#include "app/database/DatabaseSchemaManager.h"

#include "app/database/SchemaUpdateDataCollection.h"
#include "runtime/object/Error.h"

namespace aulivo {

void DatabaseSchemaManager::updateSchema()
{
    if (!_db.connected())
        throw Error(u" database connection is not opened."_s);
    SchemaUpdateDataCollection steps;
    for (const QString& sql : getUpdateHitories())
        steps.add(sql);
    const int version = currentVersion();
    for (const SchemaUpdateData& step : steps.datas()) {
        if (step.version > version)
            run(step);
    }
}

int DatabaseSchemaManager::currentVersion()
{
    _db.execute(SqlData(u"create table if not exists schema_version (current_version integer primary key)"_s));
    const auto rows = _db.select(SqlData(u"select current_version from schema_version"_s));
    if (!rows.empty())
        return rows.front()["current_version"].toInt32();
    _db.executeInsert(SqlData(
        u"insert into schema_version (current_version) select 0 where not exists (select * from schema_version)"_s));
    return 0;
}

void DatabaseSchemaManager::run(const SchemaUpdateData& step)
{
    // Both or neither: a step that was done but not counted could never be run again.
    _db.beginTransaction();
    try {
        if (currentVersion() < step.version) {  // else another process has come first
            _db.execute(SqlData(step.ddlSQL));
            _db.executeUpdate(
                SqlData(u"update schema_version set current_version = :version"_s, {{":version", step.version}}));
        }
        _db.commit();
    } catch (...) {
        _db.rollback();
        throw;
    }
}

}  // namespace aulivo
