#pragma once

#include "core/ConnectionManagerEvent.h"
#include "net/ProtocolCheckAction.h"

namespace aulivo {

class ConnectServerAction;

/// Chooses a relay for a member of the audience and connects to it: a custom relay if the seminar has any, else the one
/// in use, falling back to the secondary; a join at last to what was passed over on the way. A run ends in one of
///   - a ConnectionManagerEvent "didConnect" or "connectionError",
///   - a ConnectLiveErrorEvent "didProtocolErrorOnRelayServer": no relay can be reached,
/// except that nothing is told when the present edge turns out to be the best one. One run at a time in the whole
/// process; further ones are ignored. It needs nobody to hold it. A ConnectLiveEvent "didProtocolCompleteOnRelayServer"
/// tells that a relay answers and the connect begins.
class ConnectLiveRelayServerAction final : public EventSource {
public:
    enum Cause {
        CAUSE_NORMAL_CONNECTION = 0,
        CAUSE_CHANGE_CDN = 1,             ///< after the switch to the secondary
        CAUSE_CHANGE_EDGE = 2,            ///< away from the present edge
        CAUSE_CHANGE_CDN_TO_PRIMARY = 3,  ///< after the switch back
    };
    using Reached = std::shared_ptr<const ProtocolCheckActionEvent>;

    /// Servers that the join has found already: a relay on the same host isn't tried again.
    void setAlreadySuccessProtocolCheckActionEvents(std::vector<Reached> events) { _reached = std::move(events); }
    void run(Cause cause = CAUSE_NORMAL_CONNECTION, bool isEdgeFailover = false);
    void destroy();                ///< ends a run without an event
    static void destroyRunning();  ///< whoever began it
    [[nodiscard]] static bool isAnyRunning();

private:
    struct Candidate {
        QString address;  ///< as the settings name it
        QString application;
        bool isCustom = false;
    };
    struct Check {
        Candidate relay;
        std::shared_ptr<ProtocolCheckAction> race;
    };
    struct Winner {
        Candidate relay;
        Reached way;
    };

    [[nodiscard]] bool isRunning() const;
    void stop();  ///< the run is over
    void runAgain();
    void leaveEdge(bool isEdgeFailover);

    // Which relays answer
    void startPass();
    [[nodiscard]] std::vector<Candidate> candidates() const;
    [[nodiscard]] std::vector<Candidate> untriedCandidates() const;
    void check(const Candidate& relay);
    void checkSucceeded(ProtocolCheckActionEvent& event);
    void checkFailed(ProtocolCheckActionEvent& event);
    void passFailed();
    [[nodiscard]] std::optional<Winner> fastestReached() const;
    [[nodiscard]] bool canUseCustomRelay() const;
    [[nodiscard]] bool leadsToCdn() const;  ///< from custom relays
    [[nodiscard]] bool leadsToSecondary() const;
    void endWith(std::shared_ptr<Event> failure);
    bool tryTheRest();  ///< false: each address has had its turn

    // The connection
    void connectTo(const Winner& winner);
    void connectToCdn();
    void begin(const QString& uri, std::vector<Value> arguments);
    void confirmed(const std::vector<Value>& arguments);
    void notConfirmed();
    void connectFailed(ConnectionManagerEvent& event);
    void failed(std::uint32_t reason);
    void succeeded();

    std::vector<Reached> _reached;
    std::vector<Winner> _reachedCandidates;  // of this pass
    std::vector<Check> _checks;              // likewise
    std::size_t _failureCount = 0;
    QString _overrideEdge;  // recommended by the server, tried in place of the configured address
    bool _isCustomRelaySpent = false;
    bool _takesAnyRelay = false;
    QStringList _tried;
    std::shared_ptr<Event> _verdict;  // once each relay has had its turn, but perhaps not each address
    std::shared_ptr<ConnectServerAction> _connecting;
    Schedule::Ticket _confirmationTimeOut = 0;
};

}  // namespace aulivo
