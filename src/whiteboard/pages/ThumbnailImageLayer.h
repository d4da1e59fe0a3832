#pragma once

#include "whiteboard/pages/PageImage.h"

namespace aulivo {

class Bitmap;
class FetchedPicture;

/// The picture behind a page's thumbnail or preview. Begins to load at once; whoever makes it sets its box.
class ThumbnailImageLayer final : public PageImage {
public:
    ThumbnailImageLayer(const QString& url, QSize largest);

    /// None without an address. `largest`: nobody ever shows more of its pixels.
    static std::shared_ptr<ThumbnailImageLayer> getLayer(const QString& url, QSize largest = {1200, 900});

    [[nodiscard]] std::shared_ptr<Bitmap> getSnapshot() const;  ///< as large as the box, on white; empty until it came

protected:
    void initialize() override;
    void contentCame() override;
    void contentFailed(const ErrorEvent& error) override;

private:
    std::shared_ptr<FetchedPicture> _picture;
};

}  // namespace aulivo
