#pragma once

#include <deque>

#include "business/chat/TextChatComponentModelEvent.h"
#include "data/ComponentModel.h"
#include "data/chat/ChatMessageData.h"

namespace aulivo {

/// Tells of each message of a chat, live or recorded. The lines that people see are kept by the view, as long as it
/// lives (see TextChatComponent); nobody reads the history here yet.
class TextChatComponentModel : public ComponentModel {
public:
    using Message = std::shared_ptr<ChatMessageData>;

    // The history: the latest messages, as many as the settings of the seminar or recording say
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
