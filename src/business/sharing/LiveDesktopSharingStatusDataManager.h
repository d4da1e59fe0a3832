#pragma once

#include "business/LiveRoomModel.h"
#include "business/sharing/DesktopSharingClientDataManagerEvent.h"
#include "data/sharing/DesktopSharingStatusData.h"

namespace aulivo {

/// Which desktop is shared in the live seminar. Dispatches a DesktopSharingClientDataManagerEvent at each news, even if
/// it is the same again.
class LiveDesktopSharingStatusDataManager final : public LiveRoomModel<LiveDesktopSharingStatusDataManager> {
public:
    using LiveRoomModel::LiveRoomModel;

    void reset();  ///< nothing is shared

    void setStatusData(const std::shared_ptr<DesktopSharingStatusData>& status);
    [[nodiscard]] const std::shared_ptr<DesktopSharingStatusData>& profile() const { return _profile; }  ///< or none

    [[nodiscard]] bool activation() const { return _profile && _profile->activation; }
    [[nodiscard]] bool useAsMultiCamera() const { return _profile && _profile->useAsMultiCamera; }
    [[nodiscard]] QString key() const { return _profile ? _profile->key : QString(); }

protected:
    void initialize() override;

private:
    std::shared_ptr<DesktopSharingStatusData> _profile;
};

}  // namespace aulivo
