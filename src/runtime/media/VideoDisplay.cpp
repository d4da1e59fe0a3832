/*
 * Shows the newest picture of a stream or a camera in a box of settable size. Both sources come
 * down to a PictureFeed: its pictureChanged event makes takePicture() keep the picture and report
 * the change, and paintContent() turns it into an image when it is painted.
 */
#include "runtime/media/VideoDisplay.h"

#include <QPainter>

#include "runtime/media/CameraDevice.h"
#include "runtime/media/PictureFeed.h"
#include "runtime/media/PlayStream.h"

namespace aulivo {

VideoDisplay::VideoDisplay() = default;

VideoDisplay::~VideoDisplay() = default;

void VideoDisplay::attachStream(const std::shared_ptr<PlayStream>& stream)
{
    attach(stream ? stream->pictures() : nullptr);
}

void VideoDisplay::attachCamera(const std::shared_ptr<CameraDevice>& camera)
{
    attach(camera ? camera->pictures() : nullptr);
}

void VideoDisplay::attach(std::shared_ptr<PictureFeed> feed)
{
    // Also keeps the listener from being added twice.
    if (feed == _feed)
        return;
    if (_feed)
        _feed->removeEventListenersOf(this);
    _feed = std::move(feed);
    // With no feed the last picture stays in view; clear() is what removes it.
    if (!_feed)
        return;
    _feed->addEventListener(PictureFeed::pictureChanged, {this, &VideoDisplay::takePicture});
    // The next event may be long in coming, so a picture that the feed already has is shown at
    // once.
    if (_feed->picture())
        takePicture();
}

void VideoDisplay::clear()
{
    attach(nullptr);
    _picture.reset();
    _imagePicture.reset();
    _image = {};
    contentChanged();
}

void VideoDisplay::takePicture()
{
    _picture = _feed->picture();
    contentChanged();
}

int VideoDisplay::videoWidth() const
{
    return _picture ? _picture->size().width() : 0;
}

int VideoDisplay::videoHeight() const
{
    return _picture ? _picture->size().height() : 0;
}

void VideoDisplay::setWidth(double width)
{
    _box.setWidth(width);
    contentChanged();
}

void VideoDisplay::setHeight(double height)
{
    _box.setHeight(height);
    contentChanged();
}

void VideoDisplay::setSmoothing(bool smoothing)
{
    _smoothing = smoothing;
    contentChanged();
}

void VideoDisplay::paintContent(QPainter& painter) const
{
    if (!_picture || _box.isEmpty())
        return;
    // Converting is done once for each picture, not for each repaint, as after a change of size.
    if (_imagePicture != _picture) {
        _image = {};  // its memory serves the next one
        _image = _converter.toImage(*_picture);
        _imagePicture = _picture;
    }
    painter.setRenderHint(QPainter::SmoothPixmapTransform, _smoothing);
    painter.drawImage(contentBounds(), _image);
}

}  // namespace aulivo
