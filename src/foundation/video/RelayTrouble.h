#pragma once

#include "core/Notification.h"
#include "net/relay/ConnectLiveRelayServerAction.h"
#include "runtime/object/Object.h"

namespace aulivo {

class LiveCore;
class RemoteEvent;

/// Moves this member of the audience to another edge or CDN when the service says that the present one makes trouble.
class RelayTrouble final : public Object {
public:
    explicit RelayTrouble(LiveCore& core) : _core(core) {}

    void didJoin() { applyCdnTroubleInfo(Occasion::Trouble); }
    void destroy();

protected:
    void initialize() override;

private:
    enum class Occasion {
        Trouble,            ///< the service says which edges misbehave
        RefreshDidNotHelp,  ///< it answers this client, whose streams were refreshed in vain
        AllEdgesAreSound,   ///< again
    };

    void didReceiveRecommendedEdges(RemoteEvent& event);
    void didClearDeprecatedEdges();
    void didChangeRelayServer();

    void applyCdnTroubleInfo(Occasion occasion);
    /// Its cause; a normal connection: nothing changes.
    [[nodiscard]] ConnectLiveRelayServerAction::Cause prepareChange(Occasion occasion) const;

    LiveCore& _core;
    std::function<void()> _postponed;  // what came while the relay was being changed
};

}  // namespace aulivo
