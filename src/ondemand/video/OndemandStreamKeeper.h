#pragma once

#include <cmath>
#include <optional>

#include "runtime/time/Timer.h"

namespace aulivo {

class ConnectOndemandAction;
class ConnectOndemandErrorEvent;
class ConnectionKeeper;
class NetworkWatch;
class OndemandServerConnectionManager;
class OndemandTimelineManager;
class StatusEvent;

/// Keeps the streams of a recording and its clock together. Streams that were left behind are sent after the clock; on
/// a busy line it waits for them.
/// When the network has failed, the clock waits where the picture stopped, and the recording is connected anew as soon
/// as there is a way. While the server answers, a stream may be silent as long as it likes.
class OndemandStreamKeeper final : public Object {
public:
    ~OndemandStreamKeeper() override;

    Callback<void(ConnectOndemandErrorEvent&)> onRefusal;  ///< the server doesn't let the viewer in again

    /// After a server has closed its connection, which is made anew if the network was to blame. False: it wasn't.
    [[nodiscard]] bool mendLoss();

protected:
    void initialize() override;

private:
    void look();
    [[nodiscard]] bool hasStopped();
    void streamChanged(StatusEvent& event);
    void ask();
    void didAnswer();
    [[nodiscard]] bool isLineBusy() const;

    [[nodiscard]] double secondsOfSilence();
    void keepSource();
    void connect();
    void didConnect();
    void didNotConnect(ConnectOndemandErrorEvent& failure);

    std::shared_ptr<OndemandTimelineManager> _clock;
    std::shared_ptr<Timer> _timer = make<Timer>(250);
    std::optional<int> _stoppedAt;  // the clock's time when a picture stopped
    bool _hasRunDry = false;        // a stream, which is still waited for
    double _suppliedAtMs = 0;       // when all streams last had enough for a while

    std::shared_ptr<NetworkWatch> _network;
    double _stuckAtMs = -INFINITY;                             // the line, last, or the network was away
    std::shared_ptr<OndemandServerConnectionManager> _source;  // of the streams
    std::shared_ptr<ConnectionKeeper> _keeper;                 // of its connection
    bool _isAsked = false;                                     // the server, whether it is there
    double _askedAtMs = 0;                                     // last
    double _answerTookMs = 0;                                  // the last one
    bool _hasAnswered = false;                                 // some servers never do
    std::shared_ptr<ConnectOndemandAction> _connecting;
};

}  // namespace aulivo
