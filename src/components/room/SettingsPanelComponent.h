#pragma once

#include "components/video/MobileVideoPlayModeManager.h"
#include "runtime/kit/PushButton.h"
#include "ui/QZContainer.h"

namespace aulivo {

struct SkinClassSet;

/// The round buttons over a room that switch what is seen and heard. Derived panels add their own and put all of them
/// in their places.
class SettingsPanelComponent : public QZContainer {
public:
    explicit SettingsPanelComponent(bool isSmartphone) : isSmartphoneMode(isSmartphone) {}

    void destroy() override;  ///< the next room begins with its first layout, and with video and sound

protected:
    using Button = std::shared_ptr<PushButton>;

    void initialize() override;
    /// A click on it means nothing to the room below.
    Button addButton(const SkinClassSet& skin, const std::function<void()>& onClick);

    virtual void onClickChangeLayoutButton();
    virtual void onClickVideoButton(bool receives) { videoModeManager->setAppReceiveVideo(receives); }
    virtual void onClickAudioButton(bool receives) { videoModeManager->setAppReceiveAudio(receives); }
    virtual void didUpdateVideoMode();

    const bool isSmartphoneMode;
    Button changeLayoutButton;  ///< hidden on phones
    // Of each pair one is visible
    Button changeVideoPlayButton;
    Button changeVideoPauseButton;
    Button changeAudioPlayButton;
    Button changeAudioPauseButton;
    std::shared_ptr<MobileVideoPlayModeManager> videoModeManager;

private:
    void didUpdateAudioMode();
};

}  // namespace aulivo
