#pragma once

#include "business/LiveRoomModel.h"
#include "business/video/FMLEProfile.h"
#include "net/ConnectionProxy.h"

namespace aulivo {

class FMLEProxy;
class FMLEProxyErrorEvent;
class FMLEProxyEvent;
class LiveRoomDataPropertyChangeEvent;
class RemoteEvent;

/// Lets a host put the seminar's external encoders on the air; no screen offers it yet. Dispatches
/// FMLEControlModelEvents, FMLECompletePublishEvents, FMLESetScreenNameResultEvents and FMLEProxyErrorEvents.
class LiveFMLEControlModel final : public LiveRoomModel<LiveFMLEControlModel> {
public:
    using LiveRoomModel::LiveRoomModel;

    void requestFMLEStats();
    void publish(const QString& fmleId);
    void unpublish(const QString& fmleId);
    void setFmleScreenName(const QString& fmleId, const QString& screenName);

protected:
    void initialize() override;

private:
    void statsReceived(FMLEProxyEvent& event);
    void streamLengthNoticed(const ConnectionProxy::Answer& answer);
    void didPublish(RemoteEvent& event);
    void didNotPublish(FMLEProxyErrorEvent& event);
    void centerRefused();
    void withdrawPublish();
    void screenNameSet(RemoteEvent& event);
    void originChanged(LiveRoomDataPropertyChangeEvent& event);
    void passOn(Event& event);
    [[nodiscard]] std::shared_ptr<FMLEProfile> find(const QString& fmleId) const;

    std::shared_ptr<FMLEProxy> _proxy;
    FMLEProfiles _profiles;
    QString _pendingId;  // asked for, but not on the air yet
    bool _isPendingOrdered = false;
};

}  // namespace aulivo
