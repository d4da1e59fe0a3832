/*
 * Puts the image layer for the address straight onto the viewport, without listening to it or
 * dispatching any loading event.
 */
#include "whiteboard/drawing/RemoteWhitebordThumbnailToolManager.h"

#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/pages/ThumbnailImageLayer.h"

namespace aulivo {

void RemoteWhitebordThumbnailToolManager::changeBackGround(const QString& url)
{
    viewport()->changeBackground(ThumbnailImageLayer::getLayer(url));
}

}  // namespace aulivo
