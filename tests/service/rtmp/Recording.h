#pragma once

#include <vector>

#include "runtime/rtmp/RtmpMessage.h"

namespace aulivo::service {

/// An FLV file as a server plays it.
class Recording {
public:
    explicit Recording(const QString& flvFile);  ///< throws Error when it cannot be read

    [[nodiscard]] const std::vector<RtmpMessage>& messages() const { return _messages; }
    [[nodiscard]] double durationMs() const;

    /// Where to start so that the picture at that time can be shown: the last key frame until then.
    [[nodiscard]] std::size_t indexAt(double ms) const;
    /// The first key frame from that time on; the end when there is none.
    [[nodiscard]] std::size_t nextKeyFrame(double ms) const;
    /// What a player must have had before the message at that place: the file's description, its decoders' settings.
    [[nodiscard]] std::vector<RtmpMessage> neededBefore(std::size_t index) const;

private:
    [[nodiscard]] bool startsPicture(const RtmpMessage& message) const;

    std::vector<RtmpMessage> _messages;
    bool _hasVideo = false;
};

}  // namespace aulivo::service
