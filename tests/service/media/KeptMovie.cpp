/*
 * Has ffmpeg make a movie file once and lets later runs find it by its name. That name is a hash
 * of the ffmpeg arguments, so a changed movie gets another file. Ffmpeg writes to a file of this
 * object's own, and made renames it only after success, so that a half-written movie doesn't get
 * the final name.
 */
#include "service/media/KeptMovie.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QDir>
#include <QFile>
#include <QStandardPaths>
#include <QTemporaryDir>

#include "runtime/object/Error.h"
#include "runtime/object/UncaughtErrors.h"

namespace aulivo::service {
namespace {

QString folder()
{
    const QString kept = QStandardPaths::writableLocation(QStandardPaths::GenericCacheLocation) + u"/aulivo-movies"_s;
    if (QDir().mkpath(kept) && QFileInfo(kept).isWritable())
        return kept;
    static const QTemporaryDir untilTheEnd;
    return untilTheEnd.path();
}

/// The same for movies that look and sound the same.
QString keptFile(const TestMovie& movie)
{
    // The target stays blank, as the name can't depend on the path that is built from it.
    const auto content = movie.saveTo({}).join(u' ').toUtf8();
    const auto name = QCryptographicHash::hash(content, QCryptographicHash::Sha1).toHex();
    return folder() + u'/' + QString::fromLatin1(name);
}

}  // namespace

KeptMovie::KeptMovie(TestMovie movie)
    : _movie(std::move(movie)),
      _file(keptFile(_movie)),
      _unfinishedFile(u"%1.%2.%3"_s.arg(_file).arg(QCoreApplication::applicationPid()).arg(quintptr(this)))
{
    QObject::connect(&_ffmpeg, &QProcess::finished, &_ffmpeg, [this] { UncaughtErrors::guard([this] { made(); }); });
    QObject::connect(&_ffmpeg, &QProcess::errorOccurred, &_ffmpeg, [this] {
        UncaughtErrors::report(
            std::make_exception_ptr(Error(u"ffmpeg makes no test movie: "_s + _ffmpeg.errorString())));
    });
}

KeptMovie::~KeptMovie()
{
    // Comes first, since the kill would otherwise reach the handlers as an error.
    _ffmpeg.disconnect();
    _ffmpeg.kill();
    _ffmpeg.waitForFinished();
    QFile::remove(_unfinishedFile);
}

void KeptMovie::make(std::function<void()> whenReady)
{
    _whenReady = std::move(whenReady);
    if (QFile::exists(_file))
        return _whenReady();
    // While ffmpeg runs, a further call only replaces the callback.
    if (_ffmpeg.state() != QProcess::NotRunning)
        return;
    _ffmpeg.start("ffmpeg", _movie.saveTo(_unfinishedFile));
}

void KeptMovie::made()
{
    if (_ffmpeg.exitStatus() == QProcess::NormalExit && _ffmpeg.exitCode() == 0)
        QFile::rename(_unfinishedFile, _file);  // unless somebody else was faster
    // Looks for the file and not at the rename's result, as rename refuses to overwrite what
    // another process has put there.
    if (!QFile::exists(_file))
        throw Error(u"ffmpeg makes no test movie: "_s + QString::fromUtf8(_ffmpeg.readAllStandardError()));
    _whenReady();
}

}  // namespace aulivo::service
