#pragma once

#include "runtime/object/Object.h"

namespace aulivo {

class Bitmap;
class RemoteWhitebordThumbnailToolManager;
class WhiteboardEventData;
class WhiteboardThumbnailPageData;
class WhiteboardViewport;

/// One page as it looks with all that is drawn on it: a small board of its own, which is never shown itself.
class WhiteboardThumbnailDrawObject final : public Object {
public:
    explicit WhiteboardThumbnailDrawObject(int index, int bookId = 0, QString comment = {});

    int index;         ///< in the list of pages
    const int bookId;  ///< the document that it belongs to
    const QString comment;
    [[nodiscard]] bool isSwf() const { return _isSwf; }  ///< once a slide, always a slide

    void setThumbnailData(const WhiteboardThumbnailPageData& page);

    // The picture behind the page, of a WhiteboardThumbnailPageData::ImageKind; empty addresses without one
    void updateImageUrl(int kind, const QString& path);  ///< fetches nothing
    void restoreImage(int kind, const QString& path);    ///< puts the small one on the page, too
    [[nodiscard]] QString highImageUrl() const;          ///< the one that boards show
    [[nodiscard]] QString originalImageUrl() const;      ///< of a slide: its file

    // What is drawn on it
    void restore(const WhiteboardEventData& record);  ///< a line, text or shape; others are passed over
    void clearPage(bool protectImage = false);
    void undo();

    // Pictures, drawn when they are asked for
    [[nodiscard]] std::shared_ptr<Bitmap> thumbnailView() const;        ///< 120 × 90
    [[nodiscard]] std::shared_ptr<Bitmap> getDrawToolSnapShot() const;  ///< 1200 × 900, only what is drawn

private:
    std::shared_ptr<WhiteboardViewport> _viewPort;
    std::shared_ptr<RemoteWhitebordThumbnailToolManager> _tools;
    QString _thumbnailUrl;
    bool _isSwf = false;
};

}  // namespace aulivo
