/*
 * Ties the life of the live room to the stack of screens: a push starts the listening, a pop stops
 * it and then destroys the screen. The handlers declared here share _state, by which they settle
 * who may end the room.
 */
#pragma once

#include "app/Text.h"
#include "components/speaking/IVideoModeScreen.h"
#include "ui/QZScreen.h"

namespace aulivo {

class ConnectLiveErrorEvent;
class LiveCore;
class LiveQstaffComponent;
class LiveRoomPages;
class LiveRoomWindows;
class LiveSettingsPanelComponent;
class PropertyChangeEvent;
class QZAlert;
class RemoteEvent;

/// The room of a live seminar: its pages, the buttons over them, and everything that can end it.
class LiveScreen final : public QZScreen, public IVideoModeScreen {
public:
    void willStackPush() override;
    void willStackPop() override { stopFollowing(); }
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
    void followRoom();
    void stopFollowing();
    void tellOfSilence(const PropertyChangeEvent& event);
    void showNotice(RemoteEvent& event);

    void goBack();
    void leave();
    void seminarEnded();
    void exitForce(Text message);
    void connectFailed(ConnectLiveErrorEvent& event);
    void disconnectSeminarIllegal();
    void didLogOut();
    void didReadOfLoss();
    void toBackground();
    void closeWindows();

    // Never returns to InRoom. ConnectionLost and ForcedOut last until the user has answered the
    // message, and Leaving is final.
    State _state = State::InRoom;
    std::shared_ptr<LiveCore> _core;
    // Emptied by destroy(), which takes that as the sign that its work is done.
    std::shared_ptr<LiveRoomPages> _pages;
    std::shared_ptr<LiveSettingsPanelComponent> _settingsPanel;
    std::shared_ptr<LiveQstaffComponent> _qstaffComponent;
    std::shared_ptr<LiveRoomWindows> _windows;
    // Held only while the alert about the lost connection is open.
    std::shared_ptr<QZAlert> _lostAlert;
};

}  // namespace aulivo
