/*
 * Reads the "data" list of a message into plain pairs of id and name. Without a list there is no
 * object, while an empty list gives one without books. Entries that are nothing are skipped, so a
 * position in bookDatas may differ from the message's.
 */
#pragma once

#include <vector>

#include "data/whiteboard/BookFixData.h"
#include "data/wire.h"

namespace aulivo {

/// All documents on the whiteboard.
class AllBookFixData final : public Object {
public:
    static std::shared_ptr<AllBookFixData> create(const Value& data)  ///< of "data": {id, name}
    {
        if (!data["data"].isList())
            return nullptr;
        auto books = make<AllBookFixData>();
        for (const Value& item : data["data"].items()) {
            if (!item.isNothing())
                books->bookDatas.push_back({item["id"].toInt32(), wire::text(item["name"])});
        }
        return books;
    }

    std::vector<BookFixData> bookDatas;
};

}  // namespace aulivo
