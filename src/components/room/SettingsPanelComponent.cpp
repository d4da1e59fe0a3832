#include "components/room/SettingsPanelComponent.h"

#include "app/parts.h"
#include "components/pages/LayoutPlayModeManager.h"

namespace aulivo {

using Layouts = LayoutPlayModeManager;

void SettingsPanelComponent::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundVisible(false);
    videoModeManager = MobileVideoPlayModeManager::getInstance();
    const auto video = [this](bool receives) { return [=, this] { onClickVideoButton(receives); }; };
    const auto audio = [this](bool receives) { return [=, this] { onClickAudioButton(receives); }; };

    changeLayoutButton = addButton(SkinConst::LayoutSwitchingButtonSkin(), [this] { onClickChangeLayoutButton(); });
    changeLayoutButton->setVisible(!isSmartphoneMode);
    changeVideoPlayButton = addButton(SkinConst::CameraMuteOnButtonSkin(), video(true));
    changeVideoPauseButton = addButton(SkinConst::CameraMuteOffButtonSkin(), video(false));
    changeAudioPlayButton = addButton(SkinConst::MicMuteOnButtonSkin(), audio(true));
    changeAudioPauseButton = addButton(SkinConst::MicMuteOffButtonSkin(), audio(false));

    using Changed = VideoPlayModeManagerEvent;
    videoModeManager->addEventListener(Changed::DID_UPDATE_APP_VIDEO_PLAY_MODE,
                                       {this, [this] { didUpdateVideoMode(); }});
    SettingsPanelComponent::didUpdateVideoMode();  // what derived panels add comes with changes only
    videoModeManager->follow({Changed::DID_UPDATE_APP_AUDIO_PLAY_MODE}, this,
                             &SettingsPanelComponent::didUpdateAudioMode);
}

void SettingsPanelComponent::destroy()
{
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
                                              event.stopPropagation();
                                              onClick();
                                          }});
}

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

void SettingsPanelComponent::didUpdateVideoMode()
{
    changeVideoPlayButton->setVisible(!videoModeManager->appReceiveVideo());
    changeVideoPauseButton->setVisible(videoModeManager->appReceiveVideo());
}

void SettingsPanelComponent::didUpdateAudioMode()
{
    changeAudioPlayButton->setVisible(!videoModeManager->appReceiveAudio());
    changeAudioPauseButton->setVisible(videoModeManager->appReceiveAudio());
}

}  // namespace aulivo
