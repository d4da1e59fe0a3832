#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// One chat message. Texts that a server left out are null.
class ChatMessageData final : public Object {
public:
    static std::shared_ptr<ChatMessageData> create(const Value& data);         ///< none without a record
    static std::shared_ptr<ChatMessageData> createFromLog(const Value& data);  ///< likewise
    [[nodiscard]] Value toValue() const;                                       ///< as the server takes it
    void setColor(int rgb);                                                    ///< with the markup for it

    QString senderName;
    QString senderID;      ///< pid
    QString receiverName;  ///< empty: everybody
    QString receiverID;
    QString message;
    bool publicFlag = false;     ///< was not sent in closed mode
    bool presenterFlag = false;  ///< from a host
    QString startTag;            ///< markup around the line
    QString closingTag;
    QString color;  ///< "#rrggbb" or empty
    bool isMobile = false;
    QString mobilePlayerVersion;
};

}  // namespace aulivo
