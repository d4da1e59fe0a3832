#pragma once

#include "components/chat/TextChatComponent.h"
#include "runtime/kit/PushButton.h"

namespace aulivo {

class LiveInputTextChatModalViewContent;
class LiveInputTextChatModalViewContentEvent;
class LiveTextChatComponentModel;
class TextChatComponentModelEvent;
class TextChatStatusPropertyChangeEvent;

/// The chat of the live room: what was said since it is shown, a button to write and one for the whole log.
class LiveTextChatComponent final : public TextChatComponent {
public:
    using TextChatComponent::TextChatComponent;

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    void enteredStage() override;

private:
    // The model
    void attach();
    void detach();
    void didAcceptMessage(TextChatComponentModelEvent& event);
    [[nodiscard]] static QString format(const ChatMessageData& message);
    void didChangeStatus(TextChatStatusPropertyChangeEvent& event);
    void didSend();
    void didNotSend(TextChatComponentModelEvent& event);

    // The window
    void openWindow();
    void closeWindow(bool useTransition = true);
    void send(LiveInputTextChatModalViewContentEvent& event);
    void showReceiver();

    void openLog();
    void setPermitted(bool permitted);
    void setRestricted(bool restricted);

    std::shared_ptr<LiveTextChatComponentModel> _model;
    bool _permitted = false;   // the own user may write
    bool _restricted = false;  // but not yet again
    QString _unsent;           // refused or half written; it stands in the next window
    std::shared_ptr<LiveInputTextChatModalViewContent> _window;
    std::shared_ptr<PushButton> _inputButton;
    std::shared_ptr<PushButton> _historyButton;
    std::shared_ptr<Component> _line;
};

}  // namespace aulivo
