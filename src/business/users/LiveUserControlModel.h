#pragma once

#include "business/LiveRoomModel.h"
#include "data/users/LiveChangeUserStatusOrderData.h"
#include "data/video/LiveChangePresenterVideoSourceOrderData.h"
#include "data/video/LiveVideoSourcesListData.h"
#include "data/video/VideoAvatarData.h"

namespace aulivo {

class DisconnectLiveAction;
class LiveRoomDataPropertyChangeEvent;
class RemoteEvent;

/// Orders to the center server about single users, and the list of those who can present. Takes the server's answers
/// about the own user's modes over into MyUserData. Dispatches LiveUserDisconnectResultEvents,
/// LiveVideoResourceRequestResultEvents, LiveReadyChangePresenterVideoSourceEvents, LiveRejectRequestPresenterEvents
/// and what the server tells of hosts and their wish to present (RemoteEvents). No screen orders anything here yet.
class LiveUserControlModel final : public LiveRoomModel<LiveUserControlModel> {
public:
    using Order = LiveChangeUserStatusOrderData;
    using SourceOrder = LiveChangePresenterVideoSourceOrderData;

    using LiveRoomModel::LiveRoomModel;

    void orderExit();  ///< of the own user; ends in "didCompleteDisconnectSeminar"
    void orderCoercionExit(const QString& targetPid);

    void orderChangeAway(const Order& order);
    void orderChangeMicMute(const Order& order);
    void orderChangeVideoOffMode(const Order& order);
    void orderChangeAwayOfPresenter(const Order& order);
    void orderChangeAudioSeminarMode(const Order& order);
    void orderChangeAudioModeOfPresenter(const Order& order);
    void orderChangePresenterVideoAvatar(const VideoAvatarData& data);

    // Who presents
    void requestVideoSources();  ///< "didAccept", at once where the list is known
    void orderChangePresenterVideoSource(const SourceOrder& order);
    void orderBePresenterVideoSource(const SourceOrder& order);
    void requestChangePresenterVideoSource(const SourceOrder& order);
    void rejectRequestToBePresenter();

protected:
    void initialize() override;

private:
    void followOwnModes();
    void followSources();
    void followChangeOfPresenter();
    void onSourceList(RemoteEvent& event);
    void onAddHost(RemoteEvent& event);
    void onRemoveHost(RemoteEvent& event);
    void onEncoderChange(LiveRoomDataPropertyChangeEvent& event);
    void onEncoderName(RemoteEvent& event);
    void tellSources();

    std::shared_ptr<LiveVideoSourcesListData> _sources;  // none before the first answer
    std::shared_ptr<DisconnectLiveAction> _exit;         // once the own user leaves
};

}  // namespace aulivo
