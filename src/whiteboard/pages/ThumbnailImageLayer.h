#pragma once

#include "whiteboard/pages/PageImage.h"

namespace aulivo {

class Bitmap;
class FetchedPicture;

/// The picture behind a page's thumbnail or preview. Begins to load at once; whoever makes it sets its box.
class ThumbnailImageLayer final : public PageImage {
public:
    explicit ThumbnailImageLayer(const QString& url);

    static std::shared_ptr<ThumbnailImageLayer> getLayer(const QString& url);  ///< none without an address

    [[nodiscard]] std::shared_ptr<Bitmap> getSnapshot() const;  ///< as large as the box, on white; empty until it came

protected:
    void initialize() override;
    void contentCame() override;
    void contentFailed(const ErrorEvent& error) override;

private:
    std::shared_ptr<FetchedPicture> _picture;
};

}  // namespace aulivo
