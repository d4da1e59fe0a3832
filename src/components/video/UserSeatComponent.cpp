/*
 * Builds a seat from layers over the video and decides which of them are seen. Events of the
 * model, the modes of the followed user and the app's video switch lead to update(), which asks
 * the virtual questions anew, sets the layers and lays them out. Derived seats supply the model
 * and change the answers.
 */
#include "components/video/UserSeatComponent.h"

#include "components/video/HumanoidContainer.h"
#include "components/video/MobileVideoPlayModeManager.h"
#include "components/video/VideoUnreceiveContainer.h"
#include "components/video/seatPicture.h"
#include "ui/QZMobileUtil.h"
#include "ui/parts.h"

namespace aulivo {

using Told = VideoComponentModelEvent;

void UserSeatComponent::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundVisible(false);
    // Must come first: the listeners, followUser() and update() below all read the model.
    model = createModel();
    video = make<UserVideo>();
    addChild(video);
    addMessage();
    _videoDisablePanel = createVideoDisablePanel();
    addChild(_videoDisablePanel);
    // Made last of the layers, so setVisible() and layout() take it as the mark that the seat is
    // complete.
    _videoUnreceivePanel = make<VideoUnreceiveContainer>();
    addChild(_videoUnreceivePanel);
    modelAddEventListener();
    followUser();
    // A stream that is already there is attached at once, without waiting for DID_PLAY_STREAM.
    if (model->ns())
        video->attachNetStream(model->ns());
    update();
}

std::shared_ptr<QZContainer> UserSeatComponent::createVideoDisablePanel() const
{
    return make<HumanoidContainer>();
}

void UserSeatComponent::addMessage()
{
    _message = make<QZContainer>();
    _message->containment = Containment::Uncontained;
    _message->setBackgroundColors({0x7F8DA3, 0x627799});  // the seat's ground in the shade
    _message->setBackgroundVisible(true);
    addChild(_message);
    _messageLabel = parts::addLabel(*_message, QZMobileUtil::boldText(18, 0xFFFFFF, TextFormat::Align::Center));
    _messageLabel->setFilters({parts::shadow()});
}

void UserSeatComponent::destroy()
{
    // Without a model the seat was never built or is already destroyed, so a second call does
    // nothing.
    if (!model)
        return;
    stopListening();
    // The member is null before the model's destroy() runs, so an update() set off by it returns
    // at once.
    std::exchange(model, nullptr)->destroy();
    video->destroy();
    _videoDisablePanel->destroy();
    removeAllChildren();
    QZContainer::destroy();
}

// The model

void UserSeatComponent::modelAddEventListener()
{
    using Seat = UserSeatComponent;
    model->addEventListener(Told::WILL_PLAY_STREAM, {this, &Seat::willPlayStreamHandler});
    model->addEventListener(Told::DID_PLAY_STREAM, {this, &Seat::didPlayStreamHandler});
    model->addEventListener(Told::WILL_STOP_STREAM, {this, &Seat::willStopStreamHandler});
    model->addEventListener(Told::DID_STOP_STREAM, {this, &Seat::didStopStreamHandler});
    model->addEventListener(Told::DID_UPDATE_USER_DATA, {this, &Seat::didUpdateUserDataHandler});
    model->addEventListener(Told::DID_ERROR_PLAY_STREAM, {this, &Seat::didErrorPlayStreamHandler});
    model->addEventListener(Told::DID_RECEIVE_VIDEO, {this, &Seat::didReceiveVideoHandler});
    model->addEventListener(Told::DID_UNRECEIVE_VIDEO, {this, &Seat::update});
    // The former stream is let go here; didPlayStreamHandler() attaches what ns() gives then.
    model->addEventListener(Told::DID_UPDATE_NET_STREAM, {this, [this] { video->attachNetStream(nullptr); }});
    MobileVideoPlayModeManager::getInstance()->addEventListener(
        VideoPlayModeManagerEvent::DID_UPDATE_APP_VIDEO_PLAY_MODE, {this, &UserSeatComponent::update});
}

