#pragma once

#include "runtime/time/Timer.h"
#include "screens/AbstractMobileScreen.h"

namespace aulivo {

class Bitmap;
class DocumentChangePageButton;
class DocumentControlPanelComponent;
class DocumentWhiteboardComponent;
class DocumentWhiteboardThumbnailComponentModel;
class PointerEvent;
class WhiteboardStatusManager;

/// The room of a stored document: one page, and buttons to those before and behind. A tap shows or hides the bar, two
/// enlarge the page.
class DocumentScreen final : public AbstractMobileScreen {
public:
    void didStackPush() override;
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    void nApplicationBackButtonClickHandler() override;

private:
    static constexpr double SINGLE_CLICK_JUDGE_DURATION_MSEC = 200;
    static constexpr double DOUBLE_CLICK_JUDGE_DURATION_MSEC = 400;

    std::shared_ptr<DocumentChangePageButton> addPageButton(bool isNext);
    void updatePageStatus();
    void turnPage(bool isNext);
    void changePage(int index);

    void press(const PointerEvent& event);
    void release(const PointerEvent& event);

    std::shared_ptr<Bitmap> _background;
    std::shared_ptr<DocumentWhiteboardComponent> _whiteboardComponent;
    std::shared_ptr<WhiteboardStatusManager> _statusManager;
    std::shared_ptr<DocumentWhiteboardThumbnailComponentModel> _pageIndexModel;
    std::shared_ptr<DocumentChangePageButton> _prevPageButton;
    std::shared_ptr<DocumentChangePageButton> _nextPageButton;
    std::shared_ptr<DocumentControlPanelComponent> _controlPanel;
    std::shared_ptr<Timer> _waitingDoubleClickTimer = make<Timer>(DOUBLE_CLICK_JUDGE_DURATION_MSEC, 1);
    struct Press {
        double time;
        QPointF place;
    };
    std::optional<Press> _press;  // none while no finger is down
};

}  // namespace aulivo
