/*
 * Converts chat messages between loosely typed records and typed fields. Live and logged messages
 * both go through create; createFromLog then reads the flags more strictly and drops the markup,
 * and toValue builds the record for sending. setColor keeps the color and its two tags in step.
 */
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
    // "endTag" wins when it is truthy; otherwise "closingTag" is read, the key that toValue
    // writes.
    chat->closingTag = wire::text(data["endTag"].truth() ? data["endTag"] : data["closingTag"]);
    chat->color = wire::text(data["color"]);
    chat->isMobile = data["isMobile"].truth();
    chat->mobilePlayerVersion = wire::text(data["mobilePlayerData"]);
    return chat;
}

std::shared_ptr<ChatMessageData> ChatMessageData::createFromLog(const Value& data)
{
    auto chat = create(data);
    if (!chat)
        return nullptr;
    // Stricter than the truth() in create: a logged flag of 2 does not count as set, only what
    // loosely equals 1.
    const auto isOne = [&](const char* key) { return data[key].looselyEquals(1); };
    chat->publicFlag = isOne("publicFlag");
    chat->presenterFlag = isOne("presenterFlag");
    // Drops the tags that came with the log entry, while color keeps its value.
    chat->startTag.clear();
    chat->closingTag.clear();
    return chat;
}

Value ChatMessageData::toValue() const
{
    // An empty receiver, which stands for everybody, goes out as null and not as an empty string.
    const auto orNull = [](const QString& text) { return text.isEmpty() ? Value(nullptr) : Value(text); };
    return Value::record({{"senderName", senderName},
                          {"senderID", senderID},
                          {"receiverName", orNull(receiverName)},
                          {"receiverID", orNull(receiverID)},
                          {"message", message},
                          {"publicFlag", publicFlag},
                          {"presenterFlag", presenterFlag},
                          {"startTag", startTag},
                          {"closingTag", closingTag},
                          {"color", color},
                          {"isMobile", isMobile},
                          {"mobilePlayerVersion", mobilePlayerVersion}});
}

void ChatMessageData::setColor(int rgb)
{
    // The mask drops all bits above the lower 24, and the padding keeps six digits: 255 gives
    // "#0000ff", and 0x100FF00 gives "#00ff00".
    color = u"#%1"_s.arg(rgb & 0xFFFFFF, 6, 16, QChar(u'0'));
    startTag = u"<font color=\"%1\">"_s.arg(color);
    closingTag = u"</font>"_s;
}

}  // namespace aulivo
