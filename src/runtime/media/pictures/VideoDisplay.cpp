/*
 * Takes pictures from the feed of a stream or camera and paints the last one stretched to a box.
 * `attach` listens to one feed at a time; its events run `takePicture`, and `show` swaps the
 * picture, reports the changed content and tells of a new size. `paintContent` leaves the scaling
 * to `_pictures` where the painter is level with the device's pixels, and to the painter itself
 * elsewhere.
 */
#include "runtime/media/pictures/VideoDisplay.h"

#include <QPainter>

#include "runtime/display/DevicePixels.h"
#include "runtime/display/NodePicture.h"
#include "runtime/media/cameras/CameraDevice.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"

namespace aulivo {

VideoDisplay::VideoDisplay() = default;

VideoDisplay::~VideoDisplay() = default;

void VideoDisplay::attachStream(const std::shared_ptr<PlayStream>& stream)
{
    attach(stream ? stream->pictures() : nullptr);
}

void VideoDisplay::attachCamera(const std::shared_ptr<CameraDevice>& camera)
{
    attach(camera ? camera->film() : nullptr);
}

void VideoDisplay::attach(std::shared_ptr<PictureFeed> feed)
{
    if (feed == _feed)
        return;
    // `takePicture` reads `_feed` without a check, so no listener may stay behind on a feed that
    // is let go.
    if (_feed)
        _feed->removeEventListenersOf(this);
    _feed = std::move(feed);
    if (!_feed)
        return;
    _feed->addEventListener(PictureFeed::pictureChanged, {this, &VideoDisplay::takePicture});
    if (_feed->picture())
        takePicture();
}

void VideoDisplay::clear()
{
    // Detached first, so that no event brings a picture back after the wipe.
    attach(nullptr);
    _pictures = {};
    show(nullptr);
}

void VideoDisplay::takePicture()
{
    show(_feed->picture());
}

void VideoDisplay::show(std::shared_ptr<const VideoPicture> picture)
{
    const QSize before(videoWidth(), videoHeight());
    _picture = std::move(picture);
    contentChanged(contentBounds());
    if (before != QSize(videoWidth(), videoHeight()))
        dispatchEvent(pictureResized);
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
    // The box is kept unscaled: at a scale of 2, a width of 640 makes it 320, and `width` gives
    // 640 again. At a scale of 0 the width is taken as it is, since nothing can be divided by it.
    setBox({width / (scaleX() != 0 ? std::abs(scaleX()) : 1), _box.height()});
}

void VideoDisplay::setHeight(double height)
{
    setBox({_box.width(), height / (scaleY() != 0 ? std::abs(scaleY()) : 1)});
}

void VideoDisplay::setBox(QSizeF size)
{
    if (size == _box)
        return;
    _box = size;
    contentChanged();
}

void VideoDisplay::setSmoothing(bool smoothing)
{
    if (smoothing == _smoothing)
        return;
    _smoothing = smoothing;
    contentChanged(contentBounds());
}

void VideoDisplay::paintContent(QPainter& painter) const
{
    if (!_picture || _box.isEmpty())
        return;
    if (!DevicePixels::areLevelWith(painter)) {
        painter.setRenderHint(QPainter::SmoothPixmapTransform, _smoothing);
        // Nothing is kept here: the whole picture is converted again at each painting.
        painter.drawImage(contentBounds(), PictureConverter().toImage(*_picture));
        return;
    }
    const DevicePixels device(painter);
    const QRectF seen = device.map(contentBounds());
    _pictures.paint(painter, _picture, {seen.topLeft().toPoint(), wholePixels(seen.size()).expandedTo({1, 1})},
                    _smoothing);
}

}  // namespace aulivo
