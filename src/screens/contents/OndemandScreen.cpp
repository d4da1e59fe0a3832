/*
 * Runs the room in which a recording is played. initialize() fetches the core, willStackPush()
 * builds pages and controls and listens to the core, and didStackPush() starts playback. From then
 * on events steer it: the controls and pages report choices and sizes, and the handlers pass them
 * to the presenter's model, the play mode manager or the bar. leave() saves the place and chooses
 * the next screen, while end() serves a failed connection and clears _isConnected, which stops
 * further saving.
 */
#include "screens/contents/OndemandScreen.h"

#include "app/Absence.h"
#include "app/MainModelLocator.h"
#include "app/OndemandSizeUtil.h"
#include "app/Text.h"
#include "app/WebBrowserFactory.h"
#include "app/localData/LocalDataManager.h"
#include "business/video/VideoPlayModeManager.h"
#include "components/pages/OndemandPhonePages.h"
#include "components/pages/OndemandSuiteMode.h"
#include "components/pages/ResolutionLimitEvent.h"
#include "components/player/AdaptiveBitrateSelectEvent.h"
#include "components/player/ControlPanelEvent.h"
#include "components/player/OndemandAbrControllerComponent.h"
#include "components/player/OndemandAudioControllerComponent.h"
#include "components/player/OndemandChapterListComponent.h"
#include "components/player/OndemandControlPanelComponent.h"
#include "components/player/OndemandLoadingComponent.h"
#include "components/player/OndemandResumeNotify.h"
#include "components/player/OndemandSettingsPanelComponent.h"
#include "components/video/MobileVideoPlayModeManager.h"
#include "components/video/OndemandPresenterSeatComponent.h"
#include "components/video/VideoSizeChangeEvent.h"
#include "core/DeviceTypeUtils.h"
#include "data/recording/OndemandRecDataConfiguration.h"
#include "data/recording/SpeedPlaybackModel.h"
#include "data/settings/OndemandDefine.h"
#include "ondemand/OndemandCore.h"
#include "ondemand/join/ConnectOndemandErrorEvent.h"
#include "ondemand/join/OndemandViewingLogger.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "ondemand/timeline/SceneOrderManager.h"
#include "ondemand/video/OndemandAdaptiveVideoComponentModel.h"
#include "qstaff/OndemandQstaffComponent.h"
#include "runtime/input/PointerEvent.h"
#include "screens/contents/EnterToOndemandProcessScreen.h"
#include "screens/contents/OndemandDescriptionScreen.h"
#include "screens/contents/OndemandExitFormEnqueteScreen.h"
#include "screens/leaveSeminar.h"
#include "screens/replaceScreen.h"
#include "skins/Palette.h"

