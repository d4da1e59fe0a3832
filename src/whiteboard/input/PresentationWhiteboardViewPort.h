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
/// The own board hears of it at once, through the WhiteboardStatusManager; what the server shall tell the others goes
/// out as PresentationWhiteboardViewPortEvents, and not more often than a large audience can bear.
class PresentationWhiteboardViewPort final : public PagedBoard {
public:
    static inline double CUSTOM_TOOL_SEND_DURATION = 200;  ///< milliseconds, at least, between two sendings

    void destroy();

    /// Goes with the pointer in place of the system's arrow while the tool (a ToolMode) is chosen.
    void setMouseIcon(int tool, const std::shared_ptr<Node>& icon);
    void setTextInputView(const std::shared_ptr<ITextToolInput>& view);  ///< around the field in which texts are typed

    void clear() { showWholePage(); }
    [[nodiscard]] Value getViewPositionArray() const;  ///< as it is sent

protected:
    void initialize() override;
    void fitted() override;

private:
    friend class InputTool;

    void onPress();
    void onMove(PointerEvent& event);
    void onRelease();
    void onClick(PointerEvent& event);
    void onRollOver(PointerEvent& event);
    void onRollOut();
    void onTick();
    void onWillChangeTool(WhiteboardStatusManagerEvent& event);
    void onDidChangeTool();

    [[nodiscard]] std::shared_ptr<InputTool> tool() const;  ///< none when none is chosen
    void moveIcon();
    void hideIcons();

    std::shared_ptr<WhiteboardStatusManager> _statusManager;
    std::map<int, std::shared_ptr<InputTool>> _tools;  // by ToolMode
    std::map<int, std::shared_ptr<Node>> _icons;
    std::shared_ptr<Timer> _sendTimer = make<Timer>(200);
    std::optional<QPointF> _sentFrom;  // where on the page the pointer was when something was sent last
};

}  // namespace aulivo
