#pragma once

#include <vector>

#include "data/chat/ProhibitChatData.h"

namespace aulivo {

/// Everybody who is barred from the chat.
class ProhibitChatListData final : public Object {
public:
    static std::shared_ptr<ProhibitChatListData> create(const Value& list)  ///< leaves out what can't be read
    {
        auto all = make<ProhibitChatListData>();
        for (const Value& item : list.items()) {
            if (auto entry = ProhibitChatData::create(item))
                all->data.push_back(std::move(entry));
        }
        return all;
    }

    std::vector<std::shared_ptr<ProhibitChatData>> data;
};

}  // namespace aulivo
