#pragma once

#include "business/LiveRoomModel.h"
#include "business/video/LiveRemoteVideoComponentModel.h"

namespace aulivo {

class LiveDesktopSharingStatusDataManager;

/// Plays the desktop that somebody shares in the live seminar, without its sound. Who shares a desktop doesn't see it
/// here. Dispatches DesktopSharingVideoComponentModelEvents, too.
class LiveDesktopSharingVideoComponentModel final
    : public LiveRoomModel<LiveDesktopSharingVideoComponentModel, LiveRemoteVideoComponentModel> {
public:
    using LiveRoomModel::LiveRoomModel;

    void play() override;
    void checkCurrentStatus();  ///< tells of a desktop that is shared as if it had just begun
    void setStaticReceiveAudio(bool /*receives*/) override {}  ///< the switch for sound means that of people

protected:
    void initialize() override;

    [[nodiscard]] std::shared_ptr<UserData> targetUserData() const override;
    [[nodiscard]] QString streamNameOf(const UserData& user) const override;
    [[nodiscard]] std::shared_ptr<PlayStream> createNetStream() override;
    [[nodiscard]] bool enableReceiveVideo() const override { return true; }
    [[nodiscard]] bool enableReceiveAudio() const override { return false; }

    void addObservation(const std::shared_ptr<PlayStream>& stream) override;
    void removeObservation(const std::shared_ptr<PlayStream>& stream) override;
    void startObservation() override;
    void stopObservation() override;

private:
    void followStatus();
    void didUpdateStatus();
    Value onMetaData(const std::vector<Value>& arguments);
    void tell(const QString& type, const Value& value = {});

    std::shared_ptr<LiveDesktopSharingStatusDataManager> _status;
    std::shared_ptr<UserData> _desktop = make<UserData>();  // streams belong to users
};

}  // namespace aulivo
