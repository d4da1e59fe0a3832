#pragma once

#include "screens/AbstractMobileScreen.h"

namespace aulivo {

class AdaptiveBitrateSelectEvent;
class ChoiceRow;
class ConnectOndemandErrorEvent;
class OndemandAbrControllerComponent;
class OndemandAdaptiveVideoComponentModel;
class OndemandAudioControllerComponent;
class OndemandChapterListComponent;
class OndemandControlPanelComponent;
class OndemandCore;
class OndemandLoadingComponent;
class OndemandQstaffComponent;
class OndemandResumeNotify;
class OndemandRoomPages;
class OndemandSettingsPanelComponent;
class ResolutionLimitEvent;
class VideoSizeChangeEvent;

/// The room of a recording: its pages, and over them the controls, which come and go with a tap. Who leaves finds the
/// place again the next time.
class OndemandScreen final : public AbstractMobileScreen {
public:
    void willStackPush() override;
    void didStackPush() override;
    void didStackPop() override;
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    void nApplicationDeactivateHandler() override;
    void nApplicationInvokeHandler() override { saveDataForResumePlay(); }
    void nApplicationBackButtonClickHandler() override;

private:
    void makeMode();
    void makeControls();
    void followControls();
    void tapped();
    void toggleChapterList();

    // Speed, video and sound
    void setSpeedPlayback(double speed);
    void toggleVideoSelector();
    void toggleSoundSelector();
    void placeSelector(ChoiceRow& selector, double buttonTop) const;
    void selectVideo(AdaptiveBitrateSelectEvent& event);
    void selectSound(const Event& event);
    void limitResolution(ResolutionLimitEvent& event);
    void showPlayingResolution(VideoSizeChangeEvent& event);
    [[nodiscard]] static std::shared_ptr<OndemandAdaptiveVideoComponentModel> presenterModel();  ///< or none

    // The ways out
    void saveDataForResumePlay() const;
    void leave(bool isEnd);
    void connectionLost();
    void refused(const ConnectOndemandErrorEvent& refusal);
    void end(const QString& why);

    std::shared_ptr<OndemandCore> _core;
    std::shared_ptr<void> _playback;  // its user is needed
    bool _isConnected = true;         // else the clock tells nothing any more
    std::shared_ptr<OndemandRoomPages> _pages;
    std::shared_ptr<OndemandSettingsPanelComponent> _settingsPanelComponent;
    std::shared_ptr<OndemandControlPanelComponent> _controlPanel;
    std::shared_ptr<OndemandChapterListComponent> _chapterList;
    std::shared_ptr<OndemandAbrControllerComponent> _abrControllerComponent;
    std::shared_ptr<OndemandAudioControllerComponent> _audioControllerComponent;
    std::shared_ptr<OndemandResumeNotify> _resumeNotify;
    std::shared_ptr<OndemandQstaffComponent> _qstaffComponent;
    std::shared_ptr<OndemandLoadingComponent> _loadingClip;
    std::vector<std::shared_ptr<QZContainer>> _controls;  // all of these
};

}  // namespace aulivo
