/*
 * Fits the picture of a stream or camera into a seat and lays a strip with the name along its
 * lower edge. All geometry goes through fit(), which sizes the box from videoSize() and then calls
 * placeName(); a new name, scale, button column or seat size ends there too. Attaching a source
 * starts a timer that polls the display's size, so a change is found by checkSize() as well as by
 * the display's own event. Only checkSize() tells the outside of a new size.
 */
#include "components/video/UserVideo.h"

#include "components/video/VideoComponent.h"
#include "components/video/VideoSizeChangeEvent.h"
#include "media/MediaDevicePermissionManager.h"
#include "runtime/media/cameras/CameraDevice.h"
#include "runtime/media/pictures/VideoDisplay.h"
#include "ui/QZMobileUtil.h"
#include "ui/parts.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void UserVideo::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundVisible(false);
    _box = make<VideoComponent>();
    addChild(_box);
    _display = _box->display();

    _nameContainer = make<QZContainer>();
    _nameContainer->containment = Containment::Uncontained;
    _nameContainer->setBackground(0x000000, 0.65);
    _nameContainer->setUseClippping(true);
    _nameContainer->setVisible(false);
    addChild(_nameContainer);
    _nameLabel = parts::addLabel(*_nameContainer, QZMobileUtil::boldText(18, 0xFFFFFF, TextFormat::Align::Center));
    _display->addEventListener(VideoDisplay::pictureResized, {this, &UserVideo::fit});
    _videoSizeCheckTimer->addEventListener(Timer::timer, {this, &UserVideo::checkSize});
}

void UserVideo::destroy()
{
    stopListening();
    _videoSizeCheckTimer->stop();
    _box->destroy();
    removeAllChildren();
    QZContainer::destroy();
}

// The picture

void UserVideo::attachNetStream(const std::shared_ptr<PlayStream>& stream)
{
    _videoSizeCheckTimer->stop();
    // videoSize() prefers the camera while one is held, so a kept camera would go on giving the
    // stream's picture its proportions.
    _camera.reset();
    _display->attachStream(stream);
    if (stream)
        _videoSizeCheckTimer->start();
}

void UserVideo::attachCamera(const std::shared_ptr<CameraDevice>& camera)
{
    _videoSizeCheckTimer->stop();
    // Kept even where cameras are not permitted: videoSize() then still gives the camera's size
    // and the box takes its shape, though nothing is attached.
    _camera = camera;
    if (MediaDevicePermissionManager::isAcceptCamera())
        _display->attachCamera(camera);
    if (camera)
        _videoSizeCheckTimer->start();
    fit();
}

void UserVideo::clear()
{
    _display->clear();
    _knownSize = {};  // the next picture is fitted anew, also one of the same size
}

void UserVideo::setVideoVisible(bool visible)
{
    _box->setVideoVisible(visible);
}

QSize UserVideo::videoSize() const
{
    return _camera ? QSize(_camera->width(), _camera->height())
                   : QSize(_display->videoWidth(), _display->videoHeight());
}

void UserVideo::checkSize()
{
    const QSize size(_display->videoWidth(), _display->videoHeight());
    // The exchange stores the new size and compares the old one, so each change is reported once.
    // A default QSize is -1 by -1, so a first reading of 0 by 0 counts as a change too.
    if (std::exchange(_knownSize, size) == size)
        return;
    fit();
    dispatchEvent(make<VideoSizeChangeEvent>(VideoSizeChangeEvent::CHANGE, size));
}

// The name

void UserVideo::setName(const QString& name)
{
    // Trims the ends and joins inner blanks, so a name made only of blanks becomes empty and hides
    // the strip.
    _name = name.simplified();
    _nameLabel->setText(_name);
    _nameContainer->setVisible(!_name.isEmpty());
    fit();
}

void UserVideo::applySize(double scale)
{
    // _scale starts at 1, for which initialize() has already set the large format, so a first call
    // with 1 has nothing to do.
    if (std::exchange(_scale, scale) == scale)
        return;
    _nameLabel->setFormat(QZMobileUtil::boldText(scale < 1 ? 9 : 18, 0xFFFFFF, TextFormat::Align::Center));
    fit();
}

void UserVideo::setButtonColumn(QSizeF size)
{
    if (std::exchange(_buttonColumn, size) != size)
        fit();
}

// The places

void UserVideo::layout()
{
    QZContainer::layout();
    // The label is made last in initialize(), so once it exists, all that fit() touches exists
    // too.
    if (_nameLabel)
        fit();
}

void UserVideo::fit()
{
    // Without a size 4:3 stands in, as an empty one has no proportions to scale. In a seat of 400
    // by 400 that gives 400 by 300 at y 50, and a picture of 1280 by 720 gives 400 by 225 at y 87.
    const QSizeF natural = videoSize().isEmpty() ? QSizeF(4, 3) : QSizeF(videoSize());
    const QSizeF size = natural.scaled(width(), height(), Qt::KeepAspectRatio);
    const QSizeF box(std::floor(size.width()), std::floor(size.height()));
    _box->setSize(box.width(), box.height());
    _box->setPosition(std::floor((width() - box.width()) / 2), std::floor((height() - box.height()) / 2));

    placeName(box);
}

void UserVideo::placeName(QSizeF box)
{
    const double textHeight = _nameLabel->textHeight();  // in some scripts marks stand above and below the letters
    const double stripHeight = std::max(optimizeSize(_scale < 1 ? 15 : 30), textHeight);
    _nameContainer->setSize(box.width(), stripHeight);
    _nameContainer->setPosition(_box->x(), _box->y() + box.height() - stripHeight);

    const bool isColumnAbove = _buttonColumn.height() <= _nameContainer->y();
    // The column is measured from the seat's right edge, and the bar beside the centred picture,
    // as wide as _box->x(), takes up part of it. With a picture 300 wide in a seat of 400 and a
    // column of 60, 10 are covered and 290 stay for the name.
    const double covered = isColumnAbove ? 0 : std::max(0.0, _buttonColumn.width() - _box->x());
    const double room = std::max(0.0, box.width() - covered);
    _nameLabel->setTextWithin(_name, room - 2 * optimizeSize(4));
    // Centred in the free room, not in the whole strip. The field's offset and margin are taken
    // off so that the text itself sits in the middle of the height.
    _nameLabel->setPosition((room - _nameLabel->width()) / 2,
                            (stripHeight - textHeight) / 2 - _nameLabel->textField()->y() - TextField::margin);
}

}  // namespace aulivo
