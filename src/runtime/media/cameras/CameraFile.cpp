/*
 * Opens a camera's device file, puts ioctl calls to it and turns refusals into an Error with the
 * system's words.
 */
#include "runtime/media/cameras/CameraFile.h"

#include <fcntl.h>
#include <sys/ioctl.h>
#include <unistd.h>

#include <QFile>
#include <cerrno>

#include "runtime/object/Error.h"

namespace aulivo {

CameraFile::CameraFile(QString path)
    : _path(std::move(path)), _number(::open(QFile::encodeName(_path).constData(), O_RDWR | O_NONBLOCK | O_CLOEXEC))
{
    if (_number < 0)
        fail();
}

CameraFile::~CameraFile()
{
    ::close(_number);
}

void CameraFile::fail() const
{
    throw Error(_path + u": "_s + qt_error_string(errno));
}

bool CameraFile::call(unsigned long request, void* terms) const
{
    int result = 0;
    // A signal can break off the call before it is done; it is then put again.
    do {
        result = ::ioctl(_number, request, terms);
    } while (result < 0 && errno == EINTR);
    return result >= 0;
}

}  // namespace aulivo
