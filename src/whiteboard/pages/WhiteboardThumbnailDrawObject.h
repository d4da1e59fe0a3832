#pragma once

#include "runtime/object/Object.h"

namespace aulivo {

class RemoteWhitebordToolManager;
class WhiteboardThumbnailPageData;
class WhiteboardViewport;

/// One page as it looks with all that is drawn on it: a small board of its own, which is never shown itself.
class WhiteboardThumbnailDrawObject final : public Object {
public:
    explicit WhiteboardThumbnailDrawObject(int index, int bookId = 0, QString comment = {});

    int index;         ///< in the list of pages
    const int bookId;  ///< the document that it belongs to
    const QString comment;

    // Its board, whose pictures are the page's thumbnail and drawings, and who draws on it
    [[nodiscard]] const std::shared_ptr<WhiteboardViewport>& viewPort() const { return _viewPort; }
    [[nodiscard]] const std::shared_ptr<RemoteWhitebordToolManager>& tools() const { return _tools; }

    // The picture behind the page, of a WhiteboardThumbnailPageData::ImageKind; empty addresses without one
    void updateImageUrl(int kind, const QString& path);  ///< fetches nothing
    void restoreImage(int kind, const QString& path);    ///< puts the small one on the page, too
    [[nodiscard]] QString highImageUrl() const;          ///< the one that boards show
    [[nodiscard]] QString originalImageUrl() const;      ///< of a slide: its file
    [[nodiscard]] bool isSwf() const { return _isSwf; }  ///< once a slide, always a slide

private:
    std::shared_ptr<WhiteboardViewport> _viewPort;
    std::shared_ptr<RemoteWhitebordToolManager> _tools;
    QString _thumbnailUrl;
    bool _isSwf = false;
};

}  // namespace aulivo
