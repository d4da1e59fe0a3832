/*
 * Builds the camera and microphone popup in two stages: createChildrens() asks for permission, and
 * addRows() makes the controls when that request completes. Until then the row members are null,
 * which layout() and destroy() allow for. The chosen camera goes to the preview, the video switch
 * to both the camera manager and the preview, and a change of role locks or frees the camera list
 * and the echo switch. The layout sets the preview beside the camera choices, the microphone rows
 * below them, and shrinks the whole where it is too high.
 */
#include "components/speaking/CamMicSettingsContent.h"

#include "app/parts.h"
#include "components/speaking/CamMicToggleComponent.h"
#include "components/speaking/CameraListComponent.h"
#include "components/speaking/MicVolumeComponent.h"
#include "components/speaking/SelfVideoComponent.h"
#include "foundation/users/MyUserData.h"
#include "media/LocalMicrophone.h"
#include "media/LocalMobileCameraManager.h"
#include "media/LocalMobileMicrophoneManager.h"
#include "media/MediaDevicePermissionManager.h"
#include "runtime/media/capture/CaptureDevices.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;
using Camera = LocalMobileCameraManager;
using Microphone = LocalMobileMicrophoneManager;

namespace {

std::shared_ptr<CameraDevice> chosenCamera(bool isBack)
{
    return isBack ? Camera::backCamera() : Camera::frontCamera();
}

}  // namespace

CamMicSettingsContent::CamMicSettingsContent() : OnlyPopup({.size = 0.62, .rightButtonVisible = true}) {}

SkinClassSet CamMicSettingsContent::rightButtonSkinClass() const
{
    return SkinConst::CloseButtonSkin();
}

void CamMicSettingsContent::createChildrens()
{
    AulivoContent::createChildrens();
    setTitle("TITLE_CAM_MIC_SETTINGS"_text);
    // Devices may have been plugged in since the user came: nobody could ask for them then
    const auto permissions = MediaDevicePermissionManager::getInstance();
    // The listener is there before the request, so that an answer given at once is not missed.
    permissions->addEventListener(MediaDevicePermissionManager::complete, {this, &CamMicSettingsContent::addRows});
    permissions->requestPermission();
}

void CamMicSettingsContent::addRows()
{
    // Without this, a second completion would add all rows again.
    MediaDevicePermissionManager::getInstance()->removeEventListenersOf(this);
    // Prepared only where none is current, so that a device already chosen is left as it is.
    if (!Camera::currentCamera())
        Camera::prepareEnterToLive();
    if (!LocalMicrophone::getInstance()->microphone())
        Microphone::prepareEnterToLive();
    // One container holds every row, so that layout() can scale and centre them as a whole.
    _rows = make<QZContainer>();
    _rows->containment = Containment::Uncontained;
    addChild(_rows);
    addCamera();
    addMicrophone();
    // Comes after the rows are made, since followRole() uses _camList and _echocanToggle
    // unchecked.
    MyUserData::getInstance()->follow({UserDataPropertyChangeEvent::DID_CHANGE_ROLE}, this,
                                      &CamMicSettingsContent::followRole);
    // A layout before this point stopped at the missing toggle, so the rows still need their
    // places.
    layout();
}

void CamMicSettingsContent::addCamera()
{
    // Any position other than "back" counts as front.
    const bool isBack = Camera::currentCameraPosition() == u"back";
    _selfVideo = make<SelfVideoComponent>(chosenCamera(isBack), Camera::isVideoOffMode());
    _rows->addChild(_selfVideo);
    _camList = make<CameraListComponent>(isBack);
    _camList->addEventListener(CameraListComponent::change, {this, &CamMicSettingsContent::changeCamera});
    _rows->addChild(_camList);
    _camLine = addLine();
    for (const auto& part : {std::shared_ptr<Component>(_camList), _camLine})
        part->setVisible(MediaDevicePermissionManager::isAcceptCamera());  // else there is nothing to choose
    // The switch stands for video being on, the reverse of the mode, so the value is negated here
    // and again in changeVideoOff(). Off mode true gives a switch that is off; turning it on gives
    // isOff = false.
    _videoOff = make<CamMicToggleComponent>("DESC_VIDEO_OFF"_text, !Camera::isVideoOffMode());
    _videoOff->addEventListener(CamMicToggleComponent::change, {this, &CamMicSettingsContent::changeVideoOff});
    _rows->addChild(_videoOff);
}

void CamMicSettingsContent::addMicrophone()
{
    _volumeSlider = make<MicVolumeComponent>();
    _rows->addChild(_volumeSlider);
    _micLine = addLine();
    _micLine->setVisible(Microphone::canEchoCancel());
    _echocanToggle = make<CamMicToggleComponent>("DESC_USE_ECHOCAN"_text, Microphone::isUseEchoCancel());
    _echocanToggle->addEventListener(CamMicToggleComponent::change,
                                     {this, [this] { Microphone::setIsUseEchoCancel(_echocanToggle->isSelected()); }});
    // Hidden, not left out: layout() and followRole() need the toggle to exist.
    _echocanToggle->setVisible(Microphone::canEchoCancel());
    _rows->addChild(_echocanToggle);
}

