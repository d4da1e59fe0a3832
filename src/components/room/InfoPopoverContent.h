#pragma once

#include "runtime/kit/PushButton.h"
#include "runtime/time/Pulse.h"
#include "ui/QZContainer.h"

namespace aulivo {

class QZLabel;
class QZScrollPanel;

/// What seminar this is, who the user is in it, how long it has run, and the way out.
class InfoPopoverContent final : public QZContainer {
public:
    [[nodiscard]] static QPointF place();  ///< of its upper left corner on the screen

    void willPopover() override;
    void didClosePopover() override { destroy(); }
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    void onStageResize(double stageWidth, double stageHeight) override;

private:
    void showTime();
    void askToExit();
    void exit();

    std::shared_ptr<QZScrollPanel> _texts;
    std::vector<std::shared_ptr<QZLabel>> _lines;
    std::shared_ptr<QZLabel> _time;  // one of the lines
    std::shared_ptr<Component> _rule;
    std::shared_ptr<PushButton> _exitButton;
    std::shared_ptr<Pulse> _timeUpdateTimer = make<Pulse>(500);
};

}  // namespace aulivo
