#pragma once

#include "business/chat/TextChatComponentModel.h"
#include "ondemand/timeline/SceneCursor.h"

namespace aulivo {

class OndemandTimelineManager;
class OndemandTimelineManagerEvent;

/// The chat of a recording up to the clock's time. Each view has its own.
class OndemandTextChatComponentModel final : public TextChatComponentModel {
protected:
    void initialize() override;
    [[nodiscard]] bool checkChatMessageAcceptPermission(const ChatMessageData& /*message*/) const override
    {
        return true;  // it was shown when it was sent
    }

private:
    void takeSettings();
    void advance(OndemandTimelineManagerEvent& event);
    void beginAnew(OndemandTimelineManagerEvent& event);

    std::shared_ptr<OndemandTimelineManager> _clock;
    SceneCursor _messages;
};

}  // namespace aulivo
