#pragma once

#include "runtime/display/Node.h"

namespace aulivo {

class Bitmap;
class ThumbnailImageLayer;
class WhiteboardThumbnailDrawObject;

/// A page as it looks now, large enough for a preview or for paper.
class WhiteboardHighQualityThumbnailView final : public Node {
public:
    static constexpr QSizeF size{1200, 900};

    explicit WhiteboardHighQualityThumbnailView(const WhiteboardThumbnailDrawObject& page);

    [[nodiscard]] bool loadedImage() const { return _loadedImage; }  ///< also when the picture can't be had

protected:
    void initialize() override;

private:
    std::shared_ptr<ThumbnailImageLayer> _image;  // or none
    std::shared_ptr<Bitmap> _drawings;
    bool _loadedImage;
};

}  // namespace aulivo
