/*
 * Reads a file from disk at each call, keeping only its path, so size and content can differ if
 * the file changes in between.
 */
#include "runtime/http/LocalFile.h"

#include <QFile>
#include <QFileInfo>

#include "runtime/object/Error.h"

namespace aulivo {

LocalFile::LocalFile(QString path) : _path(std::move(path)) {}

QString LocalFile::name() const
{
    return QFileInfo(_path).fileName();
}

qint64 LocalFile::size() const
{
    // A folder or a missing file throws here instead of passing for a size.
    const QFileInfo file(_path);
    if (!file.isFile() || !file.isReadable())
        throw Error(QStringLiteral("\"%1\" cannot be read").arg(name()));
    return file.size();
}

QByteArray LocalFile::content() const
{
    QFile file(_path);
    if (!file.open(QIODevice::ReadOnly))
        throw Error(QStringLiteral("\"%1\" cannot be read: %2").arg(name(), file.errorString()));
    const QByteArray bytes = file.readAll();
    // readAll has no error result of its own; without this check a file cut short would pass as
    // whole.
    if (file.error() != QFile::NoError)
        throw Error(QStringLiteral("\"%1\" cannot be read: %2").arg(name(), file.errorString()));
    return bytes;
}

}  // namespace aulivo
