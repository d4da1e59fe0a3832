/*
 * Declares the live room's panel, which extends the base switches with information, reload, poll,
 * camera and speaking buttons. It keeps the speaking and poll models it follows, one confirmation,
 * and a timer that locks the video button for a while. Its size helpers serve both its own placing
 * and the owner's.
 */
#pragma once

#include "app/Confirmation.h"
#include "components/room/SettingsPanelComponent.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class LiveAudienceRemarkRequestModel;
class LiveQuickEnqueteDataManager;

/// The buttons over the live room.
class LiveSettingsPanelComponent final : public SettingsPanelComponent {
public:
    using SettingsPanelComponent::SettingsPanelComponent;

    // For who places it: it is two buttons wide
    [[nodiscard]] static double buttonPadding();
    // Valid once initialize has run; before that there is no button to measure.
    [[nodiscard]] double buttonDiameter() const { return _infoButton->width(); }

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    void onClickChangeLayoutButton() override;
    void didUpdateVideoMode() override;

private:
    void addButtons();
    void adjustButtonPosition();
    void showInformation();
    void reload();

    // Speaking
    void followSpeaking();
    void updateRemarkButtons();
    void askForRemark();
    void askToCancelRemark();

    // The poll
    void followPoll();
    void didUpdatePoll();

    Button _infoButton;
    Button _resetButton;
    Button _camMicButton;
    Button _questionnaireButton;
    // At most one of them is visible
    Button _audienceRemarkButton;
    Button _cancelAudienceRemarkButton;

    std::shared_ptr<LiveAudienceRemarkRequestModel> _speaking;
    std::shared_ptr<LiveQuickEnqueteDataManager> _poll;
    // Shared by the questions to request and to cancel, so one withdraw covers both.
    Confirmation _remarkConfirm;
    // Runs once per start. The 5000 is just a first value, as didUpdateVideoMode sets the delay
    // before each start.
    std::shared_ptr<Timer> _invalidVideoMuteTimer = make<Timer>(5000, 1);
};

}  // namespace aulivo
