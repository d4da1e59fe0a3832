#pragma once

#include "runtime/time/Timer.h"
#include "whiteboard/pages/PageImage.h"

namespace aulivo {

/// The picture behind the page on the board. There is one for each address, and it is fetched once: a cache keeps the
/// pictures as they came, and only one that lies on a board takes the memory of its pixels.
class ImageLayer final : public PageImage {
public:
    /// Begins to load at once if it has to; none without an address. What is taken for display, and not ahead of time,
    /// becomes the slide that the PresentationSlideManager drives.
    static std::shared_ptr<ImageLayer> getLayer(const QString& url, bool isAs3, bool isPreload = false);

    [[nodiscard]] bool isLoaded() const { return _isLoaded; }

    // The cache, in bytes as they were fetched
    [[nodiscard]] static qsizetype memoryUsage();
    [[nodiscard]] static qsizetype maxMemoryUsage();
    static void setMaxMemoryUsage(qsizetype bytes);

private:
    bool _isLoaded = false;
};

}  // namespace aulivo
