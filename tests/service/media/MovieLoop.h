#pragma once

#include <optional>

#include "runtime/object/Object.h"
#include "runtime/rtmp/RtmpMessage.h"
#include "service/media/KeptMovie.h"
#include "service/rtmp/Recording.h"

namespace aulivo::service {

/// Plays a test movie again and again, as fast as it is meant to be seen, as long as it lives.
class MovieLoop final : public Object {
public:
    using Receiver = std::function<void(const RtmpMessage& message)>;

    MovieLoop(TestMovie movie, Receiver receiver);

protected:
    void initialize() override;

private:
    void begin();
    void sendWhatIsDue();

    KeptMovie _movie;
    Receiver _receiver;
    std::optional<Recording> _recording;  // once it is made
    std::size_t _next = 0;
    double _beganMs = 0;
    double _shiftMs = 0;  // from the recording's times to those of the stream
};

}  // namespace aulivo::service
