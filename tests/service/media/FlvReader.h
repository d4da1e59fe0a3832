#pragma once

#include <optional>

#include "runtime/rtmp/RtmpMessage.h"

class QIODevice;

namespace aulivo::service {

/// Reads the sound, picture and data messages of an FLV file one after the other, as they travel on a connection.
class FlvReader {
public:
    explicit FlvReader(QIODevice& file);  ///< throws Error when it is no FLV file

    [[nodiscard]] std::optional<RtmpMessage> next();  ///< none at the end, also of a file that was cut off

private:
    QIODevice& _file;
};

}  // namespace aulivo::service
