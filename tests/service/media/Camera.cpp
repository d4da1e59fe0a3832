/*
 * Keeps the stream on the air for as long as the object lives, and meanwhile feeds it a looping
 * movie, if there is one.
 */
#include "service/media/Camera.h"

#include "service/rtmp/LiveStream.h"

namespace aulivo::service {

Camera::Camera(const TestMovie& movie, LiveStream& stream) : _stream(stream)
{
    _stream.goOnAir();
    if (movie.videoCodec.isEmpty() && movie.audioCodec.isEmpty())
        return;
    _movie = make<MovieLoop>(movie, [&stream](const RtmpMessage& message) { stream.send(message); });
}

Camera::~Camera()
{
    _stream.goOffAir();
}

}  // namespace aulivo::service
