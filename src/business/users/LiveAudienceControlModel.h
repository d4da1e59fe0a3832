#pragma once

#include "business/LiveRoomModel.h"
#include "data/users/LiveChangeUserStatusOrderData.h"

namespace aulivo {

class RemoteEvent;

/// What hosts order about single members of the audience, and their search for them. Dispatches
/// LiveAudienceSearchResultEvents and LiveAudienceInvalidUserStatusEvents. Hosts have no screen yet; the speaker's turn
/// ends here, too, when the speaker wants it.
class LiveAudienceControlModel final : public LiveRoomModel<LiveAudienceControlModel> {
public:
    using Order = LiveChangeUserStatusOrderData;

    using LiveRoomModel::LiveRoomModel;

    void setEventListeners();

    void orderAudienceRemark(const Order& order);  ///< has somebody speak
    void orderEndAudienceRemark();                 ///< of whoever speaks
    void orderChangeProhibitChat(const Order& order);
    void requestProhibitChatList();
    void orderProhibitEntryList(const QString& targetScreenName);

    /// Without a name for everybody: then the LiveAudienceListDataManager starts anew.
    void requestSearchAudienceByScreenName(const QString& targetScreenName = {}, std::uint32_t maxResultLength = 0);

private:
    void onSearchResult(RemoteEvent& event);
    void onInvalidStatus(RemoteEvent& event);
};

}  // namespace aulivo
