#pragma once

#include <QSize>

#include "runtime/http/HttpLimits.h"

namespace aulivo {

/// How much of a picture is wanted.
struct PictureLimits {
    QSize size;                                ///< as large as it is ever shown; none: it keeps all its pixels
    qint64 bytes = HttpLimits::picture.bytes;  ///< of its file; a longer one is none
};

}  // namespace aulivo
