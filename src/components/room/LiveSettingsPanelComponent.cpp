/*
 * Adds the live room's own buttons to those of the base panel and arranges them in a grid two
 * columns wide. Three sources steer what is visible: the settings at creation, the room and
 * speaking models through updateRemarkButtons, and the poll through didUpdatePoll. Clicks go out
 * to the models, and the buttons change when the models report back, not in the click handlers.
 * Since hidden buttons take up no row, a change of visibility in the column calls for
 * adjustButtonPosition.
 */
#include "components/room/LiveSettingsPanelComponent.h"

#include "app/parts.h"
#include "business/polls/LiveQuickEnqueteDataManager.h"
#include "business/speaking/LiveAudienceRemarkProcessManager.h"
#include "business/speaking/LiveAudienceRemarkRequestModel.h"
#include "business/speaking/LiveAudienceRemarkRequestModelEvent.h"
#include "business/video/LiveMovieControlModel.h"
#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "components/pages/LayoutPlayModeManager.h"
#include "components/polls/LiveQuickEnquetePopoverViewContent.h"
#include "components/room/InfoPopoverContent.h"
#include "components/speaking/CamMicSettingsContent.h"
#include "data/OperationType.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/video/LiveStreamObserverManager.h"
#include "net/NetworkWatch.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZNotify.h"
#include "whiteboard/pages/ImageLayer.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

double LiveSettingsPanelComponent::buttonPadding()
{
    return optimizeSize(15);
}

void LiveSettingsPanelComponent::initialize()
{
    // Has to come first: it makes the layout, video and audio buttons and the videoModeManager
    // that the steps below rely on.
    SettingsPanelComponent::initialize();
    addButtons();
    followSpeaking();
    followPoll();
    // The counterpart to didUpdateVideoMode, which disables the button and starts this timer.
    _invalidVideoMuteTimer->addEventListener(Timer::timer, {this, [this] { changeVideoButton->setEnabled(true); }});
}

void LiveSettingsPanelComponent::destroy()
{
    // The timer's listener touches changeVideoButton, so it is stopped before the base removes the
    // buttons. An open question is withdrawn as well, because its answer would call into this
    // panel.
    _invalidVideoMuteTimer->stop();
    _remarkConfirm.withdraw();
    _speaking->destroy();
    SettingsPanelComponent::destroy();
}

// The buttons

void LiveSettingsPanelComponent::addButtons()
{
    const auto define = LiveDefine::getInstance();
    // The base has already shown this button on tablets. Hidden here, it gives its row to the next
    // one.
    if (define->isLayoutProtect())
        changeLayoutButton->setVisible(false);
    using Panel = LiveSettingsPanelComponent;
    const auto add = [this](const SkinClassSet& skin, const EventHandler& onClick) {
        return parts::addButton(*this, skin, onClick);
    };
    // buttonDiameter reads the width of this button, so it must exist before anything is placed.
    _infoButton = add(SkinConst::InfoButtonSkin(), {this, &Panel::showInformation});
    _resetButton = add(SkinConst::ReloadButtonSkin(), {this, &Panel::reload});
    _questionnaireButton = add(SkinConst::QuestionnaireButtonSkin(), {this, &LiveQuickEnquetePopoverViewContent::show});
    _camMicButton = add(SkinConst::MicCameraSettingButtonSkin(), {this, &CamMicSettingsContent::show});
    _camMicButton->setVisible(define->optionAudienceRemarking() && define->enabledMobileRemarks());
    _audienceRemarkButton = add(SkinConst::AudienceRemarkRequestButtonSkin(), {this, &Panel::askForRemark});
    _cancelAudienceRemarkButton =
        add(SkinConst::AudienceRemarkRequestCancelButtonSkin(), {this, &Panel::askToCancelRemark});
}

void LiveSettingsPanelComponent::layout()
{
    SettingsPanelComponent::layout();
    // This is the last button that addButtons makes. Once it is there, so are the others that
    // adjustButtonPosition uses, and a layout that comes earlier skips the placing.
    if (_cancelAudienceRemarkButton)
        adjustButtonPosition();
}

