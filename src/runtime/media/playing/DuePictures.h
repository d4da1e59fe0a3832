#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <vector>

#include "runtime/media/codecs/VideoDecoder.h"

namespace aulivo {

class PlayBuffer;
class ReceptionMeter;

/// The decoded pictures of a stream, which wait until its clock comes to their place.
/// The first one after a restart doesn't: it is shown as soon as it is there, since the stream may rest at its place.
class DuePictures {
public:
    using Picture = VideoDecoder::Picture;

    DuePictures(const PlayBuffer& buffer, ReceptionMeter& meter) : _buffer(buffer), _meter(meter) {}

    void restart();
    void add(std::vector<Picture> pictures);
    /// The one to show now; none: that which is seen. Those before it have missed their time.
    [[nodiscard]] std::shared_ptr<const VideoPicture> take(bool areAll);

    [[nodiscard]] bool areNone() const { return _pictures.empty(); }
    [[nodiscard]] bool awaitsFirst() const { return _awaitsFirst; }
    [[nodiscard]] std::optional<double> nextMs() const;  ///< on the clock

private:
    void leaveOutEarlier();
    [[nodiscard]] bool hasReachedItsPlace(bool areAll) const;

    const PlayBuffer& _buffer;
    ReceptionMeter& _meter;
    std::deque<Picture> _pictures;
    bool _awaitsFirst = true;
};

}  // namespace aulivo
