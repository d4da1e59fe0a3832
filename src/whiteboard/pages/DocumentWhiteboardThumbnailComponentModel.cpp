/*
 * Lets the base class switch the page first, then has the next picture preloaded.
 */
#include "whiteboard/pages/DocumentWhiteboardThumbnailComponentModel.h"

namespace aulivo {

void DocumentWhiteboardThumbnailComponentModel::changeCurrentPageIndex(int index)
{
    WhiteboardThumbnailComponentModel::changeCurrentPageIndex(index);
    preloadNextImage();
}

}  // namespace aulivo
