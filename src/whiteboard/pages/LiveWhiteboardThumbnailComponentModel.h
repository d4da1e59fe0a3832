#pragma once

#include "whiteboard/pages/WhiteboardThumbnailComponentModel.h"

namespace aulivo {

class RemoteEvent;

/// The pages of a live seminar as its whiteboard server tells of them, and all that is drawn on them. While the board
/// follows the presenter, the current page is the presenter's.
class LiveWhiteboardThumbnailComponentModel final : public WhiteboardThumbnailComponentModel {
public:
    using WhiteboardThumbnailComponentModel::WhiteboardThumbnailComponentModel;
    void destroy() override;

    void requestNextPageThumbnail();  ///< dispatches DID_CREATE_NEXT_PAGE_THUMBNAIL; no screen shows it yet

protected:
    void initialize() override;

private:
    void followPresenterTo(int index);
    void onSyncModeChange() { followPresenterTo(_syncedPageIndex); }
    [[nodiscard]] Page syncedPage() const { return pageAt(_syncedPageIndex); }  ///< or none

    // What the server tells
    void onConnected();
    void onAllPages(RemoteEvent& event);
    void onNewPage(RemoteEvent& event);
    void onImage(RemoteEvent& event);
    void onBooks(RemoteEvent& event);
    void onDeleteAllPages(RemoteEvent& event);
    void onChangePage(RemoteEvent& event);
    void onDeletePages(RemoteEvent& event);
    void onClearPage();
    void onUndo();
    void onDrawn(RemoteEvent& event);
    void onUploading(RemoteEvent& event);

    void announceBooks();
    void announceNextPage();

    int _syncedPageIndex = 0;   // the presenter's
    bool _isUploading = false;  // a document, page by page
    std::shared_ptr<Timer> _bookDelay = make<Timer>(100, 1);
    std::shared_ptr<WhiteboardHighQualityThumbnailView> _nextPage;
    std::shared_ptr<Timer> _nextPageWait = make<Timer>(250, 1);
};

}  // namespace aulivo
