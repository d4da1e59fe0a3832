/*
 * Stores recordings in the table ondemand and builds the history from that table and the
 * documents. A row is identified by public key and gateway together. updateContent creates or
 * refreshes it, while the resume position can only be written to a row that is already there. Rows
 * of the history pass through contentOf, which chooses the class of each content by the kind that
 * the query put in.
 */
#include "app/localData/OndemandTableDataAccessor.h"

#include "app/localData/DocumentData.h"
#include "runtime/value/Numbers.h"

namespace aulivo {
namespace {

// Has to agree with the literal 1 that the history query selects as kind for recordings. Documents
// carry 2 there.
constexpr int ondemandKind = 1;

}  // namespace

void OndemandTableDataAccessor::updateContent(const localData::OndemandData& data)
{
    // Both statements below use all six parameters, so one set serves insert and update alike.
    const Database::Parameters parameters = {
        {":title", data.title},
        {":description", data.description},
        {":total_duration_second", data.totalDurationSecond},
        {":public_key", data.publicKey},
        {":amf_url", data.amfURL},
        {":is_history", data.isHistory},
    };
    // The case expression keeps a listed recording listed: stored 1 and new 0 stays 1, stored 0
    // and new 1 becomes 1, and only 0 with 0 stays 0. The update leaves regist_date alone, so it
    // keeps the time of the insert, and neither statement touches last_play_date.
    db.executeUpsert(SqlData(uR"(
        insert into ondemand (title, description, total_duration_second, public_key, amf_url, is_history,
                              regist_date, update_date)
        values (:title, :description, :total_duration_second, :public_key, :amf_url, :is_history,
                current_timestamp, current_timestamp))"_s,
                             parameters),
                     SqlData(uR"(
        update ondemand
        set title = :title, description = :description, total_duration_second = :total_duration_second,
            is_history = case is_history when 1 then 1 else :is_history end, update_date = current_timestamp
        where public_key = :public_key and amf_url = :amf_url)"_s,
                             parameters));
}

std::vector<std::shared_ptr<LocalContentData>> OndemandTableDataAccessor::getContenstList(int limitCount)
{
    // SQLite takes a negative limit as no limit, while 0 would return no rows at all. A limitCount
    // of 0 or less therefore becomes -1, and 20 stays 20.
    constexpr int unlimited = -1;
    // The two halves must list their columns in the same order, hence the null where a document
    // has no duration; the names come from the first half. Sorting uses the full time and not the
    // day, so contents played on the same day keep their order. One that was never played has null
    // there, which SQLite sorts last when descending. The union drops equal rows, but the
    // differing kind keeps a recording and a document from being merged.
    const auto rows =
        db.select(SqlData(uR"(
        select 1 as kind, title, description, total_duration_second, public_key, amf_url,
               strftime('%Y/%m/%d', last_play_date, 'localtime') as last_play_day, last_play_date
        from ondemand where is_history = 1
        union
        select 2, title, description, null, public_key, amf_url,
               strftime('%Y/%m/%d', last_play_date, 'localtime'), last_play_date
        from document
        order by last_play_date desc limit :limit)"_s,
                          {{":limit", limitCount > 0 ? limitCount : unlimited}}));
    std::vector<std::shared_ptr<LocalContentData>> contents;
    std::ranges::transform(rows, std::back_inserter(contents), contentOf);
    return contents;
}

std::shared_ptr<LocalContentData> OndemandTableDataAccessor::contentOf(const Value& row)
{
    const QString title = textOf(row["title"]);
    const QString description = textOf(row["description"]);
    const QString publicKey = textOf(row["public_key"]);
    const QString amfUrl = textOf(row["amf_url"]);
    // Carries only the local day. The time of day is not needed any more, as the query has already
    // put the rows in order.
    const auto lastPlayDate = DatabaseAccessor::getDateFromString(textOf(row["last_play_day"]));
    if (row["kind"] != ondemandKind)
        return make<localData::DocumentData>(title, description, publicKey, amfUrl, lastPlayDate);
    // The history flag is left at its default of 1, which is right because the query takes only
    // recordings with is_history = 1.
    return make<localData::OndemandData>(title, description, publicKey, amfUrl, row["total_duration_second"].toInt32(),
                                         lastPlayDate);
}

void OndemandTableDataAccessor::updateResumePosition(const QString& amfUrl, const QString& publicKey,
                                                     const OndemandStartPositionData& position)
{
    SqlData data =
        onContent(u"update ondemand set resume_scene = :scene, resume_second = :second"_s, amfUrl, publicKey);
    // The division here and the multiplication in getResumePosition belong together: 12000
    // milliseconds are stored as 12 and come back as 12000.
    data.addParameter(":scene", position.sceneIndex()).addParameter(":second", position.msecTime() / 1000);
    db.executeUpdate(data);
}

OndemandStartPositionData OndemandTableDataAccessor::getResumePosition(const QString& amfUrl, const QString& publicKey)
{
    const auto rows = db.select(onContent(u"select resume_scene, resume_second from ondemand"_s, amfUrl, publicKey));
    // Without a row an empty value takes its place, so that the conversions below need no case of
    // their own.
    const Value row = rows.empty() ? Value() : rows.front();
    return OndemandStartPositionData(row["resume_scene"].toInt32(),
                                     numbers::toInt32(row["resume_second"].toNumber() * 1000),
                                     OndemandStartPositionType::RESUME);
}

}  // namespace aulivo