namespace aulivo {

using OndemandSizeUtil::optimizeSize;

void OndemandScreen::initialize()
{
    AbstractMobileScreen::initialize();
    setBackground(palette::page);
    _core = OndemandCore::getInstance();
}

// The pages are added before the controls and so lie beneath them. Until this has run, layout()
// does no more than its base.
void OndemandScreen::makeMode()
{
    if (DeviceTypeUtils::isSmartPhone())
        _pages = make<OndemandPhonePages>();
    else
        _pages = make<OndemandSuiteMode>();
    _pages->addEventListener({ResolutionLimitEvent::CHANGE, ResolutionLimitEvent::CLEAR},
                             {this, &OndemandScreen::limitResolution});
    _pages->addEventListener(VideoSizeChangeEvent::CHANGE, {this, &OndemandScreen::showPlayingResolution});
    addChild(_pages);
    makeControls();
    followControls();
}

void OndemandScreen::makeControls()
{
    const auto define = OndemandDefine::getInstance();
    _settingsPanelComponent = make<OndemandSettingsPanelComponent>(DeviceTypeUtils::isSmartPhone());
    _controlPanel = make<OndemandControlPanelComponent>();
    _chapterList = make<OndemandChapterListComponent>();
    _abrControllerComponent = make<OndemandAbrControllerComponent>();
    _abrControllerComponent->setResolution(OndemandRecDataConfiguration::resolutionArray(), define->fixedResolution(),
                                           !define->streamServerProtocol.isEmpty());
    _audioControllerComponent = make<OndemandAudioControllerComponent>();
    _resumeNotify = make<OndemandResumeNotify>();
    _qstaffComponent = make<OndemandQstaffComponent>();
    _loadingClip = make<OndemandLoadingComponent>();
    // destroy() goes through this same list, so a new control belongs in it, or it is neither
    // added to the screen nor reached there. The loading clip is last and lies over everything
    // else.
    _controls = {_settingsPanelComponent,   _controlPanel, _chapterList,     _abrControllerComponent,
                 _audioControllerComponent, _resumeNotify, _qstaffComponent, _loadingClip};  // from the bottom up
    for (const auto& part : _controls)
        addChild(part);
}

// Must follow makeControls(), which creates the objects that are listened to here.
void OndemandScreen::followControls()
{
    using Panel = OndemandSettingsPanelComponent;
    using Bar = ControlPanelEvent;
    _settingsPanelComponent->addEventListener(Panel::SHOW_VIDEO_CONTROLLER,
                                              {this, &OndemandScreen::toggleVideoSelector});
    _settingsPanelComponent->addEventListener(Panel::SHOW_AUDIO_CONTROLLER,
                                              {this, &OndemandScreen::toggleSoundSelector});
    _abrControllerComponent->addEventListener(AdaptiveBitrateSelectEvent::SELECT, {this, &OndemandScreen::selectVideo});
    _audioControllerComponent->addEventListener(OndemandAudioControllerComponent::CHANGE,
                                                {this, &OndemandScreen::selectSound});

    _controlPanel->addEventListener(Bar::DID_CLICK_CHAPTER_LIST_BUTTON, {this, &OndemandScreen::toggleChapterList});
    _controlPanel->addEventListener(Bar::DID_CLICK_SPEED_BUTTON,
                                    {this, [this](Event& event) { setSpeedPlayback(event.value().toNumber()); }});
    _controlPanel->addEventListener(Bar::DID_CLICK_END_BUTTON, {this, [this] { leave(true); }});
    // Releases the bar when the list is about to go, else it would stay held on show by
    // toggleChapterList().
    _chapterList->addEventListener(Bar::WILL_HIDE_CHAPTER_LIST,
                                   {this, [this] { _controlPanel->setForceShowMode(false); }});
    addEventListener(PointerEvent::click, {this, &OndemandScreen::tapped});
}

// On the stack of screens

void OndemandScreen::willStackPush()
{
    AbstractMobileScreen::willStackPush();
    makeMode();
    const auto define = OndemandDefine::getInstance();
    _pages->enter(define->defaultPlayerLayout(), define->isLayoutProtect());
    // Listening starts before didStackPush() calls playStart(), so that a failure during the start
    // is heard too. Both kinds of disconnection end alike.
    _core->addEventListener({OndemandCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_STREAMING_SERVER,
                             OndemandCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_CDN_STREAMING_SERVER},
                            {this, &OndemandScreen::connectionLost});
    _core->addEventListener(ConnectOndemandErrorEvent::DID_CONNECT_ERROR_ON_STREAMING_SERVER,
                            {this, &OndemandScreen::refused});
}

void OndemandScreen::didStackPush()
{
    AbstractMobileScreen::didStackPush();
    const auto store = LocalDataManager::getInstance();
    store->updateLastPlayDateOndemand();
    // The answer of playStart() decides about the notice, not the stored position alone.
    if (_core->playStart(store->getOndemandResumePosition()).isResumeMode()) {
        _resumeNotify->show();
        // The notice is centred by its own width and height, so the layout is run again now that
        // it shows.
        layout();
    }
    // Playback that starts while the application is inactive is paused at once, as
    // nApplicationDeactivateHandler() does with playback already running.
    if (!MainModelLocator::getInstance()->applicationActivation)
        OndemandTimelineManager::getInstance()->pause();
    // Held in the member for as long as the room lives; destroy() lets go of it.
    _playback = Absence::getInstance()->begin(Absence::Pursuit::Recording);
}

/// The next screen is there already.
void OndemandScreen::didStackPop()
{
    // Comes ahead of runDisconnect(), so that the disconnection wanted here can't come back as
    // connectionLost() and raise an alert.
    _core->removeEventListenersOf(this);
    WebBrowserFactory::forceHide();
    AbstractMobileScreen::didStackPop();
    OndemandViewingLogger::getInstance()->initialize();
    _core->runDisconnect();
}

void OndemandScreen::destroy()
{
    // _pages is null before makeMode() and after the first call, so a repeated destroy() ends
    // here.
    if (!_pages)
        return;
    _playback.reset();
    // The member is emptied before the pages are destroyed, so a layout() set off meanwhile finds
    // null and leaves them alone.
    std::exchange(_pages, nullptr)->destroy();  // ahead of the panel, which resets the layout
    for (const auto& part : _controls)
        part->destroy();
    AbstractMobileScreen::destroy();
}

void OndemandScreen::layout()
{
    AbstractMobileScreen::layout();
    // The loading clip is the last control to be made, so once it exists the others do too. The
    // pages are checked separately because destroy() clears them alone.
    if (!_loadingClip || !_pages)
        return;
    _pages->setSize(width(), height());
    _loadingClip->setSize(width(), height());
    _qstaffComponent->setSize(width(), height());
    _controlPanel->placeAtBottom(width(), height());

    const double margin = optimizeSize(15);
    // Right-aligned: in a window 1000 wide, with a margin of 15 and a panel 60 wide, x is 925 and
    // the strip reported to the pages is 75. The selectors below are placed by the panel's
    // position, so this must come first.
    _settingsPanelComponent->setPosition(width() - margin - _settingsPanelComponent->width(), margin);
    _pages->setCoveredStrips(0, _settingsPanelComponent->width() + margin);
    placeSelector(*_abrControllerComponent, _settingsPanelComponent->videoButtonTop());
    placeSelector(*_audioControllerComponent, _settingsPanelComponent->audioButtonTop());

    const double frame = optimizeSize(30);
    _chapterList->setPosition(frame, frame);
    // In a window of 1000 by 600, with a frame of 30 and a bar 50 high, the list gets 940 by 490.
    // It ends at 520, one frame above the bar's top at 550.
    _chapterList->setSize(width() - 2 * frame, height() - 2 * frame - _controlPanel->barHeight());
    _resumeNotify->setPosition((width() - _resumeNotify->width()) / 2, (height() - _resumeNotify->height()) / 2);
}

// A tap closes both selectors first. With the chapter list open it does nothing more, because
// toggleChapterList() holds the bar on show and toggling it would work against that.
void OndemandScreen::tapped()
{
    _abrControllerComponent->hide();
    _audioControllerComponent->hide();
    if (_chapterList->isVisible())
        return;
    _controlPanel->toggle();
    _qstaffComponent->addAuthKey();
}

void OndemandScreen::toggleChapterList()
{
    // Visibility is read before the toggle: a hidden list is about to open, so the bar is forced
    // to show, and an open one frees it. In the other order the new state would be read and the
    // bar would do the opposite.
    _controlPanel->setForceShowMode(!_chapterList->isVisible());
    _chapterList->toggle();
}

// Speed, video and sound

void OndemandScreen::setSpeedPlayback(double speed)
{
    const auto speeds = SpeedPlaybackModel::getInstance();
    // The bar holds the present speed; there is no other copy in this class. If either speed is
    // unknown to the model, nothing changes, and the bar goes on showing the old one. It is
    // updated last, since the pages need the old and the new speed together.
    const auto* current = speeds->getSpeedPlaybackData(_controlPanel->speedPlayback());
    const auto* next = speeds->getSpeedPlaybackData(speed);
    if (!current || !next)
        return;
    _pages->switchSpeedStream(*current, *next);
    _controlPanel->setSpeedPlayback(speed);
}

void OndemandScreen::toggleVideoSelector()
{
    // Both selectors are placed beside the same panel, so the other one is closed before this one
    // is toggled.
    _audioControllerComponent->hide();
    _abrControllerComponent->toggle();
}

void OndemandScreen::toggleSoundSelector()
{
    _abrControllerComponent->hide();
    _audioControllerComponent->toggle();
}

/// Beside its button.
void OndemandScreen::placeSelector(ChoiceRow& selector, double buttonTop) const
{
    // With the panel at x 925 and a gap of 10, right is 915, and a row 200 wide starts at 715. The
    // width is read after wrapWithin(), because wrapping can change it.
    const double right = _settingsPanelComponent->x() - optimizeSize(10);
    selector.wrapWithin(right);
    selector.setPosition(right - selector.width(), _settingsPanelComponent->y() + buttonTop);
}

std::shared_ptr<OndemandAdaptiveVideoComponentModel> OndemandScreen::presenterModel()
{
    // Null when there is no presenter model or when it is of another kind, so callers must check.
    return std::dynamic_pointer_cast<OndemandAdaptiveVideoComponentModel>(VideoPlayModeManager::presenterVideoModel());
}

void OndemandScreen::selectVideo(AdaptiveBitrateSelectEvent& event)
{
    // Whatever isn't OFF turns video on, but only ABR touches the resolution. There a value above
    // 0, say 720, switches the presenter to that stream, and 0 goes back to automatic choice.
    // Without a presenter model just the receiving mode changes.
    MobileVideoPlayModeManager::getInstance()->setAppReceiveVideo(event.receiveVideoMode !=
                                                                  AdaptiveBitrateSelectEvent::OFF);
    const auto presenter = presenterModel();
    if (presenter && event.receiveVideoMode == AdaptiveBitrateSelectEvent::ABR) {
        if (event.resolution > 0)
            presenter->switchToStreamResolution(event.resolution);
        else
            presenter->autoAdaptiveBitrate();
    }
    _abrControllerComponent->hide();
}

void OndemandScreen::selectSound(const Event& event)
{
    MobileVideoPlayModeManager::getInstance()->setAppReceiveAudio(event.value().truth());
    _audioControllerComponent->hide();
}

void OndemandScreen::limitResolution(ResolutionLimitEvent& event)
{
    const auto presenter = presenterModel();
    if (!presenter)
        return;
    // On clearing, a fixed resolution above 0 wins over the viewer's choice: fixed 360 and
    // selected 480 hand over 360, fixed 0 and selected 480 hand over 480.
    const double fixed = OndemandDefine::getInstance()->fixedResolution();
    if (event.type() == ResolutionLimitEvent::CHANGE)
        presenter->setResolutionLimit(event.limitResolution);
    else
        presenter->clearResolutionLimit(fixed > 0 ? fixed : _abrControllerComponent->selectedResolution());
}

/// Of the presenter: the choice is about that stream.
void OndemandScreen::showPlayingResolution(VideoSizeChangeEvent& event)
{
    if (_pages->isPresenterVideo(event.target()))
        _abrControllerComponent->setPlayingResolution(event.videoHeight());
}

// The ways out

/// Scenes are counted as they are played.
void OndemandScreen::saveDataForResumePlay() const
{
    // Returning here leaves the place saved earlier untouched, so a lost connection doesn't
    // overwrite it.
    if (!_isConnected || !OndemandDefine::getInstance()->useResumePlayOption())
        return;
    const auto clock = OndemandTimelineManager::getInstance();
    const int scene = clock->currentScene();
    const int end = static_cast<int>(OndemandData::getInstance()->lengthOf(scene));  // the clock may be beyond it
    // The scene is stored by its index in the playing order, not by its number, and the time is
    // cut to the scene's length: at 61200 in a scene of 60000, 60000 is saved.
    LocalDataManager::getInstance()->updateOndemandResumePosition(
        OndemandStartPositionData(SceneOrderManager::getInstance()->getOrderIndex(scene),
                                  std::min(clock->currentTime(), end), OndemandStartPositionType::RESUME));
}

void OndemandScreen::nApplicationDeactivateHandler()
{
    // The clock is stopped first, so the place saved is the one where playback stands.
    OndemandTimelineManager::getInstance()->pause();
    saveDataForResumePlay();
}

void OndemandScreen::nApplicationBackButtonClickHandler()
{
    if (_isConnected)  // else an alert leads out
        leave(false);
}

void OndemandScreen::leave(bool isEnd)
{
    saveDataForResumePlay();  // the room's end drops the recording
    // A questionnaire that is due comes first and is handed isEnd, since it makes the same choice
    // between the exit and the description afterwards. The branches below must therefore agree
    // with its goToNextScreen().
    if (const auto questionnaire = OndemandExitFormEnqueteScreen::due(isEnd))
        replaceScreen(questionnaire);
    else if (isEnd)
        exitFromLiveRoom(share(this));
    else
        replaceScreen(make<OndemandDescriptionScreen>());
}

void OndemandScreen::connectionLost()
{
    end("ERROR_OF_DISCONNECT_FROM_LIVE_SEMINAR"_text);
}

void OndemandScreen::refused(const ConnectOndemandErrorEvent& refusal)
{
    // The words come from the entering screen, so a refusal reads the same there and here.
    end(EnterToOndemandProcessScreen::connectError(refusal));
}

// Common end of a lost and a refused connection. The flag is cleared first, so neither the back
// key nor a deactivation acts on a dead room. The core's listeners go next, so a further error
// can't raise a second alert. The exit itself waits in the callback given to giveUp().
void OndemandScreen::end(const QString& why)
{
    _isConnected = false;
    _core->removeEventListenersOf(this);
    _loadingClip->changeLogingStatus(false);
    giveUp(why, {this, [this] { exitFromLiveRoom(share(this)); }});
}

}  // namespace aulivo
