/*
 * Enters the movie's file among the server's recordings once it exists, unless the name is taken
 * already, and then tells the caller.
 */
#include "service/media/RecordedMovie.h"

#include "service/rtmp/RtmpApplication.h"

namespace aulivo::service {

RecordedMovie::RecordedMovie(RtmpApplication& server, QString name, TestMovie movie)
    : _server(server), _name(std::move(name)), _movie(std::move(movie))
{
}

void RecordedMovie::make(const std::function<void()>& whenReady)
{
    _movie.make([this, whenReady] {
        if (!_server.recording(_name))
            _server.setRecording(_name, _movie.file());
        whenReady();
    });
}

}  // namespace aulivo::service
