#pragma once

#include "runtime/display/Node.h"

namespace aulivo {

class WhiteboardThumbnailDrawObject;

/// A page at 1200 × 900, for a preview or for paper.
class WhiteboardHighQualityThumbnailView final : public Node {
public:
    explicit WhiteboardHighQualityThumbnailView(const WhiteboardThumbnailDrawObject& page);

    [[nodiscard]] bool loadedImage() const { return _loadedImage; }  ///< also when the picture can't be had

protected:
    void initialize() override;

private:
    void onImageEnd() { _loadedImage = true; }

    QString _imageUrl;
    std::shared_ptr<Node> _drawings;
    bool _loadedImage = false;
};

}  // namespace aulivo
