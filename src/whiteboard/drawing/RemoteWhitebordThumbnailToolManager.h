#pragma once

#include "whiteboard/drawing/RemoteWhitebordToolManager.h"

namespace aulivo {

/// Draws a page's thumbnail: its background is small, not shared, and loads without news.
class RemoteWhitebordThumbnailToolManager final : public RemoteWhitebordToolManager {
public:
    using RemoteWhitebordToolManager::RemoteWhitebordToolManager;

    void changeBackGround(const QString& url) override;
};

}  // namespace aulivo
