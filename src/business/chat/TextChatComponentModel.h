#pragma once

#include <deque>

#include "business/chat/TextChatComponentModelEvent.h"
#include "data/ComponentModel.h"
#include "data/chat/ChatMessageData.h"

namespace aulivo {

/// Keeps the latest messages of a chat, live or recorded, and tells of each.
class TextChatComponentModel : public ComponentModel {
public:
    using Message = std::shared_ptr<ChatMessageData>;

    [[nodiscard]] const std::deque<Message>& messageCollection() const { return _messages; }  ///< oldest first
    [[nodiscard]] std::uint32_t maxPreservedMessageLength() const { return _maxPreservedMessageLength; }
    void setMaxPreservedMessageLength(std::uint32_t length);

protected:
    void accept(const Message& message);  ///< unless it may not be seen
    [[nodiscard]] virtual bool checkChatMessageAcceptPermission(const ChatMessageData& message) const;
    void clear();  ///< tells nobody

private:
    std::deque<Message> _messages;
    std::uint32_t _maxPreservedMessageLength = 1;  // until the settings are known
};

}  // namespace aulivo
