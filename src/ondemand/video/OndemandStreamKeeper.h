#pragma once

#include <cmath>
#include <optional>
#include <vector>

#include "ondemand/video/LineProbe.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class ConnectOndemandAction;
class ConnectOndemandErrorEvent;
class ConnectionKeeper;
class NetworkWatch;
class OndemandServerConnectionManager;
class OndemandTimelineManager;
class PlayStream;
class StatusEvent;

/// Keeps the streams of a recording and its clock together. Streams that were left behind are sent after the clock; on
/// a busy line it waits for them.
/// When the network has failed, the clock waits where the picture stopped, and the recording is connected anew as soon
/// as there is a way. While the server answers, a stream may be silent as long as it likes.
class OndemandStreamKeeper final : public Object {
public:
    using Streams = std::vector<std::shared_ptr<PlayStream>>;

    ~OndemandStreamKeeper() override;

    Callback<void(ConnectOndemandErrorEvent&)> onRefusal;  ///< the server doesn't let the viewer in again

    /// After a server has closed its connection, which is made anew if the network was to blame. False: it wasn't.
    [[nodiscard]] bool mendLoss();

protected:
    void initialize() override;

private:
    void look();
    void sendAfterClock();
    [[nodiscard]] bool isAnyLate(const Streams& streams) const;
    [[nodiscard]] bool isInDoubt(const Streams& streams);
    void stopWithPicture(bool isSilent);
    [[nodiscard]] bool hasStopped();
    void listenTo(const Streams& streams);
    void streamChanged(StatusEvent& event);
    void didAnswer(double askedAtMs);
    [[nodiscard]] double secondsOfSilence();

    void keepSource();
    void watchLine();
    void connect();
    void didConnect();
    void didNotConnect(ConnectOndemandErrorEvent& failure);

    std::shared_ptr<OndemandTimelineManager> _clock;
    std::shared_ptr<Timer> _timer = make<Timer>(250);
    std::optional<int> _stoppedAt;  // the clock's time when a picture stopped
    bool _needsReserve = true;      // over a busy line: nothing has played yet, or a stream has run dry
    double _suppliedAtMs = 0;       // when all streams last had enough for a while

    std::shared_ptr<NetworkWatch> _network;
    double _stuckAtMs = -INFINITY;                             // the line, last, or the network was away
    std::shared_ptr<OndemandServerConnectionManager> _source;  // of the streams
    std::shared_ptr<ConnectionKeeper> _keeper;                 // of its connection
    std::shared_ptr<LineProbe> _line;                          // from there
    std::shared_ptr<ConnectOndemandAction> _connecting;
};

}  // namespace aulivo
