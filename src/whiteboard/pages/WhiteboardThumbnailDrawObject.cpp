/*
 * Keeps one page's board, the tools that draw on it and the address of its small picture. Only
 * that thumbnail address is stored; the addresses of the large and the original picture are
 * derived from it on request, together with the slide flag.
 */
#include "whiteboard/pages/WhiteboardThumbnailDrawObject.h"

#include "whiteboard/drawing/RemoteWhitebordThumbnailToolManager.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/pages/WhiteboardThumbnailPageData.h"

namespace aulivo {

// The tools are given the board, so `_viewPort` has to stay declared before `_tools`.
WhiteboardThumbnailDrawObject::WhiteboardThumbnailDrawObject(int index, int bookId, QString comment)
    : index(index),
      bookId(bookId),
      comment(std::move(comment)),
      _viewPort(make<WhiteboardViewport>()),
      _tools(make<RemoteWhitebordThumbnailToolManager>(_viewPort))
{
}

void WhiteboardThumbnailDrawObject::updateImageUrl(int kind, const QString& path)
{
    using Page = WhiteboardThumbnailPageData;
    // The path alone can also mark a slide, whatever kind is given.
    const bool isSlide = kind == Page::SLIDE || path.contains(u".swf"_s);
    _isSwf = _isSwf || isSlide;
    // Any other kind clears the address, but a page that was once a slide keeps its flag.
    const bool hasImage = isSlide || kind == Page::STILL_IMAGE;
    _thumbnailUrl = hasImage ? WhiteboardStatusManager::getInstance()->getThumbnailPath(path) : QString();
}

void WhiteboardThumbnailDrawObject::restoreImage(int kind, const QString& path)
{
    updateImageUrl(kind, path);
    // Without an address the board's background is left as it is.
    if (!_thumbnailUrl.isEmpty())
        _tools->changeBackGround(_thumbnailUrl);
}

QString WhiteboardThumbnailDrawObject::highImageUrl() const
{
    return WhiteboardStatusManager::getIimagePathFromThumbanilPath(_thumbnailUrl, _isSwf);
}

QString WhiteboardThumbnailDrawObject::originalImageUrl() const
{
    return WhiteboardStatusManager::getOriginalIimagePathFromThumbanilPath(_thumbnailUrl, _isSwf);
}

}  // namespace aulivo
