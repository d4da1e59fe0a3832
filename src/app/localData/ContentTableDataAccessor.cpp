#include "app/localData/ContentTableDataAccessor.h"

namespace aulivo {

void ContentTableDataAccessor::updateLastPlayTime(const QString& amfUrl, const QString& publicKey)
{
    const QString sql = u"update %1 set last_play_date = current_timestamp, update_date = current_timestamp"_s;
    db.executeUpdate(onContent(sql.arg(_table), amfUrl, publicKey));
}

std::optional<Date> ContentTableDataAccessor::getLastPlayDate(const QString& amfUrl, const QString& publicKey)
{
    const auto rows = db.select(onContent(u"select last_play_date from %1"_s.arg(_table), amfUrl, publicKey));
    return rows.empty() ? std::nullopt : DatabaseAccessor::getDateValue(rows.front()["last_play_date"]);
}

void ContentTableDataAccessor::deleteContent(const QString& amfUrl, const QString& publicKey)
{
    db.executeDelete(onContent(u"delete from %1"_s.arg(_table), amfUrl, publicKey));
}

SqlData ContentTableDataAccessor::onContent(const QString& sql, const QString& amfUrl, const QString& publicKey)
{
    return SqlData(sql + u" where public_key = :public_key and amf_url = :amf_url"_s,
                   {{":public_key", publicKey}, {":amf_url", amfUrl}});
}

}  // namespace aulivo
