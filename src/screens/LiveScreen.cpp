/*
 * Runs the room of a live seminar and sees to it that it is left in an orderly way. initialize()
 * builds the pages, the settings panel and the staff component; willStackPush() then starts
 * listening to the application, the core and the room data. Whatever can end the stay passes
 * through _state, which keeps competing events from each starting an exit of their own.
 * stopFollowing() undoes the listening and may run more than once, since leaving, popping and
 * destroying all call it.
 */
#include "screens/LiveScreen.h"

#include "app/InvokeDataManager.h"
#include "app/SeminarNotificationNames.h"
#include "app/Text.h"
#include "components/pages/LivePhonePages.h"
#include "components/pages/LiveSuiteMode.h"
#include "components/room/HostNotices.h"
#include "components/room/LiveRoomWindows.h"
#include "components/room/LiveSettingsPanelComponent.h"
#include "components/speaking/CamMicSettingsContent.h"
#include "core/DeviceTypeUtils.h"
#include "data/LiveServerConnectionErrorReason.h"
#include "data/MessageData.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/RemoteEvent.h"
#include "media/LocalMobileCameraManager.h"
#include "media/LocalMobileMicrophoneManager.h"
#include "qstaff/LiveQstaffComponent.h"
#include "runtime/input/PointerEvent.h"
#include "screens/leaveSeminar.h"
#include "skins/Palette.h"
#include "ui/QZActionSheet.h"
#include "ui/QZAlert.h"
#include "ui/QZAlertEvent.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZNotify.h"

