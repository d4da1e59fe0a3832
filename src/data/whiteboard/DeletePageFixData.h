/*
 * Reads which pages go, which one is shown next and how that one looks.
 */
#pragma once

#include <vector>

#include "data/whiteboard/PageData.h"
#include "data/whiteboard/WhiteboardEventData.h"

namespace aulivo {

/// Pages are removed.
class DeletePageFixData final : public WhiteboardEventData {
public:
    using WhiteboardEventData::WhiteboardEventData;

    static std::shared_ptr<DeletePageFixData> create(const Value& message)  ///< none for nothing
    {
        if (message.isNothing())
            return nullptr;
        auto removal = by<DeletePageFixData>(message);
        // The indexes keep the message's order and its duplicates, and none is checked against the
        // pages there are. Whoever removes pages one by one can't count on an ascending order.
        for (const Value& index : message["deletePage"].items())
            removal->deleteTargetIndexes.push_back(index.toInt32());
        removal->showTargetIndex = message["page"].toNumber();
        removal->scaleData = message["scale"];
        // Null if the message has no "data"; the removal is valid all the same.
        removal->pageData = PageData::create(message["data"]);
        return removal;
    }

    std::vector<int> deleteTargetIndexes;
    double showTargetIndex = 0;  ///< the page shown from now on
    Value scaleData;
    std::shared_ptr<PageData> pageData;  ///< or none
};

}  // namespace aulivo
