#pragma once

#include <memory>
#include <optional>

#include "runtime/time/Schedule.h"
#include "service/rtmp/LineShares.h"
#include "service/rtmp/Recording.h"
#include "service/rtmp/RecordingCustoms.h"

namespace aulivo::service {

class PeerStream;

/// Sends a recording to a client: as fast as it goes until the client's buffer is full, then as fast as it plays. Those
/// of one connection get equal shares of a line that is too slow for them.
class RecordingPlayer final : public Object {
public:
    using Source = std::shared_ptr<const Recording>;

    RecordingPlayer(PeerStream& stream, LineShares& shares, RecordingCustoms customs, bool repeats)
        : _stream(stream), _shares(shares), _customs(customs), _repeats(repeats)
    {
    }
    ~RecordingPlayer() override;

    void play(Source recording, double startMs, std::optional<double> lengthMs);
    void pause(bool paused);  ///< the client's buffer still gets filled
    void seek(double ms);     ///< also after the end
    void setBufferLength(double ms) { _bufferMs = ms; }
    [[nodiscard]] bool isLineFull() const;  ///< so much waits that it can't send on

    /// Goes over to the same programme in another quality, at a key frame: from that time on, or as soon as it can.
    void switchTo(Source recording, std::optional<double> atMs);
    void append(Source recording);  ///< plays it when the present one has ended

private:
    struct Successor {
        Source recording;
        std::size_t index = 0;
        std::optional<double> atMs;  ///< none: at the end
    };

    [[nodiscard]] double positionMs() const;
    void setPosition(double ms);
    void goTo(double ms);                                   ///< in the recording
    [[nodiscard]] std::optional<double> nextDueMs() const;  ///< none at the end
    void sendWhatIsDue();
    void sendNext();
    void takeOver();
    void finish();

    PeerStream& _stream;
    LineShares& _shares;  // of its connection
    const RecordingCustoms _customs;
    const bool _repeats;
    Source _recording;
    std::optional<Successor> _successor;
    std::size_t _next = 0;
    double _shiftMs = 0;  // from the recording's times to those of the stream
    double _endMs = 0;
    double _bufferMs = 100;
    double _findsItAt = 0;  // the place it was sent to last

    double _positionMs = 0;
    std::optional<double> _runningSince;  // none while paused
    Schedule::Ticket _ticket = 0;
};

}  // namespace aulivo::service
