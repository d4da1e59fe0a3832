#pragma once

#include "business/LiveRoomModel.h"
#include "business/sharing/CaptureFrame.h"
#include "business/sharing/Skiro3Status.h"

namespace aulivo {

class ErrorEvent;
class Skiro3ApplicationStatusChangeEvent;
class Skiro3ControlProxy;
class Skiro3ControlStatusManager;

/// Lets a host share a desktop through the sharing tool, and tells the center server of it. Passes on what the tool's
/// proxy and status manager tell; LiveSkiro3ControlModelErrorEvents and Skiro3ControlProxyErrorEvents say what failed.
/// No screen offers it yet.
class LiveSkiro3ControlModel final : public LiveRoomModel<LiveSkiro3ControlModel> {
public:
    using LiveRoomModel::LiveRoomModel;

    void connect();  ///< from now on the tool is heard
    void showCaptureFrame(const CaptureFrame& frame);
    void stop();  ///< only what has started

    [[nodiscard]] QString status() const;  ///< a Skiro3Status
    [[nodiscard]] bool isTerminalSharingSending() const { return status() == Skiro3Status::TERMINATED; }
    [[nodiscard]] bool isTerminalSharingProcessing() const { return status() == Skiro3Status::STOPPING; }
    [[nodiscard]] bool isWaitingFrameOperation() const { return status() == Skiro3Status::START_ACCEPT; }
    [[nodiscard]] bool isRunningSharingSending() const { return status() == Skiro3Status::STARTED; }
    [[nodiscard]] bool keepAlive() const;

private:
    void listen();
    void passOn(Event& event);
    void statusChanged(Skiro3ApplicationStatusChangeEvent& event);
    void reportChannelError(ErrorEvent& event);
    void tellOfSharing(bool isSharing) const;
    void refuse();

    // None until the first connect
    std::shared_ptr<Skiro3ControlProxy> _controlProxy;
    std::shared_ptr<Skiro3ControlStatusManager> _statusManager;
};

}  // namespace aulivo
