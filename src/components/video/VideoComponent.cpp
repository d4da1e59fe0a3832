/*
 * Stretches a display over its whole area and shows a coloured ground when there is no picture to
 * see. showGround() decides that from the display's state, so it has to run after each change of
 * visibility or picture size.
 */
#include "components/video/VideoComponent.h"

#include "components/video/seatPicture.h"
#include "runtime/media/pictures/VideoDisplay.h"

namespace aulivo {

void VideoComponent::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundColors(seatPicture::GROUND);
    _display = make<VideoDisplay>();
    _display->setSmoothing(true);
    _display->deblocking = 5;
    _display->addEventListener(VideoDisplay::pictureResized, {this, &VideoComponent::showGround});
    addChild(_display);
    // No resize event has come yet, so the ground's first state has to be set by hand.
    showGround();
}

void VideoComponent::setVideoVisible(bool visible)
{
    _display->setVisible(visible);
    showGround();
}

void VideoComponent::showGround()
{
    // A width of 0 means that no picture has arrived, so the ground also shows behind a visible
    // but empty display.
    setBackgroundVisible(!_display->isVisible() || _display->videoWidth() == 0);
}

void VideoComponent::layout()
{
    QZContainer::layout();
    if (!_display)
        return;
    _display->setWidth(width());
    _display->setHeight(height());
}

void VideoComponent::destroy()
{
    _display->clear();
    removeAllChildren();
    QZContainer::destroy();
}

}  // namespace aulivo
