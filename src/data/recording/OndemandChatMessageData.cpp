/*
 * Builds a chat message from a recorded event's list: the base class reads code and time from
 * items 0 and 1, messageOf the text and flags from items 3 to 10.
 */
#include "data/recording/OndemandChatMessageData.h"

#include "data/wire.h"

namespace aulivo {
namespace {

std::shared_ptr<ChatMessageData> messageOf(const Value& args)
{
    // Without a sender the other fields are ignored, and data stays null for its readers to check.
    if (args[3].isNothing())
        return nullptr;
    auto message = make<ChatMessageData>();
    message->senderName = args[3].toText();
    message->receiverName = wire::text(args[4]);
    message->message = wire::text(args[5]);
    message->publicFlag = args[6].truth();
    message->presenterFlag = args[7].truth();
    message->startTag = wire::text(args[8]);
    message->closingTag = wire::text(args[9]);
    message->color = wire::text(args[10]);
    return message;
}

}  // namespace

OndemandChatMessageData::OndemandChatMessageData(const Value& args) : OndemandEventData(args), data(messageOf(args)) {}

}  // namespace aulivo
