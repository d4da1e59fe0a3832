#pragma once

#include "components/room/Confirmation.h"
#include "components/speaking/IVideoModeScreen.h"
#include "ui/QZScreen.h"

namespace aulivo {

class AudienceRemarkGuide;
class AudienceRemarkStopButton;
class ConnectLiveErrorEvent;
class LiveCore;
class LiveQstaffComponent;
class LiveRoomPages;
class LiveSettingsPanelComponent;
class QZAlert;
class RemoteEvent;

/// The room of a live seminar: its pages, the buttons over them, and everything that can end it.
class LiveScreen final : public QZScreen, public IVideoModeScreen {
public:
    void willStackPush() override;
    void willStackPop() override;
    void didStackPop() override { destroy(); }
    void layout() override;
    void destroy() override;

    void changeVideoMode() override;

protected:
    void initialize() override;

private:
    /// The first way out counts.
    enum class State { InRoom, ConnectionLost, ForcedOut, Leaving };

    void followCore();
    void followKeepAlive();
    void showNotice(RemoteEvent& event);

    void askToExit();
    void leave();
    void seminarEnded();
    void exitForce(Text message);
    void connectFailed(ConnectLiveErrorEvent& event);
    void disconnectSeminarIllegal();
    void toBackground();
    static void closeWindows();

    State _state = State::InRoom;
    std::shared_ptr<LiveCore> _core;
    std::shared_ptr<LiveRoomPages> _pages;
    std::shared_ptr<LiveSettingsPanelComponent> _settingsPanel;
    std::shared_ptr<AudienceRemarkStopButton> _audienceRemarkStopButton;
    std::shared_ptr<LiveQstaffComponent> _qstaffComponent;
    std::shared_ptr<AudienceRemarkGuide> _guide;
    std::shared_ptr<QZAlert> _lostAlert;
    Confirmation _exitConfirm;
};

}  // namespace aulivo
