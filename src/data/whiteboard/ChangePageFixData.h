#pragma once

#include "data/whiteboard/PageData.h"
#include "data/whiteboard/WhiteboardEventData.h"

namespace aulivo {

/// Another page is shown.
class ChangePageFixData final : public WhiteboardEventData {
public:
    using WhiteboardEventData::WhiteboardEventData;

    static std::shared_ptr<ChangePageFixData> create(const Value& message);  ///< none for an incomplete record

    double index = 0;
    double scale = 100;
    double zeroBaseScale = 0;
    QPointF centerPoint;
    Value textData;
    std::shared_ptr<PageData> pageData;     ///< that page, or none
    std::shared_ptr<PageData> oldPageData;  ///< the one shown before
};

}  // namespace aulivo
