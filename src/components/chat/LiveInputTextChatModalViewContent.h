#pragma once

#include "app/AulivoContent.h"

namespace aulivo {

class KeyEvent;
class QZTextInput;

/// The window in which one chat message is written. Who shows it closes it, too.
class LiveInputTextChatModalViewContent final : public AulivoContent {
public:
    LiveInputTextChatModalViewContent();

    std::shared_ptr<QZLabel> infoLabel;  ///< to whom the message goes
    [[nodiscard]] QString text() const;
    void setText(const QString& text);
    void layout() override;

protected:
    void createChildrens() override;
    void onClickRightButton() override;

private:
    void readKey(KeyEvent& event);
    void send();

    std::shared_ptr<QZTextInput> _inputArea;
    std::shared_ptr<PushButton> _sendButton;
};

}  // namespace aulivo
