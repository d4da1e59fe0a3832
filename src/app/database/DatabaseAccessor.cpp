#include "app/database/DatabaseAccessor.h"

#include <QDateTime>
#include <QDebug>

#include "runtime/store/DatabaseError.h"

namespace aulivo {
namespace {

Date dateOf(const QDateTime& moment)
{
    return {static_cast<double>(moment.toMSecsSinceEpoch())};
}

void trace(const SqlData& data)
{
    QString statement = data.sql;
    qDebug().noquote() << statement.replace(u'\n', u' ').replace(u'\t', u' ');
#ifndef NDEBUG  // the values tell who people are and what they watch
    static const QStringList credentials = {u":qid_api_password"_s, u":qid_auth_token"_s};
    for (const auto& [name, value] : data.parameters())
        qDebug().noquote() << u"[%1] %2"_s.arg(name, credentials.contains(name) ? u"***"_s : value.toText());
#endif
}

}  // namespace

void DatabaseAccessor::connnect(const QString& file, const QString& encryptKey)
{
    _database.open(file, encryptKey.toUtf8());
}

std::vector<Value> DatabaseAccessor::execute(const SqlData& data)
{
    trace(data);
    return _database.execute(data.sql, data.parameters());
}

void DatabaseAccessor::executeUpsert(const SqlData& insertData, const SqlData& updateData)
{
    try {
        executeInsert(insertData);
    } catch (const DatabaseError& error) {
        if (error.detailCode() != DatabaseError::uniqueConstraint)
            throw;
        executeUpdate(updateData);
    }
}

std::optional<Date> DatabaseAccessor::getDateValue(const Value& timeStamp)
{
    const QDateTime moment = QDateTime::fromString(timeStamp.toText() + u'Z', Qt::ISODateWithMs);
    if (!moment.isValid())
        return std::nullopt;
    return dateOf(moment);
}

std::optional<Date> DatabaseAccessor::getDateFromString(const QString& text)
{
    const QDate day = QDate::fromString(text, u"yyyy/MM/dd"_s);
    if (!day.isValid())
        return std::nullopt;
    return dateOf(day.startOfDay());
}

}  // namespace aulivo
