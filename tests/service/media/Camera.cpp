#include "service/media/Camera.h"

#include <unistd.h>

namespace aulivo::service {

Camera::Camera(const TestMovie& movie, const QString& uri)
{
    _ffmpeg.setProcessChannelMode(QProcess::ForwardedChannels);
    _ffmpeg.setChildProcessModifier([] { setpgid(0, 0); });  // Ctrl+C is for this program alone
    QObject::connect(&_ffmpeg, &QProcess::finished, &_ffmpeg,
                     [uri] { qWarning("%s has ended.", qUtf8Printable(uri)); });
    _ffmpeg.start("ffmpeg", movie.publishTo(uri));
}

Camera::~Camera()
{
    _ffmpeg.disconnect();
    _ffmpeg.kill();
    _ffmpeg.waitForFinished();
}

}  // namespace aulivo::service
