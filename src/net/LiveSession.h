#pragma once

#include <QStringList>

#include "core/Provided.h"
#include "data/users/UserData.h"
#include "net/relay/LiveCdnTroubleInfo.h"

namespace aulivo {

/// What the connections must know of the live seminar that they serve, and what they have to tell it. The session above
/// provides it; as long as there is none, the user is one of the audience and not logged in.
class LiveSession : public Provided<LiveSession> {
public:
    [[nodiscard]] virtual std::shared_ptr<UserData> myUser() const { return _nobody; }
    [[nodiscard]] virtual bool logined() const { return false; }     ///< the join is over
    [[nodiscard]] virtual bool publishing() const { return false; }  ///< the presenter is on air
    [[nodiscard]] virtual int presentersMultiBitrateLength() const { return 0; }
    [[nodiscard]] virtual std::shared_ptr<LiveCdnTroubleInfo> edgeInfo() const { return nullptr; }
    [[nodiscard]] virtual QStringList ownEdgeBlackList() const { return {}; }  ///< edges that brought no stream

    virtual void startRefreshStreams() {}
    virtual void relayWillConnect() {}  ///< time to register what the relay may call

    // Logs of the center server
    virtual void submit(const QString& line, const Value& detail = {});  ///< a line of LiveClientEventNames
    virtual void sendRelayServerLog(std::uint32_t /*cdnType*/) {}

private:
    std::shared_ptr<UserData> _nobody = make<UserData>();
};

}  // namespace aulivo
