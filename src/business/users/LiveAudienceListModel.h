#pragma once

#include "data/ComponentModel.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// What hosts ask the center server about the audience. The answers come as RemoteEvents. No screen shows any yet.
class LiveAudienceListModel final : public Singleton<LiveAudienceListModel, ComponentModel> {
public:
    using Singleton::Singleton;

    void requestAudiencesLength() { tellCenter(u"getAudienceUsersLength"_s); }
    // Those who wait to speak
    void requestRequestingAudienceRemarkUsers() { tellCenter(u"getWaitingUsers"_s); }
    void requestRequestingAudienceRemarkUsersLength() { tellCenter(u"getWaitingUsersLength"_s); }
    void clearRequestingAudienceRemarkUsers() { tellCenter(u"resetWaitingUsers"_s); }

    void destroy() override
    {
        forget();
        ComponentModel::destroy();
    }
};

}  // namespace aulivo
