/*
 * Reads a new page together with its index and the one before. The page is the one thing required,
 * so drawData is set in a record from `create`; one made by the inherited constructor has none
 * until somebody sets it.
 */
#pragma once

#include "data/whiteboard/PageData.h"
#include "data/whiteboard/WhiteboardEventData.h"

namespace aulivo {

/// There is a new page.
class CreatePageFixData final : public WhiteboardEventData {
public:
    using WhiteboardEventData::WhiteboardEventData;

    static std::shared_ptr<CreatePageFixData> create(const Value& message)  ///< none without the page
    {
        if (message["data"].isNothing())
            return nullptr;
        auto creation = by<CreatePageFixData>(message);
        creation->index = message["newPage"].toNumber();
        creation->oldIndex = message["oldPage"].toNumber();
        creation->drawData = PageData::create(message["data"]);
        return creation;
    }

    double index = 0;
    double oldIndex = 0;
    std::shared_ptr<PageData> drawData;
};

}  // namespace aulivo
