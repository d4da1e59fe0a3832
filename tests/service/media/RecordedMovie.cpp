#include "service/media/RecordedMovie.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QDir>
#include <QFile>

#include "runtime/object/UncaughtErrors.h"
#include "service/rtmp/RtmpApplication.h"

namespace aulivo::service {

RecordedMovie::RecordedMovie(RtmpApplication& server, QString name, TestMovie movie)
    : _server(server), _name(std::move(name)), _movie(std::move(movie))
{
    QObject::connect(&_ffmpeg, &QProcess::finished, &_ffmpeg,
                     [this] { UncaughtErrors::guard([this] { finished(); }); });
}

RecordedMovie::~RecordedMovie()
{
    _ffmpeg.disconnect();
    _ffmpeg.kill();
    _ffmpeg.waitForFinished();
}

void RecordedMovie::make(std::function<void()> whenReady)
{
    _whenReady = std::move(whenReady);
    if (_server.recording(_name) || QFile::exists(keptFile()))
        finished();
    else if (_ffmpeg.state() == QProcess::NotRunning)
        _ffmpeg.start("ffmpeg", _movie.saveTo(unfinishedFile()));
}

void RecordedMovie::finished()
{
    if (_ffmpeg.exitStatus() == QProcess::NormalExit && _ffmpeg.exitCode() == 0)
        QFile::rename(unfinishedFile(), keptFile());
    QFile::remove(unfinishedFile());
    if (!_server.recording(_name))
        _server.setRecording(_name, keptFile());
    if (_whenReady)
        _whenReady();
}

QString RecordedMovie::keptFile() const
{
    QDir folder(QDir::temp().filePath("aulivo-movies"));
    folder.mkpath(".");
    const auto content = _movie.saveTo({}).join(u' ').toUtf8();
    return folder.filePath(QString::fromLatin1(QCryptographicHash::hash(content, QCryptographicHash::Sha1).toHex()));
}

QString RecordedMovie::unfinishedFile() const
{
    return u"%1.%2.%3"_s.arg(keptFile()).arg(QCoreApplication::applicationPid()).arg(quintptr(this));
}

}  // namespace aulivo::service
