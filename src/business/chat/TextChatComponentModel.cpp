/*
 * Keeps the latest messages of a chat up to a limit and tells listeners of each one accepted.
 * Subclasses pass messages to accept() and can narrow the permission check.
 */
#include "business/chat/TextChatComponentModel.h"

namespace aulivo {

using Told = TextChatComponentModelEvent;

void TextChatComponentModel::setMaxPreservedMessageLength(std::uint32_t length)
{
    if (length == _maxPreservedMessageLength)
        return;
    _maxPreservedMessageLength = length;
    dispatchEvent(make<Told>(Told::DID_UPDATE_MAX_PRESERVED_MESSAGE_LENGTH, length));
    if (_messages.size() <= length)
        return;
    // With 5 messages and a new limit of 3, the 2 oldest go. The return above keeps the
    // subtraction from reaching before the first message.
    _messages.erase(_messages.begin(), _messages.end() - length);
    dispatchEvent(make<Told>(Told::DID_ACCEPT_CHAT_MESSAGE, Value::list({_messages.begin(), _messages.end()})));
}

void TextChatComponentModel::accept(const Message& message)
{
    if (!message || !checkChatMessageAcceptPermission(*message))
        return;
    _messages.push_back(message);
    // One message comes in at a time, so dropping a single one is enough to keep the limit.
    if (_messages.size() > _maxPreservedMessageLength)
        _messages.pop_front();
    dispatchEvent(make<Told>(Told::DID_ACCEPT_CHAT_MESSAGE, message));
}

bool TextChatComponentModel::checkChatMessageAcceptPermission(const ChatMessageData& message) const
{
    return !message.message.isEmpty();
}

void TextChatComponentModel::clear()
{
    _messages.clear();
}

}  // namespace aulivo
