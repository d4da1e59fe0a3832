#pragma once

#include "whiteboard/pages/PageImage.h"

namespace aulivo {

class Bitmap;

/// The picture behind a page's thumbnail or preview. Begins to load at once; its box may still be set then.
class ThumbnailImageLayer final : public PageImage {
public:
    explicit ThumbnailImageLayer(const QString& url) : PageImage(url, {0, 0}) {}
    static std::shared_ptr<ThumbnailImageLayer> getLayer(const QString& url);  ///< none without an address

    [[nodiscard]] std::shared_ptr<Bitmap> getSnapshot() const;  ///< as large as its box, on white

protected:
    void initialize() override;
    void pictureCame() override;
    void pictureFailed(const ErrorEvent& error) override;
};

}  // namespace aulivo
