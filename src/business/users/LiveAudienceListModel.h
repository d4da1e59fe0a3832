#pragma once

#include "business/LiveRoomModel.h"
#include "net/LiveServerConnectionManager.h"

namespace aulivo {

/// What hosts ask the center server about the audience. The answers come as RemoteEvents. No screen shows any yet.
class LiveAudienceListModel final : public LiveRoomModel<LiveAudienceListModel> {
public:
    using LiveRoomModel::LiveRoomModel;

    void requestAudiencesLength() { tellCenter(u"getAudienceUsersLength"_s); }
    // Those who wait to speak
    void requestRequestingAudienceRemarkUsers() { tellCenter(u"getWaitingUsers"_s); }
    void requestRequestingAudienceRemarkUsersLength() { tellCenter(u"getWaitingUsersLength"_s); }
    void clearRequestingAudienceRemarkUsers() { tellCenter(u"resetWaitingUsers"_s); }
};

}  // namespace aulivo
