#pragma once

#include <QProcess>

#include "service/media/TestMovie.h"

namespace aulivo::service {

/// Somebody's camera and microphone: publishes a test movie at an address until it ends.
class Camera {
public:
    Camera(const TestMovie& movie, const QString& uri);
    ~Camera();
    Camera(const Camera&) = delete;
    Camera& operator=(const Camera&) = delete;

private:
    QProcess _ffmpeg;
};

}  // namespace aulivo::service
