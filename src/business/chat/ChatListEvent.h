/*
 * Carries a fetched chat log, or the news that it could not be fetched, to listeners.
 */
#pragma once

#include <vector>

#include "data/chat/ChatMessageData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// The outcome of asking for a chat log.
class ChatListEvent final : public EventClass<ChatListEvent> {
public:
    using List = std::vector<std::shared_ptr<ChatMessageData>>;

    static inline const QString DID_GET_CHAT_LIST = u"didGetChatList"_s;
    static inline const QString DID_ERROR_GET_CHAT_LIST = u"didErrorGetChatList"_s;

    // The list may be left out, as for an error; since a log can be empty too, only the type tells
    // the two apart.
    explicit ChatListEvent(const QString& type, List chatList = {}) : EventClass(type), _chatList(std::move(chatList))
    {
    }

    [[nodiscard]] const List& chatList() const { return _chatList; }

private:
    List _chatList;
};

}  // namespace aulivo
