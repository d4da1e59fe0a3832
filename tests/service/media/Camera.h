#pragma once

#include "service/media/MovieLoop.h"

namespace aulivo::service {

class LiveStream;

/// Somebody's camera and microphone: shows a test movie on a live stream until it ends. One without picture and sound
/// is only on the air.
class Camera {
public:
    Camera(const TestMovie& movie, LiveStream& stream);
    ~Camera();
    Camera(const Camera&) = delete;
    Camera& operator=(const Camera&) = delete;

    void rest() { _movie.reset(); }  ///< it stays on the air, and sends nothing more

private:
    LiveStream& _stream;
    std::shared_ptr<MovieLoop> _movie;
};

}  // namespace aulivo::service
