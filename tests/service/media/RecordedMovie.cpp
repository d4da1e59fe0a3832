#include "service/media/RecordedMovie.h"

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
    if (_server.recording(_name))
        finished();
    else if (_ffmpeg.state() == QProcess::NotRunning)
        _ffmpeg.start("ffmpeg", _movie.saveTo(_folder.filePath("movie")));
}

void RecordedMovie::finished()
{
    if (!_server.recording(_name))
        _server.setRecording(_name, _folder.filePath("movie"));
    if (_whenReady)
        _whenReady();
}

}  // namespace aulivo::service
