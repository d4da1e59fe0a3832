/*
 * Lays the settings panel over a whiteboard that fills the view, and holds the room's windows
 * beside them. initialize prepares microphone and camera before it makes the parts, layout places
 * board and panel, and destroy ends the parts before the base class.
 */
#include "gallery/LiveRoomView.h"

#include "components/room/LiveRoomWindows.h"
#include "components/room/LiveSettingsPanelComponent.h"
#include "components/whiteboard/LiveWhiteboardComponent.h"
#include "core/DeviceTypeUtils.h"
#include "media/LocalMobileCameraManager.h"
#include "media/LocalMobileMicrophoneManager.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void LiveRoomView::initialize()
{
    QZContainer::initialize();
    LocalMobileMicrophoneManager::prepareEnterToLive();
    LocalMobileCameraManager::prepareEnterToLive();
    _board = make<LiveWhiteboardComponent>();
    _board->containment = Containment::Uncontained;
    addChild(_board);
    _panel = make<LiveSettingsPanelComponent>(DeviceTypeUtils::isSmartPhone());
    addChild(_panel);
    _windows = make<LiveRoomWindows>();
}

void LiveRoomView::layout()
{
    QZContainer::layout();
    // layout can come before initialize is through. _windows is made last, so once it is set the
    // board and the panel exist too.
    if (!_windows)
        return;
    _board->setSize(width(), height());
    // Room for two columns of buttons: with a diameter of 50 and a padding of 10 that is 110, so
    // the panel starts 140 from the right edge at a scale of 1.
    const double columns = 2 * _panel->buttonDiameter() + LiveSettingsPanelComponent::buttonPadding();
    _panel->setPosition(width() - columns - optimizeSize(30), optimizeSize(17));
    _panel->layout();
}

void LiveRoomView::destroy()
{
    _windows->destroy();
    _panel->destroy();
    _board->destroy();
    QZContainer::destroy();
}

}  // namespace aulivo
