/*
 * Builds a still preview of a page: white ground, then its picture, then its drawings on top. The
 * drawings are copied when the view is made, so later strokes don't appear, while the picture is
 * fetched anew.
 */
#include "whiteboard/pages/WhiteboardHighQualityThumbnailView.h"

#include "runtime/display/Bitmap.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/pages/ImageLoadResultEvent.h"
#include "whiteboard/pages/ThumbnailImageLayer.h"
#include "whiteboard/pages/WhiteboardThumbnailDrawObject.h"

namespace aulivo {
namespace {

// Limits the picture to 3600 x 2700 pixels.
constexpr int finestScale = 3;  // on paper

}  // namespace

WhiteboardHighQualityThumbnailView::WhiteboardHighQualityThumbnailView(const WhiteboardThumbnailDrawObject& page)
    : _image(ThumbnailImageLayer::getLayer(page.highImageUrl(), (size * finestScale).toSize())),
      _drawings(page.viewPort()->getDrawToolSnapShot()),
      _loadedImage(!_image)
{
}

void WhiteboardHighQualityThumbnailView::initialize()
{
    graphics().beginFill(0xFFFFFF);
    graphics().drawRect(0, 0, size.width(), size.height());
    if (_image) {
        _image->setWidth(size.width());
        _image->setHeight(size.height());
        // A failure counts as loaded too; otherwise those who poll `loadedImage` would wait
        // forever.
        _image->addEventListener({ImageLoadResultEvent::DID_SUCCESS_LOAD, ImageLoadResultEvent::DID_ERROR_LOAD},
                                 {this, [this] { _loadedImage = true; }});
        addChild(_image);
    }
    addChild(_drawings);
}

}  // namespace aulivo
