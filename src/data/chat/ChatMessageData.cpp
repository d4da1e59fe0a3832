#include "data/chat/ChatMessageData.h"

#include "data/wire.h"

namespace aulivo {

std::shared_ptr<ChatMessageData> ChatMessageData::create(const Value& data)
{
    if (!data.isRecord())
        return nullptr;
    auto chat = make<ChatMessageData>();
    chat->senderName = wire::text(data["senderName"]);
    chat->senderID = wire::text(data["senderID"]);
    chat->receiverName = wire::text(data["receiverName"]);
    chat->receiverID = wire::text(data["receiverID"]);
    chat->message = wire::text(data["message"]);
    chat->publicFlag = data["publicFlag"].truth();
    chat->presenterFlag = data["presenterFlag"].truth();
    chat->startTag = wire::text(data["startTag"]);
    chat->closingTag = wire::text(data["endTag"].truth() ? data["endTag"] : data["closingTag"]);
    chat->color = wire::text(data["color"]);
    chat->isMobile = data["isMobile"].truth();
    chat->mobilePlayerVersion = wire::text(data["mobilePlayerData"]);
    return chat;
}

}  // namespace aulivo
