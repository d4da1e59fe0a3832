#pragma once

#include "data/ComponentModel.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// What hosts ask the center server about the audience. The answers come as RemoteEvents.
class LiveAudienceListModel final : public Singleton<LiveAudienceListModel, ComponentModel> {
public:
    using Singleton::Singleton;

    void requestAudiencesLength() { call(u"getAudienceUsersLength"_s); }
    // Those who wait to speak
    void requestRequestingAudienceRemarkUsers() { call(u"getWaitingUsers"_s); }
    void requestRequestingAudienceRemarkUsersLength() { call(u"getWaitingUsersLength"_s); }
    void clearRequestingAudienceRemarkUsers() { call(u"resetWaitingUsers"_s); }

    void destroy() override
    {
        forget();
        ComponentModel::destroy();
    }

private:
    static void call(const QString& method) { tellCenter(method); }
};

}  // namespace aulivo
