#pragma once

#include <vector>

#include "data/chat/ChatMessageData.h"

namespace aulivo {

/// Chat messages that arrived together.
class RemoteChatMessageCollection final : public Object {
public:
    static std::shared_ptr<RemoteChatMessageCollection> create(const Value& data)  ///< of one message or a list
    {
        auto messages = make<RemoteChatMessageCollection>();
        if (!data.isList())
            messages->collection.push_back(ChatMessageData::create(data));
        for (const Value& item : data.items())
            messages->collection.push_back(ChatMessageData::create(item));
        return messages;
    }

    std::vector<std::shared_ptr<ChatMessageData>> collection;  ///< none in place of what can't be read
};

}  // namespace aulivo
