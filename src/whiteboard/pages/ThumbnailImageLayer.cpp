/*
 * Loads one picture for a thumbnail or preview, tells listeners how it went and can draw itself
 * into a bitmap. The box starts at 0 x 0, so width and height must be set before anything can be
 * seen.
 */
#include "whiteboard/pages/ThumbnailImageLayer.h"

#include "runtime/display/Bitmap.h"
#include "runtime/display/FetchedPicture.h"
#include "runtime/display/Stage.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/http/HttpRequest.h"
#include "runtime/http/PictureLimits.h"
#include "whiteboard/pages/ImageLoadResultEvent.h"
#include "whiteboard/pages/WhiteboardViewportErrorManager.h"

namespace aulivo {

ThumbnailImageLayer::ThumbnailImageLayer(const QString& url, QSize largest)
    : PageImage(url, {0, 0}), _picture(make<FetchedPicture>(PictureLimits{.size = largest}))
{
}

std::shared_ptr<ThumbnailImageLayer> ThumbnailImageLayer::getLayer(const QString& url, QSize largest)
{
    return url.isEmpty() ? nullptr : make<ThumbnailImageLayer>(url, largest);
}

void ThumbnailImageLayer::initialize()
{
    // The listeners are attached before loading begins, so no outcome is missed.
    expect(_picture);
    _picture->load({url()});
}

void ThumbnailImageLayer::contentCame()
{
    // The box may have been set while the picture still had no size, when `fit` could do nothing.
    fit();
    dispatchEvent(make<ImageLoadResultEvent>(ImageLoadResultEvent::DID_SUCCESS_LOAD));
}

void ThumbnailImageLayer::contentFailed(const ErrorEvent& error)
{
    dispatchEvent(make<ImageLoadResultEvent>(ImageLoadResultEvent::DID_ERROR_LOAD));
    WhiteboardViewportErrorManager::getInstance()->submitError(WhiteboardViewportErrorEvent::THUMBNAIL_FAILED, url(),
                                                               error.text());
}

std::shared_ptr<Bitmap> ThumbnailImageLayer::getSnapshot() const
{
    // Until the picture has a natural size, the bitmap is made from a null image.
    const bool hasCome = !_picture->naturalSize().isEmpty();
    return make<Bitmap>(hasCome ? drawToPicture(*this, box().toSize(), {.ground = Qt::white}) : QImage());
}

}  // namespace aulivo
