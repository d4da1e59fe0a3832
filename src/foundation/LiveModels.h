#pragma once

#include "core/Provided.h"
#include "data/chat/ProhibitChatListData.h"
#include "data/sharing/DesktopSharingStatusData.h"
#include "data/video/MoviePlayData.h"
#include "data/video/VideoAvatarData.h"

namespace aulivo {

/// What the live session tells the models above it directly, beside the events to which they listen themselves.
class LiveModels : public Provided<LiveModels> {
public:
    /// Models that must listen from a certain moment on. They may be running already.
    enum class Model {
        // Each ahead of the initial call whose answer it takes
        OfEveryJoin,  ///< the status of the chat, the users' modes, and whose cameras are shown at random
        AudienceRandom,
        QuickEnqueteDataManager,
        AudienceLengthUpdater,  ///< keeps asking for the number itself
        // In the room
        AudienceRemarkProcessManager,  ///< it also sends the own camera and microphone
        FileCabinet,
        // For hosts
        LocalMediaObserver,
        FMLEControl,
        Skiro3Control,  ///< where programs can talk to each other
        AudienceControl,
    };
    virtual void start(Model /*model*/) {}

    virtual void setProhibitChatList(const std::shared_ptr<ProhibitChatListData>& /*list*/) {}
    virtual void setChatStatus(bool /*permitted*/, bool /*isClosed*/) {}
    virtual void setLayout(std::uint32_t /*layout*/) {}
    virtual void setElapsedTime(double /*ms*/) {}
    virtual void setMovie(const std::shared_ptr<MoviePlayData>& /*movie*/) {}
    virtual void setPresenterAvatar(const std::shared_ptr<VideoAvatarData>& /*avatar*/) {}  ///< none: as before
    virtual void setDesktopSharing(const std::shared_ptr<DesktopSharingStatusData>& /*status*/) {}
    virtual void setWhiteboardId(const Value& /*id*/) {}  ///< the own user's there
};

}  // namespace aulivo
