#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/media/pictures/VideoPicture.h"

namespace aulivo {

/// A running picture, from a stream or a camera. Dispatches "pictureChanged" for each new one.
class PictureFeed final : public EventSource {
public:
    static inline const QString pictureChanged = QStringLiteral("pictureChanged");

    /// None before the first.
    [[nodiscard]] const std::shared_ptr<const VideoPicture>& picture() const { return _picture; }
    void show(std::shared_ptr<const VideoPicture> picture)
    {
        _picture = std::move(picture);
        dispatchEvent(pictureChanged);
    }

private:
    std::shared_ptr<const VideoPicture> _picture;
};

}  // namespace aulivo
