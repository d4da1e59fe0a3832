/*
 * Joins a loader to a bitmap: requests, urgency and the box go to the loader, and the pixels it
 * yields are handed to the bitmap. The listeners added in initialize carry results back, so
 * nothing is shown or reported before that has run.
 */
#include "runtime/display/FetchedPicture.h"

#include "runtime/display/Bitmap.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/http/PictureLoader.h"

namespace aulivo {

FetchedPicture::FetchedPicture() : FetchedPicture(PictureLimits()) {}

FetchedPicture::FetchedPicture(const PictureLimits& limits)
    : _loader(make<PictureLoader>(limits)), _picture(make<Bitmap>())
{
}

FetchedPicture::~FetchedPicture() = default;

void FetchedPicture::initialize()
{
    addChild(_picture);
    _loader->addEventListener({PictureLoader::complete, ErrorEvent::ioError, ErrorEvent::securityError},
                              {this, &FetchedPicture::passOn});
    _loader->addEventListener(PictureLoader::unpackedAgain, {this, [this] {
                                                                 _picture->setPixels(_loader->picture(),
                                                                                     _loader->shrunkPicture());
                                                                 dispatchEvent(awake);
                                                             }});
}

void FetchedPicture::load(const HttpRequest& request)
{
    // Closing first keeps an old picture from standing in for the new one while that is on its
    // way.
    unload();
    _loader->load(request);
}

void FetchedPicture::unload()
{
    _loader->close();
    _picture->setPixels({});
}

void FetchedPicture::setUrgency(Urgency urgency)
{
    _loader->setUrgency(urgency);
}

void FetchedPicture::rest()
{
    // Unlike unload this leaves the loader open, since wake asks the same loader to unpack the
    // picture again.
    _loader->releasePicture();
    _picture->setPixels({});
}

void FetchedPicture::wake()
{
    _loader->unpackAgain();
}

void FetchedPicture::willBeSeenIn(QSizeF box)
{
    _loader->box = box;
}

bool FetchedPicture::isArriving() const
{
    return _loader->isArriving();
}

QSize FetchedPicture::naturalSize() const
{
    return _picture->pixels().size();
}

qsizetype FetchedPicture::totalBytes() const
{
    return _loader->body().size() + _loader->keptBytes();
}

void FetchedPicture::passOn(const Event& outcome)
{
    // The pixels go in before the event goes out, so that a listener already finds the new
    // naturalSize.
    _picture->setPixels(_loader->picture(), _loader->shrunkPicture());
    dispatchEvent(outcome.clone());
}

}  // namespace aulivo