std::shared_ptr<Component> CamMicSettingsContent::addLine()
{
    const auto line = make<QZContainer>();
    line->containment = Containment::Uncontained;
    line->setBackground(0x999999);
    _rows->addChild(line);
    return line;
}

void CamMicSettingsContent::destroy()
{
    // No preview means that the rows were never made, so the question for permission may still be
    // open and is withdrawn.
    if (_selfVideo)
        _selfVideo->destroy();
    else
        CaptureDevices::instance().withdrawQuestion();
    AulivoContent::destroy();
}

// What the user changes

void CamMicSettingsContent::changeCamera()
{
    _selfVideo->attachCamera(chosenCamera(_camList->isSelectedBackCam()));
}

void CamMicSettingsContent::changeVideoOff()
{
    const bool isOff = !_videoOff->isSelected();
    Camera::changeVideoOffMode(isOff);
    // Only the figure over the preview changes here; the camera is not attached anew.
    _selfVideo->changeAvatarVisible(isOff);
}

/// A stream that runs keeps its camera, and the microphone as it was opened.
void CamMicSettingsContent::followRole()
{
    const bool isSpeaker = MyUserData::getInstance()->isSpeaker();
    _camList->setLocked(isSpeaker);
    _echocanToggle->setEnabled(!isSpeaker);
}

// The rows

void CamMicSettingsContent::layout()
{
    AulivoContent::layout();
    // The toggle is the last part to be made, so it stands for all the rows.
    if (!_echocanToggle)
        return;
    const double gap = optimizeSize(11);
    const double listWidth = optimizeSize(320);
    const double previewWidth = optimizeSize(224);
    const double fullWidth = previewWidth + gap + listWidth;
    const double width = std::min(fullWidth, bodyBackground->width() - 2 * gap);
    // The gap keeps its size, so it is left out of both sides. With sizes unscaled and a body 400
    // wide, width is 400 - 22 = 378 and narrowing (378 - 11) / (555 - 11), about 0.675: the
    // preview gets 151, the list 216, and with the gap they fill the 378.
    const double narrowing = (width - gap) / (fullWidth - gap);  // on phones held upright
    const double lineHeight = std::max(1.0, optimizeSize(1));

    _selfVideo->setSize(previewWidth * narrowing, optimizeSize(168) * narrowing);
    _camList->setSize(listWidth * narrowing, _camList->height());
    // List and line count even while hidden, so the video switch keeps its place at the lower
    // edge.
    const double choices = _camList->height() + gap + lineHeight + gap + _videoOff->height();
    const double cameraHeight = std::max(_selfVideo->height(), choices);
    // This sum has to match the steps of placeNext below, or scale and centring go wrong.
    double height = cameraHeight + gap + _volumeSlider->height();
    if (_echocanToggle->isVisible())
        height += gap + lineHeight + gap + _echocanToggle->height();

    const double right = _selfVideo->width() + gap;
    _camList->setPosition(right, 0);
    _videoOff->setSize(_camList->width(), _videoOff->height());
    _videoOff->setPosition(right, cameraHeight - _videoOff->height());
    _camLine->setPosition(right, _videoOff->y() - gap);
    _camLine->setSize(_camList->width(), lineHeight);

    double y = cameraHeight;
    // Each row starts one gap below the last. From a cameraHeight of 168 with a gap of 11, a
    // slider 40 high stands at 179 and ends at 219, and the line follows at 230.
    const auto placeNext = [&](Component& row, double rowHeight) {
        y += gap;
        row.setPosition(0, y);
        row.setSize(width, rowHeight);
        y += rowHeight;
    };
    placeNext(*_volumeSlider, _volumeSlider->height());
    placeNext(*_micLine, lineHeight);
    placeNext(*_echocanToggle, _echocanToggle->height());

    // Phones on their side are lower than all of this
    const QRectF room(contentOriginalPosition(), QPointF(bodyBackground->x() + bodyBackground->width(),
                                                         bodyBackground->y() + bodyBackground->height()));
    // Shrinks but never enlarges. A room 300 high with a gap of 11 and rows 340 high gives 289 /
    // 340 = 0.85. The rows keep their unscaled size, so centring them below has to multiply width
    // and height by the scale.
    const double scale = std::min(1.0, (room.height() - gap) / height);
    _rows->setSize(width, height);
    _rows->setScaleX(scale);
    _rows->setScaleY(scale);
    _rows->setPosition(room.center().x() - width * scale / 2, room.center().y() - height * scale / 2);
}

}  // namespace aulivo
