/*
 * Reads "scale" as [[percent, percent above 100], centre] and gives null unless both halves are
 * lists. With [[150, 50], [10, 20]], scale is 150, zeroBaseScale 50 and centerPoint (10, 20). Both
 * pages may still be null.
 */
#include "data/whiteboard/ChangePageFixData.h"

namespace aulivo {

std::shared_ptr<ChangePageFixData> ChangePageFixData::create(const Value& message)
{
    const Value zoom = message["scale"];
    const auto center = wire::point(zoom[1]);
    if (!center || !zoom[0].isList())
        return nullptr;
    auto change = by<ChangePageFixData>(message);
    change->index = message["newPage"].toNumber();
    change->scale = zoom[0][0].toNumber();
    change->zeroBaseScale = zoom[0][1].toNumber();
    change->centerPoint = *center;
    change->textData = message["text"];
    change->pageData = PageData::create(message["large"]);
    change->oldPageData = PageData::create(message["small"]);
    return change;
}

}  // namespace aulivo
