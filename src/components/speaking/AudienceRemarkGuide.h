#pragma once

#include "runtime/object/Object.h"

namespace aulivo {

class LiveAudienceRemarkRequestModel;
class LiveAudienceRemarkRequestModelEvent;

/// Opens and closes the windows that lead the user to the floor, as the host calls on the user or thinks better of it.
/// Each live room has one.
class AudienceRemarkGuide final : public Object {
public:
    void destroy();  ///< closes them, and the settings of camera and microphone

protected:
    void initialize() override;

private:
    void onAssigned(LiveAudienceRemarkRequestModelEvent& event);
    void onCanceled();

    std::shared_ptr<LiveAudienceRemarkRequestModel> _model;
};

}  // namespace aulivo