/// One column from the top down. On phones the place left of its head is that of the request to speak, and what the
/// screen has no room for goes on below that.
void LiveSettingsPanelComponent::adjustButtonPosition()
{
    const double step = buttonDiameter() + buttonPadding();
    const auto application = app();
    const double room = application ? application->stageSize().height() - y() : 0;
    // The last button needs no gap below it, hence the added padding. With a diameter of 45 and a
    // padding of 15 the step is 60, and a room of 300 gives 315 / 60, so 5 rows, which end at 285.
    // Without an application the room is 0, and the minimum of 1 still keeps the head of the
    // column.
    const int rowsOnPhone = std::max(1, static_cast<int>((room + buttonPadding()) / step));
    int row = 0;
    const auto place = [&](std::initializer_list<Button> buttons) {
        const bool fits = !isSmartphoneMode || row < rowsOnPhone;
        // Buttons that fit stand in the right column at x = step. With 5 rows on a phone, row 5
        // goes to the left column at y = step * 1, just below the request button at the origin,
        // and row 6 to step * 2. On tablets everything fits by definition.
        for (const Button& button : buttons)
            button->setPosition(fits ? step : 0, step * (fits ? row : row - rowsOnPhone + 1));
    };
    const auto placeVisible = [&](const Button& button) {
        place({button});
        // A hidden button gets the position of the next visible one but does not use up the row.
        // It would overlap that one if it were shown without placing again.
        row += button->isVisible() ? 1 : 0;
    };
    placeVisible(_infoButton);
    placeVisible(_resetButton);
    placeVisible(changeLayoutButton);
    placeVisible(changeVideoButton);
    placeVisible(changeAudioButton);
    placeVisible(_camMicButton);
    placeVisible(_questionnaireButton);
    if (isSmartphoneMode) {
        _audienceRemarkButton->setPosition(0, 0);
        _cancelAudienceRemarkButton->setPosition(0, 0);
    } else {
        // Both get the same spot below the last visible button, which works because
        // updateRemarkButtons shows at most one of them.
        place({_audienceRemarkButton, _cancelAudienceRemarkButton});
    }
}

void LiveSettingsPanelComponent::showInformation()
{
    QZMobileApplication::getInstance()->showPopoverView(make<InfoPopoverContent>(), nullptr, {},
                                                        InfoPopoverContent::place(), false);
}

void LiveSettingsPanelComponent::reload()
{
    // Logs the request, then has streams, whiteboard images, whiteboard connection and network try
    // again one after another. No result is looked at, so the notice says that a reload was asked
    // for, not that it succeeded.
    ClientEventLogger::submitOperation(OperationType::REFRESH);
    const auto core = LiveCore::getInstance();
    LiveStreamObserverManager::getInstance()->lookAgain();
    core->startRefreshStreams();
    ImageLayer::renewUnusable();
    core->reconnectWhiteboardServer(false);
    core->network()->connectNow();
    QZNotify::notify("NOTICE_RELOAD"_text);
}

void LiveSettingsPanelComponent::onClickChangeLayoutButton()
{
    using Layouts = LayoutPlayModeManager;
    // Repeats the cycle of the base class to name the coming layout in the log; the switch itself
    // is made by the base. The two must stay in step. From DEFAULT_LAYOUT the log reads "audience
    // tablet MAX_VIDEO_LAYOUT".
    static const QHash<int, QString> nextLayouts = {
        {Layouts::DEFAULT_LAYOUT, u"MAX_VIDEO_LAYOUT"_s},
        {Layouts::MAX_VIDEO_LAYOUT, u"MAX_WB_AND_SHARING_LAYOUT"_s},
        {Layouts::MAX_WB_AND_SHARING_LAYOUT, u"DEFAULT_LAYOUT"_s},
    };
    // A layout outside the cycle, such as a page of a phone, yields an empty string, and then
    // nothing is logged or switched.
    const QString next = nextLayouts.value(Layouts::getInstance()->currentLayout());
    if (next.isEmpty())
        return;
    ClientEventLogger::submitOperation(OperationType::CHANGE_LAYOUT, u"audience tablet "_s + next);
    SettingsPanelComponent::onClickChangeLayoutButton();
}

