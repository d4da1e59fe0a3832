#pragma once

#include "data/whiteboard/WhiteboardEventData.h"
#include "data/wire.h"

namespace aulivo {

/// A page of a stored document, with all that is drawn on it.
class WhiteboardThumbnailPageData final : public Object {
public:
    enum ImageKind : int { NO_IMAGE = 0, STILL_IMAGE = 1, SLIDE = 2 };
    using Tools = std::vector<std::shared_ptr<WhiteboardEventData>>;

    WhiteboardThumbnailPageData(int index, int bookId, const Value& image = {}, Tools tools = {}, Value status = {})
        : index(index), bookId(bookId), tools(std::move(tools)), status(std::move(status))
    {
        if (image.size() < 2)
            return;
        imageKind = image[0].toInt32();
        imagePath = wire::text(image[1]);
    }

    int index;
    int bookId;
    int imageKind = NO_IMAGE;
    QString imagePath;
    Tools tools;   ///< in the order of drawing; some may be none
    Value status;  ///< of a slide: the third item is the position of its animation
};

}  // namespace aulivo
