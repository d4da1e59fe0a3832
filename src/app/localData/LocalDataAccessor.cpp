#include "app/localData/LocalDataAccessor.h"

#include <QDir>
#include <QFile>

#include "app/database/SeminarDatabaseSchemaManager.h"
#include "core/DebugTrace.h"
#include "runtime/files/Folders.h"
#include "runtime/store/DatabaseError.h"

namespace aulivo {
namespace {

const QString journalSuffix = QStringLiteral("-journal");

QString freeNameBeside(const QString& file)
{
    for (int number = 1;; ++number) {
        const QString name = u"%1.damaged%2"_s.arg(file).arg(number);
        if (!QFile::exists(name) && !QFile::exists(name + journalSuffix))
            return name;
    }
}

/// The journal goes first: alone beside a new file, it would be played back into it.
bool setAside(const QString& file)
{
    const QString name = freeNameBeside(file);
    const bool hasJournal = QFile::exists(file + journalSuffix);
    if (hasJournal && !QFile::rename(file + journalSuffix, name + journalSuffix))
        return false;
    if (!QFile::rename(file, name))
        return false;
    DebugTrace::sendLog(u"[LocalDataAccessor] The old file was kept as "_s + name);
    return true;
}

}  // namespace

LocalDataAccessor::Tables::Tables(DatabaseAccessor& db)
    : ondemand(db), document(db), enquete(db), passcodeAmfUrl(db), qId(db)
{
}

void LocalDataAccessor::init()
{
    if (_db.connected())
        return;
    const QString file = folders::storage() + u'/' + DATABASE_FILE_PATH;
    auto failure = open(file, ENCRYPT_KEY);
    // A new file is encrypted with a salt of its own. Another client may have made this one just after we had opened
    // it: only a second look knows that salt.
    if (failure && failure->isUnreadableFile())
        failure = open(file, ENCRYPT_KEY);
    if (failure && failure->isUnreadableFile() && setAside(file)) {
        takeUpEarlier(file);
        failure = open(file, ENCRYPT_KEY);
    }
    if (failure)
        failure = open(u":memory:"_s, {});
    if (failure)
        throw *failure;
    _tables.emplace(_db);
}

void LocalDataAccessor::takeUpEarlier(const QString& file)
{
    const QFileInfo missing(file);
    const auto newestFirst =
        missing.dir().entryInfoList({missing.fileName() + u".damaged*"_s}, QDir::Files, QDir::Time);
    for (const QFileInfo& kept : newestFirst) {
        if (kept.fileName().endsWith(journalSuffix) || open(kept.filePath(), ENCRYPT_KEY))
            continue;
        _db.close();
        if (QFile::rename(kept.filePath(), file))
            DebugTrace::sendLog(u"[LocalDataAccessor] This file is used again: "_s + kept.filePath());
        return;
    }
}

std::optional<DatabaseError> LocalDataAccessor::open(const QString& file, const QString& key)
{
    try {
        _db.connnect(file, key);
        SeminarDatabaseSchemaManager(_db).updateSchema();
        return std::nullopt;
    } catch (const DatabaseError& error) {
        _db.close();
        DebugTrace::sendLog(u"[LocalDataAccessor] %1 cannot be used: %2"_s.arg(file, error.message()));
        return error;
    }
}

void LocalDataAccessor::close()
{
    _tables.reset();
    _db.close();
}

LocalDataAccessor::Tables& LocalDataAccessor::tables()
{
    if (!_tables)
        throw Error(u"The local data are not open."_s);
    return *_tables;
}

void LocalDataAccessor::registMulti(const QString& liveAmfUrl, const QString& ondemandAmfUrl, const QString& qidApiUrl,
                                    const QString& portalApiUrl, const QString& qidConsumerKey,
                                    const QString& qidApiPassword)
{
    QidEntity entity;
    entity.liveAmfUrl = liveAmfUrl;
    entity.ondemandAmfUrl = ondemandAmfUrl;
    entity.qidApiUrl = qidApiUrl;
    entity.portalApiUrl = portalApiUrl;
    entity.qidConsumerKey = qidConsumerKey;
    entity.qidApiPassword = qidApiPassword;
    tables().qId.registMulti(entity);
}

}  // namespace aulivo
