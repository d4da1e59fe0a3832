#include "app/localData/PasscodeAmfUrlTableDataAccessor.h"

namespace aulivo {

void PasscodeAmfUrlTableDataAccessor::regist(const QString& url)
{
    const Database::Parameters parameters = {{":amf_url", url}};
    db.executeUpsert(
        SqlData(uR"(
        insert into passcode_amf_url (amf_url, regist_date, update_date)
        values (:amf_url, current_timestamp, current_timestamp))"_s,
                parameters),
        SqlData(u"update passcode_amf_url set update_date = current_timestamp where amf_url = :amf_url"_s, parameters));
}

QString PasscodeAmfUrlTableDataAccessor::getNewest()
{
    const auto rows = db.select(SqlData(u"select amf_url from passcode_amf_url order by update_date desc limit 1"_s));
    return rows.empty() ? u""_s : rows.front()["amf_url"].toText();
}

}  // namespace aulivo
