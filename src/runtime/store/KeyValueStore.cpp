/*
 * Keeps a record of values in memory and mirrors it in one JSON file. The constructor reads the
 * file if it exists, `value` answers from memory, and each `set` writes the whole record anew.
 * Values are copied deeply on the way in and out, so that callers cannot change the record behind
 * the file's back.
 */
#include "runtime/store/KeyValueStore.h"

#include <QFile>
#include <QSaveFile>

#include "runtime/encoding/Json.h"
#include "runtime/files/Folders.h"
#include "runtime/object/Error.h"

namespace aulivo {

KeyValueStore::KeyValueStore(const QString& name) : _path(folders::storage() + u'/' + name + ".json")
{
    if (QFile::exists(_path))
        read();
}

Value KeyValueStore::value(const QString& key) const
{
    return _values[key].deepCopy();
}

void KeyValueStore::set(const QString& key, const Value& value)
{
    // Comes before the write: if that throws, the value stays in memory and the next successful
    // `set` saves it too.
    _values.set(key, value.deepCopy());
    write();
}

void KeyValueStore::read()
{
    QFile file(_path);
    if (!file.open(QFile::ReadOnly))
        throw Error(QStringLiteral("The settings cannot be read: %1").arg(file.errorString()));
    try {
        _values = json::parse(QString::fromUtf8(file.readAll()));
        if (!_values.isRecord())
            throw Error(QStringLiteral("There is no record in it"));
    } catch (const Error& error) {
        // Put aside, so that the next attempt begins afresh.
        const QString aside = _path + ".damaged";
        // `rename` does not overwrite, so an older damaged file has to go first.
        QFile::remove(aside);
        file.rename(aside);
        throw Error(QStringLiteral("The settings are damaged: %1").arg(error.message()));
    }
}

void KeyValueStore::write() const
{
    // Replaces the old file only once the new one is whole and on disk.
    QSaveFile file(_path);
    const bool isWritten =
        file.open(QFile::WriteOnly) && file.write(json::write(_values).toUtf8()) >= 0 && file.commit();
    if (!isWritten)
        throw Error(QStringLiteral("The settings cannot be saved: %1").arg(file.errorString()));
}

}  // namespace aulivo
