#pragma once

#include <vector>

#include "data/whiteboard/WhiteboardViewportErrorEvent.h"

namespace aulivo {

/// What became of loading the whiteboard's pictures ahead. Nobody logs it yet.
struct PreloadImageLayerLogData {
    int totalLength = 0;
    int loadedLength = 0;
    int loadTotalByteSize = 0;
    bool isTimeOut = false;
    std::vector<std::shared_ptr<WhiteboardViewportErrorEvent>> errorEvents;
};

}  // namespace aulivo
