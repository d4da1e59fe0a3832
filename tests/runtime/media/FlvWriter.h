#pragma once

#include "runtime/rtmp/RtmpMessage.h"

class QIODevice;

namespace aulivo::testing {

/// Writes sound, picture and data messages into an FLV file.
class FlvWriter {
public:
    explicit FlvWriter(QIODevice& file);

    void write(const RtmpMessage& message);

private:
    QIODevice& _file;
};

}  // namespace aulivo::testing
