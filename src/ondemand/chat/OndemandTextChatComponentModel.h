#pragma once

#include "business/chat/TextChatComponentModel.h"

namespace aulivo {

class OndemandTimelineManager;
class OndemandTimelineManagerEvent;

/// The chat of a recording up to the clock's time. Each view has its own.
class OndemandTextChatComponentModel final : public TextChatComponentModel {
public:
    void destroy() override;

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
    // The first message that has not been passed
    std::size_t _file = 0;
    std::size_t _message = 0;
};

}  // namespace aulivo
