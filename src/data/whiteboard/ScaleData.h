#pragma once

#include "data/whiteboard/WhiteboardEventData.h"

namespace aulivo {

/// The page is zoomed.
class ScaleData final : public WhiteboardEventData {
public:
    ScaleData(double id, double scale, double zeroBaseScale)
        : WhiteboardEventData(id), scale(scale), zeroBaseScale(zeroBaseScale)
    {
    }

    static std::shared_ptr<ScaleData> create(const Value& message)  ///< of "result": [percent, percent above 100]
    {
        const Value zoom = message["result"];
        return zoom.isList() ? by<ScaleData>(message, zoom[0].toNumber(), zoom[1].toNumber()) : nullptr;
    }

    double scale;  ///< 100: the whole page
    double zeroBaseScale;
};

}  // namespace aulivo
