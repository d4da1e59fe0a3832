#include "components/player/OndemandSettingsPanelComponent.h"

#include "app/OndemandSizeUtil.h"
#include "data/settings/OndemandDefine.h"
#include "runtime/kit/PushButton.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"

namespace aulivo {

void OndemandSettingsPanelComponent::initialize()
{
    SettingsPanelComponent::initialize();
    if (OndemandDefine::getInstance()->isLayoutProtect())
        changeLayoutButton->setVisible(false);
    changeVideoPauseButton->setSkin(make<SkinBase>(SkinConst::CameraButtonSkin()));
    changeAudioPauseButton->setSkin(make<SkinBase>(SkinConst::MicButtonSkin()));
    layout();
}

void OndemandSettingsPanelComponent::layout()
{
    SettingsPanelComponent::layout();
    if (!changeAudioPauseButton)
        return;
    const double gap = OndemandSizeUtil::optimizeSize(15);
    double y = isSmartphoneMode ? 0 : gap;
    if (changeLayoutButton->isVisible())
        y += changeLayoutButton->height();
    for (const auto& [off, on] :
         {std::pair(changeVideoPlayButton, changeVideoPauseButton), {changeAudioPlayButton, changeAudioPauseButton}}) {
        off->setPosition(0, y);
        on->setPosition(0, y);
        y += on->height() + gap;
    }
    const double width = changeVideoPauseButton->width();
    if (this->width() != width || height() != y - gap)
        setSize(width, y - gap);
}

}  // namespace aulivo