void UserSeatComponent::didPlayStreamHandler()
{
    video->attachNetStream(model->ns());
    update();
}

void UserSeatComponent::didStopStreamHandler()
{
    video->attachNetStream(nullptr);
    update();
}

void UserSeatComponent::didUpdateUserDataHandler()
{
    followUser();
    // What the video still holds belongs to the person before.
    video->clear();
    update();
}

void UserSeatComponent::followUser()
{
    using Changed = UserDataPropertyChangeEvent;
    // Otherwise the former user's modes would go on updating this seat, and following the same
    // user again would add the listeners twice.
    if (_followed)
        _followed->removeEventListenersOf(this);
    _followed = userData();
    if (_followed)
        _followed->addEventListener(
            {Changed::DID_CHANGE_AV_OFF_MODE, Changed::DID_CHANGE_AUDIO_OFF_MODE, Changed::DID_CHANGE_VIDEO_OFF_MODE},
            {this, &UserSeatComponent::update});
}

// What is seen

void UserSeatComponent::update()
{
    if (!model)
        return;
    const QString message = terminatedVideoAnnounce();
    video->setVideoVisible(enableShowVideo());
    video->setName(name());
    _messageLabel->setText(message);
    _message->setVisible(!message.isEmpty());
    _videoDisablePanel->setVisible(isShowVideoDisablePanel());
    _videoUnreceivePanel->setVisible(isShowVideoMutePanel());
    // A new message has another size, so it must be wrapped and centred again.
    layout();
}

bool UserSeatComponent::enableShowVideo() const
{
    return userData() && model->receiveVideo();
}

bool UserSeatComponent::isShowVideoDisablePanel() const
{
    const auto user = userData();
    // Sound alone being off brings no figure, though its change also runs update().
    return user && showsPerson() && (user->isAVOffMode() || user->isVideoOffMode());
}

bool UserSeatComponent::isShowVideoMutePanel() const
{
    // Asks the user's own switch, not staticReceiveUserVideo(): a layout without a place for the
    // picture doesn't bring up the sign.
    return !MobileVideoPlayModeManager::getInstance()->appReceiveVideo();
}

QString UserSeatComponent::name() const
{
    return userData() && showsPerson() ? userData()->uid : QString();
}

void UserSeatComponent::setVisible(bool visible)
{
    QZContainer::setVisible(visible);
    // Derived seats read isVisible() in enableShowVideo(), so the update follows the change.
    // Before initialize() has built the layers there is nothing to update.
    if (visible && _videoUnreceivePanel)
        update();
}

void UserSeatComponent::layout()
{
    QZContainer::layout();
    if (!_videoUnreceivePanel)
        return;
    constexpr QSizeF normalScaleMinSize(320, 240);  // below it texts are small
    // The tighter side decides, and nothing grows beyond 1. A seat of 160 by 180 gives 0.5 from
    // its width and 0.75 from its height, so the scale is 0.5 and the text size 12.
    const double scale = std::min({1.0, width() / normalScaleMinSize.width(), height() / normalScaleMinSize.height()});
    video->applySize(scale);
    for (QZContainer* layer :
         {static_cast<QZContainer*>(video.get()), _message.get(), _videoDisablePanel.get(), _videoUnreceivePanel.get()})
        layer->setSize(width(), height());
    _messageLabel->setFormat(QZMobileUtil::boldText(scale < 1 ? 12 : 18, 0xFFFFFF, TextFormat::Align::Center));
    // Wrapping follows the format and comes before the position, which needs the final width and
    // height. A seat 400 wide wraps at 360.
    _messageLabel->wrapWithin(width() * 0.9);
    _messageLabel->setPosition((width() - _messageLabel->width()) / 2, (height() - _messageLabel->height()) / 2);
}

}  // namespace aulivo
