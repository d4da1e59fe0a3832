/*
 * Turns lists by property into one record a page and lets PageData::create read each record. The
 * length of "image" alone sets the number of pages.
 */
#include "data/whiteboard/AllPageData.h"

namespace aulivo {

// The server sends one list for each property of the pages.
std::shared_ptr<AllPageData> AllPageData::create(const Value& data)
{
    for (const char* key : {"image", "text", "scale", "point", "isSwf", "presentation"}) {
        if (!data[key].isList())
            return nullptr;
    }
    auto all = make<AllPageData>();
    all->currentPageIndex = data["page"].toUInt32();
    for (int i = 0; i < data["image"].size(); ++i) {
        Value page = Value::record();
        // Each list in the message takes part, so "bookId" reaches the pages too if it comes as a
        // list; a plain number such as "page" doesn't.
        for (const auto& [key, values] : data.entries()) {
            if (values.isList())
                page.set(key, values[i]);
        }
        all->pages.push_back(PageData::create(page));
    }
    return all;
}

}  // namespace aulivo
