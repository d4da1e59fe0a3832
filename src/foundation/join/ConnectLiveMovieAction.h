#pragma once

#include "net/ConnectServerAction.h"
#include "net/ProtocolData.h"
#include "runtime/time/Patience.h"

namespace aulivo {

/// Connects the movie server. Each run tries all ways to it, one after another, first the one that led there last time,
/// and ends with a ConnectLiveEvent "didConnectCompleteOnMovieServer" or a ConnectLiveErrorEvent
/// "didConnectErrorOnMovieServer". Posts notifications, too.
class ConnectLiveMovieAction final : public EventSource {
public:
    static constexpr double TIMEOUT_MILLISEC = 5000;  ///< for each way, from the last that came over it

    void run();  ///< ignored while it runs
    [[nodiscard]] bool running() const { return _running; }
    void destroy();  ///< nothing more is tried or told

protected:
    void initialize() override;

private:
    void connect();
    void connected();
    void failed(std::uint32_t reason);
    void timedOut();

    bool _running = false;
    std::vector<ProtocolData> _ways;  // the next one first
    std::size_t _untried = 0;         // of them in this run
    std::shared_ptr<ConnectServerAction> _connector = make<ConnectServerAction>();
    std::shared_ptr<Patience> _patience;
    std::shared_ptr<Timer> _retry = make<Timer>(1, 1);
};

}  // namespace aulivo
