#pragma once

#include "runtime/object/Object.h"

namespace aulivo {

class LiveAudienceRemarkRequestModel;
class LiveAudienceRemarkRequestModelEvent;

/// Leads the user to the floor: opens and closes the windows on the way there, as the host calls on the user or thinks
/// better of it. Declines by itself once the room has another use for its picture, or nobody is there to answer. Each
/// live room has one.
class AudienceRemarkGuide final : public Object {
public:
    static void disagree();  ///< closes the windows, and tells the hosts
    void destroy();          ///< closes them, and the settings of camera and microphone

protected:
    void initialize() override;

private:
    void followHost();
    void followRoom();
    void onAssigned(LiveAudienceRemarkRequestModelEvent& event);
    void onCanceled();
    static void disagreeIfAsked();
    static void closeWindows();

    std::shared_ptr<LiveAudienceRemarkRequestModel> _model;
};

}  // namespace aulivo
