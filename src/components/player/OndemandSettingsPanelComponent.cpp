/*
 * Adapts the settings panel to recordings: the faces of the video and audio buttons follow what
 * the mode manager receives, and layout() stacks the buttons and shrinks the panel to fit them.
 */
#include "components/player/OndemandSettingsPanelComponent.h"

#include "app/OndemandSizeUtil.h"
#include "data/settings/OndemandDefine.h"
#include "skins/SkinConst.h"

namespace aulivo {

void OndemandSettingsPanelComponent::initialize()
{
    SettingsPanelComponent::initialize();
    if (OndemandDefine::getInstance()->isLayoutProtect())
        changeLayoutButton->setVisible(false);
    // Closes the space of a layout button that was just hidden.
    layout();
}

SkinClassSet OndemandSettingsPanelComponent::videoButtonSkin() const
{
    return videoModeManager->appReceiveVideo() ? SkinConst::CameraButtonSkin() : SkinConst::CameraMuteOnButtonSkin();
}

SkinClassSet OndemandSettingsPanelComponent::audioButtonSkin() const
{
    return videoModeManager->appReceiveAudio() ? SkinConst::MicButtonSkin() : SkinConst::MicMuteOnButtonSkin();
}

void OndemandSettingsPanelComponent::layout()
{
    SettingsPanelComponent::layout();
    if (!changeAudioButton)
        return;
    const double gap = OndemandSizeUtil::optimizeSize(15);
    // With a gap of 15 and three buttons 60 high, video stands at 75 and audio at 150, and y ends
    // at 225. The last gap is taken off again, for a height of 210.
    double y = isSmartphoneMode ? 0 : gap;
    if (changeLayoutButton->isVisible())
        y += changeLayoutButton->height();
    for (const Button& button : {changeVideoButton, changeAudioButton}) {
        button->setPosition(0, y);
        y += button->height() + gap;
    }
    const double width = changeVideoButton->width();
    if (this->width() != width || height() != y - gap)
        setSize(width, y - gap);
}

}  // namespace aulivo
