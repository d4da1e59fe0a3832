/*
 * Creates the layout, video and audio switches and ties them to the shared mode managers. A click
 * changes the mode in a manager; for video and audio the manager's event then brings the new skin,
 * so the buttons also follow changes made elsewhere. Derived panels override the virtual handlers
 * and call back into these. Both managers are shared beyond this panel, so destroy sets them back.
 */
#include "components/room/SettingsPanelComponent.h"

#include "app/parts.h"
#include "components/pages/LayoutPlayModeManager.h"
#include "skins/SkinBase.h"

namespace aulivo {

using Layouts = LayoutPlayModeManager;

void SettingsPanelComponent::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundVisible(false);
    // Needed before the buttons are made, because videoButtonSkin and audioButtonSkin read the
    // current mode from it.
    videoModeManager = MobileVideoPlayModeManager::getInstance();
    // The lambda calls the virtual handler, so a derived panel's override gets the click.
    changeLayoutButton = addButton(SkinConst::LayoutSwitchingButtonSkin(), [this] { onClickChangeLayoutButton(); });
    changeLayoutButton->setVisible(!isSmartphoneMode);
    changeVideoButton = addButton(videoButtonSkin(), [this] { onClickVideoButton(); });
    changeAudioButton = addButton(audioButtonSkin(), [this] { onClickAudioButton(); });

    using Changed = VideoPlayModeManagerEvent;
    videoModeManager->addEventListener(Changed::DID_UPDATE_APP_VIDEO_PLAY_MODE,
                                       {this, [this] { didUpdateVideoMode(); }});
    videoModeManager->addEventListener(Changed::DID_UPDATE_APP_AUDIO_PLAY_MODE,
                                       {this, &SettingsPanelComponent::didUpdateAudioMode});
}

void SettingsPanelComponent::destroy()
{
    // Listening ends before the managers are reset; otherwise their events could still change the
    // skins of buttons that are about to go.
    stopListening();
    videoModeManager->init();
    Layouts::getInstance()->init();
    removeAllChildren();
    QZContainer::destroy();
}

SettingsPanelComponent::Button SettingsPanelComponent::addButton(const SkinClassSet& skin,
                                                                 const std::function<void()>& onClick)
{
    return parts::addButton(*this, skin, {this, [onClick](Event& event) {
                                              // Stopped before the handler runs, so the click
                                              // stays with the button whatever the handler does.
                                              event.stopPropagation();
                                              onClick();
                                          }});
}

// Steps through three layouts in a ring and returns to the first after the third. Any other layout
// is left unchanged.
void SettingsPanelComponent::onClickChangeLayoutButton()
{
    const auto layouts = Layouts::getInstance();
    switch (layouts->currentLayout()) {
    case Layouts::DEFAULT_LAYOUT: return layouts->setCurrentLayout(Layouts::MAX_VIDEO_LAYOUT);
    case Layouts::MAX_VIDEO_LAYOUT: return layouts->setCurrentLayout(Layouts::MAX_WB_AND_SHARING_LAYOUT);
    case Layouts::MAX_WB_AND_SHARING_LAYOUT: return layouts->setCurrentLayout(Layouts::DEFAULT_LAYOUT);
    default: break;  // a page of a phone
    }
}

// Video and sound

void SettingsPanelComponent::onClickVideoButton()
{
    // Just flips the mode. The skin follows in didUpdateVideoMode, and the next tap reads the mode
    // again, so two quick taps lead back to the start.
    videoModeManager->setAppReceiveVideo(!videoModeManager->appReceiveVideo());
}

void SettingsPanelComponent::onClickAudioButton()
{
    videoModeManager->setAppReceiveAudio(!videoModeManager->appReceiveAudio());
}

void SettingsPanelComponent::didUpdateVideoMode()
{
    changeVideoButton->setSkin(make<SkinBase>(videoButtonSkin()));
}

void SettingsPanelComponent::didUpdateAudioMode()
{
    changeAudioButton->setSkin(make<SkinBase>(audioButtonSkin()));
}

// The skin shows the present state, not what a click would do: while video is received it is the
// one for mute off.
SkinClassSet SettingsPanelComponent::videoButtonSkin() const
{
    return videoModeManager->appReceiveVideo() ? SkinConst::CameraMuteOffButtonSkin()
                                               : SkinConst::CameraMuteOnButtonSkin();
}

SkinClassSet SettingsPanelComponent::audioButtonSkin() const
{
    return videoModeManager->appReceiveAudio() ? SkinConst::MicMuteOffButtonSkin() : SkinConst::MicMuteOnButtonSkin();
}

}  // namespace aulivo
