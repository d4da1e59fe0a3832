#pragma once

#include "runtime/rtmp/RtmpMessage.h"
#include "service/media/TestMovie.h"

namespace aulivo::testing {

/// Two seconds of a small test movie, as its messages travel on a connection. Made once for all tests of a run.
[[nodiscard]] const std::vector<RtmpMessage>& testMedia(const QString& videoCodec, const QString& audioCodec,
                                                        int sampleRate = 44'100, const QStringList& options = {});

/// What ffprobe finds when the messages are written into a file: the given entries, with commas between them.
[[nodiscard]] std::string probe(const std::vector<RtmpMessage>& messages, const QString& entries);

}  // namespace aulivo::testing
