#pragma once

#include "net/ConnectionKeeper.h"

namespace aulivo {

/// Decides whether the network is away or back, for one session, live or recorded. Looks after the keepers of the
/// session's connections: when one hangs, the others are asked whether they are still there. A client that was asleep
/// was without a network, too, but need not read of it.
class NetworkWatch final : public Object {
public:
    Callback<void()> onTurn;  ///< the user should know: something vital is away, or all is back

    /// `connect` begins one attempt, in place of whatever hangs. The keeper's owner tells it how that ended.
    [[nodiscard]] std::shared_ptr<ConnectionKeeper> keep(const std::shared_ptr<ServerConnectionManager>& server,
                                                         const Callback<void()>& connect);
    void doubt();          ///< somebody has been silent for too long
    void forgetAnswers();  ///< who is silent for long is asked again
    void connectNow();     ///< whatever is lost or silent, as the user wishes

    [[nodiscard]] bool isThere() const { return _isThere; }
    [[nodiscard]] bool wasAsleep() const;  ///< until a moment ago, as the machine or this process was
    [[nodiscard]] bool explainsLossOf(const ServerConnectionManager& server);
    [[nodiscard]] bool holdsUpNews() const;    ///< even a short break does, and for longer than it lasts
    [[nodiscard]] bool mayHoldUpNews() const;  ///< or nobody had anything to say

protected:
    void initialize() override;

private:
    [[nodiscard]] std::vector<std::shared_ptr<ConnectionKeeper>> keepers();
    [[nodiscard]] double heardAtMs();     ///< anybody, the last time
    [[nodiscard]] bool wasQuiet() const;  ///< a moment ago: nobody had been heard for a while
    void foundWay();
    void look();

    std::vector<std::weak_ptr<ConnectionKeeper>> _keepers;
    std::shared_ptr<Timer> _timer = make<Timer>(1000);
    bool _isThere = true;
    double _missedAtMs = 0;  // something vital
    double _quietAtMs = -1e6;
    double _silentAtMs = -1e6;
    double _brokenAtMs = -1e6;
    double _lookedAtMs = 0;
    double _awokeAtMs = -1e6;
};

}  // namespace aulivo
