#pragma once

#include <map>

#include "runtime/time/Timer.h"
#include "whiteboard/drawing/PagedBoard.h"

namespace aulivo {

class ITextToolInput;
class InputTool;
class PointerEvent;
class WhiteboardEventData;
class WhiteboardStatusManager;
class WhiteboardStatusManagerEvent;

/// Lies unseen over a board, zoomed and moved as that one is, and takes what the user does there with the chosen tool.
/// The own board hears of it at once, through the WhiteboardStatusManager. What the others shall hear goes out as
/// PresentationWhiteboardViewPortEvents, no more often than a large audience can bear.
class PresentationWhiteboardViewPort final : public PagedBoard {
public:
    static inline double CUSTOM_TOOL_SEND_DURATION = 200;  ///< milliseconds, at least, from one sending to the next

    PresentationWhiteboardViewPort();
    void destroy();  ///< sends nothing

    /// Goes with the pointer in place of the system's arrow while the tool (a ToolMode) is chosen.
    void setMouseIcon(int tool, const std::shared_ptr<Node>& icon);
    [[nodiscard]] bool hasMouseIcon(int tool) const { return _icons.contains(tool); }
    void setTextInputView(const std::shared_ptr<ITextToolInput>& view);  ///< around the field in which texts are typed

    void clear() { showWholePage(); }
    [[nodiscard]] Value getViewPositionArray() const { return sent(getViewPosition()); }

    // For its tools
    using PagedBoard::page;
    [[nodiscard]] const WhiteboardStatusManager& status() const { return *_statusManager; }
    [[nodiscard]] static QPointF rounded(QPointF point);                  ///< as precise as it goes to the server
    [[nodiscard]] static Value sent(QPointF point);                       ///< as it goes to the server
    void show(const std::shared_ptr<WhiteboardEventData>& record) const;  ///< on the own board
    void request(const QString& methodName, const Value& arg);            ///< of the server, for the others
    void requestWithId(const QString& methodName, const Value& data);
    /// Asks the tool to `send` from now on, each time that the pointer has moved; `isNews`: the first time anyway.
    void startSending(double leastMs, bool isNews = false);
    void stopSending() { _sendTimer->stop(); }
    [[nodiscard]] bool isSending() const { return _sendTimer->isRunning(); }

protected:
    void initialize() override;
    void fitted() override;

private:
    void onPress();
    void onMove(PointerEvent& event);
    void onRelease();
    void onClick(PointerEvent& event);
    void onRollOver(PointerEvent& event);
    void onRollOut();
    void onTick();
    void onWillChangeTool(WhiteboardStatusManagerEvent& event);

    [[nodiscard]] InputTool& tool() const;
    void showIcon(bool isOver);

    std::shared_ptr<WhiteboardStatusManager> _statusManager;
    std::map<int, std::shared_ptr<InputTool>> _tools;  // by ToolMode
    std::map<int, std::shared_ptr<Node>> _icons;
    std::shared_ptr<Timer> _sendTimer = make<Timer>(CUSTOM_TOOL_SEND_DURATION);
    using Place = std::pair<QPointF, QPointF>;  // on the board and on the page
    [[nodiscard]] Place pointerPlace() const { return {pointerPosition(), page()->pointerPosition()}; }
    std::optional<Place> _sentFrom;
};

}  // namespace aulivo
