#pragma once

#include <deque>

#include "components/areas/SwitchableContainer.h"
#include "data/chat/ChatMessageData.h"

namespace aulivo {

class QZLabel;
class QZScrollPanel;
class SkinnableComponent;

/// The latest lines of a chat. A tap on a link opens it.
class TextChatComponent : public SwitchableContainer {
public:
    static constexpr std::size_t MAX_CHAT_HISTORY_ROW = 40;

    using SwitchableContainer::SwitchableContainer;

protected:
    void initialize() override;

    void addLines(const QStringList& html);  ///< each has markup of its own: what it leaves open ends with it
    void clearLines();
    void placeHistory(double width, double height);

    /// What others typed is shown as it stands, in one line, but for a colour around it. Hosts may write markup.
    [[nodiscard]] static QString nameOf(const ChatMessageData& message);
    [[nodiscard]] static QString textOf(const ChatMessageData& message);
    [[nodiscard]] static bool hasColourOfItsOwn(const ChatMessageData& message);

private:
    void dropOldest();
    void showLines();
    void openLink(const Event& event);

    std::shared_ptr<QZContainer> _historyBox;
    std::shared_ptr<SkinnableComponent> _picture;
    std::shared_ptr<QZScrollPanel> _panel;
    std::shared_ptr<Node> _history = make<Node>();
    std::deque<std::shared_ptr<QZLabel>> _lines;  // in it, oldest first
    double _lineWidth = 0;
};

}  // namespace aulivo