namespace aulivo {

using Names = SeminarNotificationNames;
using QZMobileUtil::optimizeSize;

namespace {

std::shared_ptr<QZMobileApplication> application()
{
    return QZMobileApplication::getInstance();
}

}  // namespace

void LiveScreen::initialize()
{
    QZScreen::initialize();
    setBackground(palette::page);
    _core = LiveCore::getInstance();
    const bool isPhone = DeviceTypeUtils::isSmartPhone();
    if (isPhone)
        _pages = make<LivePhonePages>();
    else
        _pages = make<LiveSuiteMode>();
    addChild(_pages);
    _settingsPanel = make<LiveSettingsPanelComponent>(isPhone);
    addChild(_settingsPanel);
    _qstaffComponent = make<LiveQstaffComponent>();
    addChild(_qstaffComponent);
    addEventListener(PointerEvent::click, {this, [this] { _qstaffComponent->addAuthKey(); }});
    _windows = make<LiveRoomWindows>();
}

void LiveScreen::layout()
{
    QZScreen::layout();
    // Made last of the three components that are placed here, so a layout in the middle of
    // initialize() waits until all exist.
    if (!_qstaffComponent)
        return;
    _pages->setSize(width(), height());
    // A column is a button and its padding; the second one needs no padding after it. With buttons
    // of 40, padding of 10 and a margin of 30, column is 50 and columns 90, so on a width of 800
    // the panel starts at 680.
    const double column = _settingsPanel->buttonDiameter() + LiveSettingsPanelComponent::buttonPadding();
    const double columns = column + _settingsPanel->buttonDiameter();
    const double margin = optimizeSize(30);
    const double top = optimizeSize(17);
    _settingsPanel->setPosition(width() - columns - margin, top);
    _settingsPanel->layout();
    // The head of the second column is often taken; the rest of it only on a phone held across.
    const bool isWide = width() > height();
    // With the numbers above and a top of 17, a wide screen gives up nothing at the top and 120 at
    // the side, an upright one 67 at the top and 80 at the side.
    _pages->setCoveredStrips(isWide ? 0 : top + column, margin + (isWide ? columns : column));
    constexpr int mostButtons = 6;  // in a column
    // Six buttons of 40 with padding of 10 end at 17 + 300 - 10 = 307, as the last one has no
    // padding below it.
    _pages->setButtonColumn({margin + _settingsPanel->buttonDiameter(),
                             top + mostButtons * column - LiveSettingsPanelComponent::buttonPadding()});
    _qstaffComponent->setSize(width(), height());
}

void LiveScreen::changeVideoMode()
{
    _pages->changeVideoMode();
}

// On the stack of screens

void LiveScreen::willStackPush()
{
    const auto center = NotificationCenter::getDefaultCenter();
    center->addObserver({this, [this] { toBackground(); }}, Names::nApplicationDeactivate);
    center->addObserver({this, [this] { goBack(); }}, Names::nApplicationBackButtonClick);
    _pages->enter();
    followCore();
    followRoom();
    const auto define = LiveDefine::getInstance();
    // The same two settings make LiveNameInputScreen ask for the devices before the room is
    // entered.
    if (define->optionAudienceRemarking() && define->enabledMobileRemarks())
        CamMicSettingsContent::show();
}

void LiveScreen::stopFollowing()
{
    // Set before anything is taken down, so that an event arriving meanwhile can't start another
    // exit.
    _state = State::Leaving;
    NotificationCenter::getDefaultCenter()->removeObserver(this);
    LiveRoomDataManager::getInstance()->removeEventListenersOf(this);
    _core->removeEventListenersOf(this);
    closeWindows();
    application()->hidePopupView(std::exchange(_lostAlert, nullptr));
}

/// Before the room has gone, so that nobody opens anything over what comes next.
void LiveScreen::destroy()
{
    // An empty _pages marks a screen that is destroyed already. toBackground() relies on it,
    // because the pop that follows its destroy() calls this again.
    if (!_pages)
        return;
    stopFollowing();
    std::exchange(_pages, nullptr)->destroy();  // ahead of the panel, which resets the layout
    _settingsPanel->destroy();
    std::exchange(_qstaffComponent, nullptr)->destroy();
    removeAllChildren();
    QZScreen::destroy();
}

/// All ways out begin with it. Nothing opens any more while the servers are being left.
void LiveScreen::closeWindows()
{
    setPointerChildrenEnabled(false);
    _windows->destroy();
    LocalMobileCameraManager::release();
    LocalMobileMicrophoneManager::release();
}

// What the room tells

void LiveScreen::followCore()
{
    using Failed = ConnectLiveErrorEvent;
    using Told = LiveCoreEvent;
    _core->addEventListener(RemoteEvent::ACCEPT_MESSAGE, {this, &LiveScreen::showNotice});
    // The announcement only quiets the pages. The exit itself waits for END_SEMINAR or
    // COERCION_EXIT.
    _core->addEventListener({RemoteEvent::WILL_END_SEMINAR, RemoteEvent::WILL_COERCION_EXIT},
                            {this, [this] { _pages->stopFollowing(); }});
    _core->addEventListener(RemoteEvent::END_SEMINAR, {this, &LiveScreen::seminarEnded});
    _core->addEventListener(RemoteEvent::COERCION_EXIT, {this, [this] { exitForce("COERCION_EXIT_MESSAGE"_text); }});
    _core->addEventListener(RemoteEvent::REJECTED_BY_MULTI_LOGIN,
                            {this, [this] { exitForce("MULTI_LOGIN_ERROR"_text); }});
    _core->addEventListener(
        {Failed::DID_CONNECT_ERROR_ON_CENTER_SERVER, Failed::DID_CONNECT_ERROR_ON_RELAY_SERVER,
         Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER, Failed::DID_CONNECT_ERROR_ON_WHITEBOARD_SERVER,
         Failed::DID_PROTOCOL_ERROR_ON_RELAY_SERVER},
        {this, &LiveScreen::connectFailed});
    _core->addEventListener(
        {Told::DID_ILLEGAL_DISCONNECT_FROM_CENTER_SERVER, Told::DID_ILLEGAL_DISCONNECT_FROM_RELAY_SERVER,
         Told::DID_ILLEGAL_DISCONNECT_FROM_STRAMING_SERVER},
        {this, &LiveScreen::disconnectSeminarIllegal});
}

void LiveScreen::followRoom()
{
    using Changed = LiveRoomDataPropertyChangeEvent;
    const auto room = LiveRoomDataManager::getInstance();
    room->addEventListener(Changed::DID_CHANGE_KEEP_ALIVE, {this, &LiveScreen::tellOfSilence});
    room->addEventListener(Changed::DID_CHANGE_LOGINED, {this, &LiveScreen::didLogOut});
}

void LiveScreen::tellOfSilence(const PropertyChangeEvent& event)
{
    // True means that the keep-alive works again, false that it failed. Either way the room stays
    // open.
    const bool isOver = event.newValue().truth();
    QZNotify::notify(isOver ? "ERROR_OF_SUCCESS_KEEP_ALIVE"_text : "ERROR_OF_FAILED_KEEP_ALIVE"_text);
}

void LiveScreen::showNotice(RemoteEvent& event)
{
    if (const auto notice = event.record<MessageData>())
        HostNotices::show(notice);
}

// The ways out

void LiveScreen::goBack()
{
    // The windows get leave() as a callback and decide whether it runs. Once a way out has begun,
    // the back key does nothing.
    if (_state == State::InRoom)
        _windows->goBack([this] { leave(); });
}

void LiveScreen::leave()
{
    // Listening ends first, so that the disconnecting that follows isn't taken for a lost
    // connection.
    stopFollowing();
    leaveSeminar(share(this));
}

void LiveScreen::seminarEnded()
{
    // Unlike the other exits this one also overtakes ConnectionLost and ForcedOut, where a message
    // is still waiting for its answer. Only Leaving holds it back, so a repeated event has no
    // effect.
    if (std::exchange(_state, State::Leaving) != State::Leaving)
        exitFromLiveRoom(share(this), Names::nExitFromLiveRoomAfterSeminarEnds);
}

/// The servers are being left already.
void LiveScreen::exitForce(Text message)
{
    if (_state != State::InRoom)
        return;
    _state = State::ForcedOut;
    InvokeDataManager::forget();
    closeWindows();
    // The callback holds the screen, which therefore outlives the wait for the answer. Until then
    // ForcedOut keeps a lost connection or a move to the background from starting a second exit.
    QZActionSheet::show(message, {}, {QZActionButtonInfo("LABEL_YES"_text, [self = share(this)] { self->leave(); })});
}

void LiveScreen::connectFailed(ConnectLiveErrorEvent& event)
{
    // A failed call alone doesn't end the room; any other reason counts as a lost connection.
    if (event.reason() != LiveServerConnectionErrorReason::ERROR_CALL_FAILED)
        disconnectSeminarIllegal();
}

void LiveScreen::disconnectSeminarIllegal()
{
    if (_state != State::InRoom)
        return;
    // From here on goBack() and exitForce() are ignored, while toBackground() may still leave with
    // the alert open.
    _state = State::ConnectionLost;
    InvokeDataManager::forget();
    closeWindows();
    make<DisconnectLiveAction>()->run();
    _lostAlert = QZAlert::show("ERROR_OF_DISCONNECT_FROM_LIVE_SEMINAR"_text);
    _lostAlert->addEventListener(QZAlertEvent::CLOSE, {this, &LiveScreen::didReadOfLoss});
}

/// Mostly somebody is about to say why. If nobody does, the room must not stay open without a word.
void LiveScreen::didLogOut()
{
    // Put off so that a handler still to come in this turn, such as the one for a multiple login,
    // can set its own state and message first. The login is then looked at again, and _pages tells
    // whether the screen still exists.
    Schedule::instance().after(0, Callback<void()>(this, [this] {
                                   if (_pages && !LiveRoomDataManager::getInstance()->logined())
                                       disconnectSeminarIllegal();
                               }));
}

void LiveScreen::didReadOfLoss()
{
    // The alert is closing by itself, so stopFollowing() must not find it and hide it again.
    _lostAlert.reset();
    _state = State::Leaving;
    exitFromLiveRoom(share(this));
}

/// The screen below enters anew when the user comes back.
void LiveScreen::toBackground()
{
    if (_state == State::Leaving || _state == State::ForcedOut)
        return;
    // Keeps the screen alive to the end of this method, though the pop may drop the stack's hold
    // on it.
    const auto self = share(this);
    // Comes before the disconnecting, whose events would otherwise open the alert about a lost
    // connection.
    _state = State::Leaving;
    InvokeDataManager::remember();
    make<DisconnectLiveAction>()->run();
    destroy();
    application()->popView();
}

}  // namespace aulivo
