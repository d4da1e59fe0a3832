#pragma once

#include "components/video/MobileVideoPlayModeManager.h"
#include "runtime/kit/PushButton.h"
#include "skins/SkinClassSet.h"
#include "ui/QZContainer.h"

namespace aulivo {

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
    virtual void onClickVideoButton();
    virtual void onClickAudioButton();
    virtual void didUpdateVideoMode();
    // What the switches wear
    [[nodiscard]] virtual SkinClassSet videoButtonSkin() const;
    [[nodiscard]] virtual SkinClassSet audioButtonSkin() const;

    const bool isSmartphoneMode;
    Button changeLayoutButton;  ///< hidden on phones
    // One button for on and off, so that each of many quick taps counts
    Button changeVideoButton;
    Button changeAudioButton;
    std::shared_ptr<MobileVideoPlayModeManager> videoModeManager;

private:
    void didUpdateAudioMode();
};

}  // namespace aulivo
