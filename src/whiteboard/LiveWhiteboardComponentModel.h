#pragma once

#include "runtime/time/Timer.h"
#include "whiteboard/WhiteboardComponentModel.h"

namespace aulivo {

class LiveCore;
class PageData;
class RemoteEvent;
class StatusEvent;
class WhiteboardLocalToolEvent;

/// The board of a live seminar: shows the presenter's page and all that anybody does to it, and what the own user draws
/// at once. While the seminar is not on air, only hosts see what changes. A speaker who turns the pages just here (see
/// WhiteboardStatusManager) is followed by nobody, and follows nobody.
class LiveWhiteboardComponentModel final : public WhiteboardComponentModel {
public:
    using WhiteboardComponentModel::WhiteboardComponentModel;
    void destroy() override;

protected:
    void initialize() override;
    [[nodiscard]] bool mayBeSeen() const override;

private:
    void followRoom();
    void followServer();
    void onPublishingChange() { setRestorable(mayBeSeen()); }
    void onSyncModeChange();
    void onPageIndexChange();
    void onLinkPermissionChange();
    void onLocalTool(WhiteboardLocalToolEvent& event);

    // The page
    void askForPage();
    void onReconnected();
    void onNewsStatus(StatusEvent& event);
    static void retrieveCurrentPageData();
    void show(const std::shared_ptr<PageData>& page);  ///< none: an empty one
    [[nodiscard]] bool isFollowing() const;

    // What the server tells
    void onCurrentPage(RemoteEvent& event);
    void onAllPages(RemoteEvent& event);
    void onChangePage(RemoteEvent& event);
    void onDeletePages(RemoteEvent& event);
    void onEmptyPage();
    void onClearPage();
    void onUndo();
    void onTool(RemoteEvent& event);
    void onSlide(RemoteEvent& event);

    // The server calls from time to time; when it doesn't, it is asked whether it is there
    void awaitKeepAlive();
    void onKeepAlive();
    void onSilence();

    std::shared_ptr<LiveCore> _core;
    std::shared_ptr<Timer> _keepAliveTimer = make<Timer>(40'000, 1);
};

}  // namespace aulivo
