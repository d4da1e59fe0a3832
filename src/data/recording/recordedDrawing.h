#pragma once

#include "data/whiteboard/WhiteboardEventData.h"

namespace aulivo {

/// What somebody drew on a page, as recordings and documents store it: [code, …fields], in recordings with the time
/// after the code. None for anything but pen, text and shape, and when a field is missing or one too many.
[[nodiscard]] std::shared_ptr<WhiteboardEventData> recordedDrawing(const Value& entry, int firstField = 1);

}  // namespace aulivo
