#pragma once

#include "core/ConnectionManagerEvent.h"
#include "net/ProtocolCheckAction.h"
#include "net/relay/RelayOrder.h"

namespace aulivo {

class ConnectServerAction;

/// Connects a member of the audience to a relay: to the first that answers in the RelayOrder. A run ends in one of
///   - a ConnectionManagerEvent "didConnect" or "connectionError",
///   - a ConnectLiveErrorEvent "didProtocolErrorOnRelayServer": no relay can be reached,
/// except that nothing is told when the present edge turns out to be the best one. It fails for the reason that the
/// usual order has met. One run at a time in the whole process; further ones are ignored. It needs nobody to hold it. A
/// ConnectLiveEvent "didProtocolCompleteOnRelayServer" tells that a relay answers and the connect begins.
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
    void setFormerRelay(Entrance entrance) { _former = entrance; }  ///< of the one that was lost
    void run(Cause cause = CAUSE_NORMAL_CONNECTION, bool isEdgeFailover = false);
    void destroy();                ///< ends a run without an event
    static void destroyRunning();  ///< whoever began it
    [[nodiscard]] static bool isAnyRunning();

private:
    struct Check {
        RelayAddress relay;
        std::shared_ptr<ProtocolCheckAction> race;
    };
    struct Winner {
        RelayAddress relay;
        Reached way;
    };

    [[nodiscard]] bool isRunning() const;
    void stop();  ///< the run is over
    void leaveEdge(bool isEdgeFailover);
    void begin(const QString& recommendedEdge, bool takesAny);
    void goOn(std::shared_ptr<Event> failure);  ///< with the next ones, if there are any
    void tryRelays();

    // Which relays answer
    void check(const RelayAddress& relay);
    void checkSucceeded(ProtocolCheckActionEvent& event);
    void checkFailed(ProtocolCheckActionEvent& event);
    void noneAnswers();
    [[nodiscard]] std::optional<Winner> fastestReached() const;

    // The connection
    void connectTo(const Winner& winner);
    void connectToCdn(const RelayAddress& cdn);
    void connect(const RelayAddress& relay, const QString& uri, std::vector<Value> arguments);
    void confirmed(const std::vector<Value>& arguments);
    void notConfirmed();
    void connectFailed(ConnectionManagerEvent& event);
    void failed(std::uint32_t reason);
    void succeeded();

    std::vector<Reached> _reached;
    Entrance _former = Entrance::Unknown;
    std::optional<RelayOrder> _order;
    std::vector<Winner> _reachedRelays;  // of those whose turn it is
    std::vector<Check> _checks;          // likewise
    std::size_t _failureCount = 0;
    std::shared_ptr<Event> _failure;  // the last of the usual order
    RelayAddress _present;            // to which it connects
    std::shared_ptr<ConnectServerAction> _connecting;
    Schedule::Ticket _confirmationTimeOut = 0;
};

}  // namespace aulivo
