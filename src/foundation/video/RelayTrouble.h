#pragma once

#include "core/Notification.h"
#include "runtime/object/Object.h"

namespace aulivo {

class ConnectionManagerEvent;
class LiveCore;
class RemoteEvent;

/// Moves this member of the audience to another edge or CDN when the service says that the present one makes trouble.
class RelayTrouble final : public Object {
public:
    explicit RelayTrouble(LiveCore& core) : _core(core) {}

    void didJoin() { applyCdnTroubleInfo(); }
    void didFailToChange();  ///< to another relay: the seminar can't go on without one
    void destroy();

protected:
    void initialize() override;

private:
    void didReceiveRecommendedEdges(RemoteEvent& event);
    void didClearDeprecatedEdges();
    void didChangeRelayServer(const Notification& notification);

    /// `forEFO`: the service answers that a refresh has not helped. `allOpenEdgeMode`: all edges are sound again.
    void applyCdnTroubleInfo(bool forEFO = false, bool allOpenEdgeMode = false);
    [[nodiscard]] std::uint32_t causeToChange(bool forEFO, bool allOpenEdgeMode) const;  ///< 0: none

    LiveCore& _core;
    std::function<void()> _postponed;  // what came while the relay was being changed
};

}  // namespace aulivo
