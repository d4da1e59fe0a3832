/*
 * Keeps the servers in a table and finds the newest by its update_date, which regist sets.
 */
#include "app/localData/PasscodeAmfUrlTableDataAccessor.h"

namespace aulivo {
namespace {

/// Now, but after all others: clocks are set back at times.
const QString newest = QStringLiteral(
    "max(current_timestamp, coalesce((select datetime(max(update_date), '+1 second') "
    "from passcode_amf_url where amf_url <> :amf_url), ''))");

}  // namespace

// With the clock at 10:00:00 and another server stored at 10:05:00, this one gets 10:05:01 and
// still comes first. Its own old date is left out of the comparison.
void PasscodeAmfUrlTableDataAccessor::regist(const QString& url)
{
    const Database::Parameters parameters = {{":amf_url", url}};
    db.executeUpsert(
        SqlData(u"insert into passcode_amf_url (amf_url, regist_date, update_date) "
                u"values (:amf_url, current_timestamp, %1)"_s.arg(newest),
                parameters),
        SqlData(u"update passcode_amf_url set update_date = %1 where amf_url = :amf_url"_s.arg(newest), parameters));
}

QString PasscodeAmfUrlTableDataAccessor::getNewest()
{
    // The dates are texts with the year first, so their text order is their order in time.
    const auto rows = db.select(SqlData(u"select amf_url from passcode_amf_url order by update_date desc limit 1"_s));
    return rows.empty() ? u""_s : rows.front()["amf_url"].toText();
}

}  // namespace aulivo
