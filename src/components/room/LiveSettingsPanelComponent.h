#pragma once

#include "components/layout/SettingsPanelComponent.h"
#include "components/room/Confirmation.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class FormEnqueteData;
class FormEnqueteModelEvent;
class LiveAudienceRemarkRequestModel;
class LiveFormEnqueteScreen;
class LiveOnAirFormEnqueteModel;
class LiveQuickEnqueteDataManager;
class LiveQuickEnquetePopoverViewContent;

/// The buttons over the live room. It also opens the windows that come by themselves: the poll, while one runs or its
/// results are shown, and the questionnaire that the presenter has started.
class LiveSettingsPanelComponent final : public SettingsPanelComponent {
public:
    using SettingsPanelComponent::SettingsPanelComponent;

    // Where it goes: two columns wide
    [[nodiscard]] static double buttonPadding();
    [[nodiscard]] double buttonDiameter() const { return _infoButton->width(); }

    void destroyQuickEnquetePopoverView();
    void destroyFormEnquetePopoverView();
    void changeVisibleFormEnquetePopoverView(bool value);  ///< while another question is more important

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
    void didUpdatePollReceiving();
    void showQuickEnqueteContent();

    // The questionnaire
    void followQuestionnaire();
    void didStartQuestionnaire(FormEnqueteModelEvent& event);
    void didStopQuestionnaire();
    void createFormEnquetePopoverview(const std::shared_ptr<FormEnqueteData>& data);
    void forgetFormEnquetePopoverView();

    Button _infoButton;
    Button _resetButton;
    Button _camMicButton;
    Button _questionnaireButton;
    // At most one of them is visible
    Button _audienceRemarkButton;
    Button _cancelAudienceRemarkButton;

    std::shared_ptr<LiveAudienceRemarkRequestModel> _speaking;
    std::shared_ptr<LiveQuickEnqueteDataManager> _poll;
    std::shared_ptr<LiveOnAirFormEnqueteModel> _questionnaire;

    std::shared_ptr<LiveQuickEnquetePopoverViewContent> _quickEnquetePopoverView;
    std::pair<std::uint32_t, bool> _shownAnswers;  // their number, and whether YES and NO are among them
    std::shared_ptr<LiveFormEnqueteScreen> _formEnquetePopoverView;
    bool _tempVideoEnabled = true;  // the switch for video before the questionnaire came, on phones
    Confirmation _remarkConfirm;
    std::shared_ptr<Timer> _invalidVideoMuteTimer = make<Timer>(5000, 1);
};

}  // namespace aulivo
