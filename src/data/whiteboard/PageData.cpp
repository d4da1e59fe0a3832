/*
 * Copies one page out of a record. Only nothing gives null; missing keys don't. Nested values such
 * as "scale" are stored unread, and accessors like scale() take them apart when asked.
 */
#include "data/whiteboard/PageData.h"

#include "data/settings/Setting.h"

namespace aulivo {

std::shared_ptr<PageData> PageData::create(const Value& data)
{
    if (data.isNothing())
        return nullptr;
    auto page = make<PageData>();
    page->image = settings::toText(data["image"]);
    page->textData = data["text"];
    page->scaleData = data["scale"];
    page->drawData = data["point"];
    page->isSWF = data["isSwf"].truth();
    page->presentation = data["presentation"];
    page->bookId = data["bookId"].toInt32();
    page->comment = wire::text(data["comment"]);
    return page;
}

}  // namespace aulivo
