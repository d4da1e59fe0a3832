#pragma once

#include "business/LiveRoomModel.h"
#include "data/LiveAudienceRemarkRequestListData.h"

namespace aulivo {

class RemoteEvent;

/// Who of the audience waits to speak, as hosts see it: asked for once, then kept up to date. Dispatches
/// LiveAudienceRemarkRequestListModelEvents. No screen shows it yet.
class LiveAudienceRemarkRequestListModel final : public LiveRoomModel<LiveAudienceRemarkRequestListModel> {
public:
    using LiveRoomModel::LiveRoomModel;

    [[nodiscard]] const std::shared_ptr<LiveAudienceRemarkRequestListData>& list() const { return _list; }  ///< or none
    [[nodiscard]] bool isAudienceRemarkWaiting(const QString& pid) const;

protected:
    void initialize() override;

private:
    void onAnswer(RemoteEvent& event);
    void onRequest(RemoteEvent& event);
    void onRemoval(RemoteEvent& event);
    void clear();

    std::shared_ptr<LiveAudienceRemarkRequestListData> _list;  // none before the first answer or request
};

}  // namespace aulivo
