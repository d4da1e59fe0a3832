#pragma once

#include "components/room/SettingsPanelComponent.h"

namespace aulivo {

/// The buttons over the room of a recording. Those for video and sound ask for something to choose from, which is shown
/// beside them.
class OndemandSettingsPanelComponent final : public SettingsPanelComponent {
public:
    static inline const QString SHOW_VIDEO_CONTROLLER = u"showVideoController"_s;
    static inline const QString SHOW_AUDIO_CONTROLLER = u"showAudioController"_s;

    using SettingsPanelComponent::SettingsPanelComponent;

    void layout() override;
    // How far down in the panel the buttons are
    [[nodiscard]] double videoButtonTop() const { return changeVideoButton->y(); }
    [[nodiscard]] double audioButtonTop() const { return changeAudioButton->y(); }

protected:
    void initialize() override;
    void onClickVideoButton() override { dispatchEvent(SHOW_VIDEO_CONTROLLER); }
    void onClickAudioButton() override { dispatchEvent(SHOW_AUDIO_CONTROLLER); }
    [[nodiscard]] SkinClassSet videoButtonSkin() const override;
    [[nodiscard]] SkinClassSet audioButtonSkin() const override;
};

}  // namespace aulivo
