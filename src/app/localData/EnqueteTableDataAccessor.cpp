#include "app/localData/EnqueteTableDataAccessor.h"

namespace aulivo {

void EnqueteTableDataAccessor::registAnsweredEnquete(const QString& amfUrl, int enqueteId)
{
    db.executeInsert(
        SqlData(uR"(
        insert into enquete (enquete_id, amf_url, regist_date, update_date)
        values (:enquete_id, :amf_url, current_timestamp, current_timestamp))"_s,
                {{":enquete_id", enqueteId}, {":amf_url", amfUrl}}));
}

bool EnqueteTableDataAccessor::isAnsweredEnquete(const QString& amfUrl, int enqueteId)
{
    const auto rows =
        db.select(SqlData(u"select id from enquete where enquete_id = :enquete_id and amf_url = :amf_url"_s,
                          {{":enquete_id", enqueteId}, {":amf_url", amfUrl}}));
    return !rows.empty();
}

}  // namespace aulivo
