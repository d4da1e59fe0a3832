#pragma once

#include "data/whiteboard/WhiteboardEventData.h"

namespace aulivo {

/// The page is zoomed.
class ScaleData final : public WhiteboardEventData {
public:
    static std::shared_ptr<ScaleData> create(const Value& message)  ///< of "result": [percent, percent above 100]
    {
        if (!message["result"].isList())
            return nullptr;
        auto zoom = by<ScaleData>(message);
        zoom->scale = message["result"][0].toNumber();
        zoom->zeroBaseScale = message["result"][1].toNumber();
        return zoom;
    }

    double scale = 100;  ///< 100: the whole page
    double zeroBaseScale = 0;
};

}  // namespace aulivo
