/*
 * Shows the picture of the user's own camera, with buttons for camera and echo cancelling, a
 * slider for the gain and a text on the devices in use. Changes of role, microphone or camera and
 * moves of the slider all lead to showDevices, which reads everything anew from the shared objects
 * and keeps no state of its own. initialize makes the parts and then starts to listen; layout
 * stacks them from top to bottom.
 */
#include "gallery/OwnCameraView.h"

#include "foundation/users/MyUserData.h"
#include "gallery/ButtonRow.h"
#include "media/LocalCamera.h"
#include "media/LocalMicrophone.h"
#include "media/LocalMobileCameraManager.h"
#include "media/LocalMobileMicrophoneManager.h"
#include "runtime/media/pictures/VideoDisplay.h"
#include "skins/SeekBarFillSkin.h"
#include "skins/SeekBarThumbSkin.h"
#include "skins/SeekBarTrackSkin.h"
#include "ui/QZMobileUtil.h"
#include "ui/Seekbar.h"
#include "ui/parts.h"

namespace aulivo {

using Camera = LocalMobileCameraManager;
using Microphone = LocalMobileMicrophoneManager;
using QZMobileUtil::optimizeSize;

void OwnCameraView::initialize()
{
    QZContainer::initialize();
    Microphone::prepareEnterToLive();
    Camera::prepareEnterToLive();

    _buttons = make<ButtonRow>();
    _buttons->add("front", [] { Camera::frontCamera(); });
    _buttons->add("back", [] { Camera::backCamera(); });
    // The setting is read at each click, so the button flips whatever holds at that moment.
    _buttons->add("echo", [] { Microphone::setIsUseEchoCancel(!Microphone::isUseEchoCancel()); });
    _buttons->containment = Containment::Uncontained;
    addChild(_buttons);

    _display = make<VideoDisplay>();
    addChild(_display);

    _gain = make<Seekbar>(0.5);
    _gain->setTrackSkin(make<SeekBarTrackSkin>());
    _gain->setFillSkin(make<SeekBarFillSkin>());
    _gain->setThumbSkin(make<SeekBarThumbSkin>());
    // Set before the listener is added, so this first value cannot call showDevices while _devices
    // is still missing.
    _gain->setValue(Microphone::gain());
    _gain->addEventListener(Slider::moved, {this, [this] {
                                                Microphone::changeGain(_gain->value());
                                                // Called directly, so the text shows the new gain
                                                // without waiting for an event from a device.
                                                showDevices();
                                            }});
    _gain->containment = Containment::Uncontained;
    addChild(_gain);

    _devices = parts::addLabel(*this, TextFormat());
    // From here on showDevices may be called at any time, so _display and _devices have to exist
    // by now.
    MyUserData::getInstance()->addEventListener(UserDataPropertyChangeEvent::DID_CHANGE_ROLE,
                                                {this, &OwnCameraView::showDevices});
    LocalMicrophone::getInstance()->addEventListener(LocalMicrophoneEvent::CHANGE, {this, &OwnCameraView::showDevices});
    LocalCamera::getInstance()->follow({LocalCameraEvent::CHANGE}, this, &OwnCameraView::showDevices);
}

void OwnCameraView::showDevices()
{
    // Attached again at every change, since the current camera may have become another one.
    _display->attachCamera(Camera::currentCamera());
    const auto microphone = LocalMicrophone::getInstance();
    const auto device = microphone->microphone();
    _devices->setText(QStringList{
        MyUserData::getInstance()->isSpeaker() ? u"You speak."_s : u"You listen."_s,
        LocalCamera::getInstance()->name() + u" ("_s + Camera::currentCameraPosition() + u')',
        microphone->name() + (device && device->echoCancelling ? u", echo cancelled"_s : QString()),
        u"gain "_s + QString::number(Microphone::gain(), 'f', 0),
    }
                          .join(u'\n'));
}

void OwnCameraView::layout()
{
    QZContainer::layout();
    // The last part made in initialize: once it is set, the others are there as well.
    if (!_devices)
        return;
    const double gap = optimizeSize(10);
    // y runs down the column and always holds the top of the next part. With a gap of 10 and
    // buttons 30 high, the picture stands at 50, the slider at 270 and the text at 308, at a scale
    // of 1.
    double y = gap;
    _buttons->setPosition(gap, y);
    y += _buttons->height() + gap;
    _display->setPosition(gap, y);
    _display->setWidth(optimizeSize(280));
    _display->setHeight(optimizeSize(210));
    y += _display->height() + gap;
    _gain->setPosition(gap, y);
    _gain->setSize(optimizeSize(280), optimizeSize(28));
    y += _gain->height() + gap;
    _devices->setPosition(gap, y);
}

}  // namespace aulivo
