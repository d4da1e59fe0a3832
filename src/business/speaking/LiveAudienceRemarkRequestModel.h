#pragma once

#include "business/LiveRoomModel.h"

namespace aulivo {

class LiveAudienceRemarkProcessManager;
class PropertyChangeEvent;
class RemoteEvent;

/// The own user's wish to speak, as the live room's views put it to the center server and hear of it. Dispatches
/// LiveAudienceRemarkRequestModelEvents, LiveAudienceInvalidUserStatusEvents, LiveRequestAudienceRemarkErrorEvents and
/// LiveAudienceRemarkRequestModelErrorEvents.
class LiveAudienceRemarkRequestModel final : public LiveRoomModel<LiveAudienceRemarkRequestModel> {
public:
    using LiveRoomModel::LiveRoomModel;

    [[nodiscard]] bool isNutral() const;  ///< neither called on nor speaking
    [[nodiscard]] bool isAssigned() const;
    [[nodiscard]] bool isSpeaking() const;
    [[nodiscard]] bool requesting() const;

    void requestRemarkAsSpeaker();  ///< an observer gets "isObserver" instead
    void cancelRequestRemarkAsSpeaker();
    // Once called on
    void agreeRemarkAsSpeaker();  ///< nobody calls it yet: who agrees starts at once
    void disagreeRemarkAsSpeaker();
    void startRemarkAsSpeaker();  ///< a start that the server doesn't grant ends like a turn that the host takes back
    // While speaking
    void orderEndAudienceRemark();

protected:
    void initialize() override;

private:
    void onProcessChange(PropertyChangeEvent& event);
    void onInvalidStatus(RemoteEvent& event);

    std::shared_ptr<LiveAudienceRemarkProcessManager> _process;
};

}  // namespace aulivo