/// While there is a movie its stream needs time to follow the switch.
void LiveSettingsPanelComponent::didUpdateVideoMode()
{
    // Comes before the early return, so the button gets its new skin whether or not there is a
    // movie.
    SettingsPanelComponent::didUpdateVideoMode();
    if (LiveMovieControlModel::getInstance()->status() == MoviePlayData::NEUTRAL)
        return;
    changeVideoButton->setEnabled(false);
    _invalidVideoMuteTimer->reset();
    // The mode has already changed when this runs: switching video back on locks the button for 5
    // seconds, switching it off for half a second. The delay is set anew each time because it
    // depends on the direction.
    _invalidVideoMuteTimer->setDelay(videoModeManager->appReceiveVideo() ? 5000 : 500);
    _invalidVideoMuteTimer->start();
}

// Speaking

void LiveSettingsPanelComponent::followSpeaking()
{
    using Told = LiveAudienceRemarkRequestModelEvent;
    using Changed = LiveRoomDataPropertyChangeEvent;
    _speaking = LiveAudienceRemarkRequestModel::getInstance();
    // The permission, the publishing state and the process manager all lead to the same update,
    // which reads everything afresh. It therefore doesn't matter which of them changed, or in what
    // order.
    LiveRoomDataManager::getInstance()->addEventListener(
        {Changed::DID_CHANGE_AUDIENCE_REMARK_PERMISSION, Changed::DID_CHANGE_PUBLISHING},
        {this, &LiveSettingsPanelComponent::updateRemarkButtons});
    LiveAudienceRemarkProcessManager::getInstance()->follow({PropertyChangeEvent::PROPERTY_CHANGE}, this,
                                                            &LiveSettingsPanelComponent::updateRemarkButtons);
    _speaking->addEventListener(Told::DID_REQUEST_TO_BE_SPEAKER,
                                {this, [] { QZNotify::notify("NOTICE_REQUEST_AUDIENCE_REMARK"_text); }});
}

void LiveSettingsPanelComponent::updateRemarkButtons()
{
    const auto room = LiveRoomDataManager::getInstance();
    // All four must hold before either button appears; requesting() then chooses which. If
    // publishing ends while a request is pending, both vanish.
    const bool mayAsk = room->publishing() && room->audienceRemarkPermission() && _speaking->isNutral() &&
                        LiveDefine::getInstance()->enabledMobileRemarks();
    _audienceRemarkButton->setVisible(mayAsk && !_speaking->requesting());
    _cancelAudienceRemarkButton->setVisible(mayAsk && _speaking->requesting());
    // An open question about asking or canceling has lost its point, and a late yes would send the
    // model something the room no longer allows.
    if (!mayAsk)
        _remarkConfirm.withdraw();
}

void LiveSettingsPanelComponent::askForRemark()
{
    QZMobileApplication::getInstance()->hidePopoverView();
    // Nothing is sent on the click itself; the model hears of it in the callback.
    _remarkConfirm.ask("CONFIRM_REQUEST_AUDIENCE_REMARK"_text, "LABEL_REQUEST_AUDIENCE_REMARK"_text,
                       "LABEL_CANCEL"_text, [this] { _speaking->requestRemarkAsSpeaker(); });
}

void LiveSettingsPanelComponent::askToCancelRemark()
{
    QZMobileApplication::getInstance()->hidePopoverView();
    _remarkConfirm.ask("CONFIRM_CANCEL_REQUEST_AUDIENCE_REMARK"_text, "LABEL_YES"_text, "LABEL_NO"_text,
                       [this] { _speaking->cancelRequestRemarkAsSpeaker(); });
}

// The poll

void LiveSettingsPanelComponent::followPoll()
{
    using Told = QuickEnqueteDataManagerEvent;
    _poll = LiveQuickEnqueteDataManager::getInstance();
    _poll->follow({Told::DID_UPDATE_OPEN_QUICK_ENQUETE_STATUS, Told::DID_UPDATE_QUICK_ENQUETE_IS_RECEIVING}, this,
                  &LiveSettingsPanelComponent::didUpdatePoll);
}

void LiveSettingsPanelComponent::didUpdatePoll()
{
    // Either state is enough, so the button stays when the poll stops receiving but is public.
    _questionnaireButton->setVisible(_poll->isReceiving() || _poll->isPublic());
    // This button counts as a row while visible, so on tablets the request buttons below it move
    // by one step.
    adjustButtonPosition();
}

}  // namespace aulivo
