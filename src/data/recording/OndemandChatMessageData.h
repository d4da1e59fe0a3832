#pragma once

#include "data/chat/ChatMessageData.h"
#include "data/recording/OndemandEventData.h"

namespace aulivo {

/// A chat message of a recording.
class OndemandChatMessageData final : public OndemandEventData {
public:
    explicit OndemandChatMessageData(const Value& args);

    const std::shared_ptr<ChatMessageData> data;  ///< none without a sender
};

}  // namespace aulivo
