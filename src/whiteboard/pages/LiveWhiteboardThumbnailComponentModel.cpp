/*
 * Keeps the list of pages in step with the events of a live whiteboard server. Once connected, it
 * asks for all pages, and when they have come, for the books; single events then add, delete,
 * renumber or draw on pages. `_syncedPageIndex` holds the presenter's page, and whatever is drawn
 * goes there, wherever the viewer is. The viewer's own current page lives in the status manager
 * and follows the presenter only while the board is in sync. News of books and the preview of the
 * next page go out through timers.
 */
#include "whiteboard/pages/LiveWhiteboardThumbnailComponentModel.h"

#include "data/whiteboard/AllBookFixData.h"
#include "data/whiteboard/AllPageData.h"
#include "data/whiteboard/ChangePageFixData.h"
#include "data/whiteboard/CreatePageFixData.h"
#include "data/whiteboard/DeletePageFixData.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/value/Numbers.h"
#include "whiteboard/drawing/RemoteWhitebordToolManager.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardStatusManagerEvent.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/pages/WhiteboardHighQualityThumbnailView.h"
#include "whiteboard/pages/WhiteboardThumbnailDrawObject.h"
#include "whiteboard/pages/WhiteboardThumbnailPageData.h"

namespace aulivo {

using Self = LiveWhiteboardThumbnailComponentModel;
using Told = WhiteboardThumbnailComponentModelEvent;

void LiveWhiteboardThumbnailComponentModel::initialize()
{
    WhiteboardThumbnailComponentModel::initialize();
    _bookDelay->addEventListener(Timer::timer, {this, &Self::announceBooks});
    _nextPageWait->addEventListener(Timer::timer, {this, &Self::announceNextPage});
    statusManager()->addEventListener(WhiteboardStatusManagerEvent::DID_CHANGE_SYNC_MODE,
                                      {this, &Self::onSyncModeChange});

    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    dispatcher->addEventListener(RemoteEvent::COMPLETE_CONNECT_TO_WB, {this, &Self::onConnected});
    dispatcher->addEventListener(RemoteEvent::ACCEPT_ALL_PAGE_DATA, {this, &Self::onAllPages});
    dispatcher->addEventListener(RemoteEvent::ADD_NEW_PAGE, {this, &Self::onNewPage});
    dispatcher->addEventListener({RemoteEvent::SET_IMAGE, RemoteEvent::SET_ANIMATION_IMAGE}, {this, &Self::onImage});
    dispatcher->addEventListener(RemoteEvent::RENEW_BOOK_DATA, {this, &Self::onBooks});
    dispatcher->addEventListener(RemoteEvent::DELETE_ALL_PAGE, {this, &Self::onDeleteAllPages});
    dispatcher->addEventListener(RemoteEvent::CHANGE_PAGE, {this, &Self::onChangePage});
    dispatcher->addEventListener(RemoteEvent::DELETE_PAGE, {this, &Self::onDeletePages});
    dispatcher->addEventListener(RemoteEvent::CLEAR_PAGE, {this, &Self::onClearPage});
    dispatcher->addEventListener(RemoteEvent::UNDO_PAGE, {this, &Self::onUndo});
    dispatcher->addEventListener(
        {RemoteEvent::START_DRAW, RemoteEvent::DRAW_LINE, RemoteEvent::DRAW_SHAPE, RemoteEvent::DRAW_TEXT},
        {this, &Self::onDrawn});
    dispatcher->addEventListener(RemoteEvent::UPDATE_DOCUMENT_LOADING_MODE, {this, &Self::onUploading});

    // The listeners are in place before anything is asked of the server. If the connection is
    // already up, its event has gone by, so the first request is made here instead.
    initThumbnail();
    if (LiveServerConnectionManager::whiteboard()->isConnected())
        onConnected();
}

void LiveWhiteboardThumbnailComponentModel::destroy()
{
    stopListening();
    _bookDelay->stop();
    _nextPageWait->stop();
    _nextPage.reset();
    WhiteboardThumbnailComponentModel::destroy();
}

// The index is kept even while the viewer is out of sync. That is how `onSyncModeChange` can bring
// them back to the presenter's page later.
void LiveWhiteboardThumbnailComponentModel::followPresenterTo(int index)
{
    _syncedPageIndex = index;
    if (statusManager()->isUnsync())
        return;
    statusManager()->setCurrentPageIndex(index);
    preloadNextImage();
}

// All pages and books

void LiveWhiteboardThumbnailComponentModel::onConnected()
{
    LiveServerConnectionManager::whiteboard()->calling(u"getAllPageData"_s);
}

void LiveWhiteboardThumbnailComponentModel::onAllPages(RemoteEvent& event)
{
    const auto all = event.record<AllPageData>();
    if (!all)
        return;
    // Has to be read before `initThumbnail`, which sets the current page to 0.
    const std::uint32_t ownIndex = all->whereaboutsOf(statusManager()->currentPageIndex());
    initThumbnail();
    statusManager()->setTotalPageLength(static_cast<int>(all->pages.size()));
    followPresenterTo(static_cast<int>(all->currentPageIndex));
    // Out of sync, `followPresenterTo` has only noted the presenter's page, so the viewer gets
    // their own place back after the reset.
    if (statusManager()->isUnsync())
        statusManager()->setCurrentPageIndex(static_cast<int>(ownIndex));
    for (const auto& data : all->pages) {
        // The size is read before the page is added, so the first page gets index 0 and each index
        // equals its position in the list.
        const auto page = pages().emplace_back(
            make<WhiteboardThumbnailDrawObject>(static_cast<int>(pages().size()), data->bookId, data->comment));
        if (!data->image.isEmpty())
            setImage(*page, WhiteboardThumbnailPageData::STILL_IMAGE, data->image);
        page->tools()->createCurrentLineView(data->drawData);
    }
    // The answer arrives in `onBooks`. The order of the books is worked out from the pages, which
    // are in the list by now.
    LiveServerConnectionManager::whiteboard()->calling(u"getBookData"_s);
}

void LiveWhiteboardThumbnailComponentModel::onBooks(RemoteEvent& event)
{
    const auto books = event.record<AllBookFixData>();
    if (!books)
        return;
    setBooks(books->bookDatas);
    // The books are replaced at once, but the announcement waits. More news during the delay
    // doesn't prolong it, so a burst leads to one event, sent when the latest books are in place.
    if (_bookDelay->isRunning())
        return;
    _bookDelay->restart();
}

void LiveWhiteboardThumbnailComponentModel::announceBooks()
{
    dispatchEvent(make<Told>(Told::RENEW_BOOK_DATA));
}

// Pages come and go

void LiveWhiteboardThumbnailComponentModel::onNewPage(RemoteEvent& event)
{
    const auto creation = event.record<CreatePageFixData>();
    if (!creation)
        return;
    // A new page goes to the end: with 4 pages it gets index 4, and the length becomes 5 before
    // anyone is taken to it.
    const int index = statusManager()->totalPageLength();
    const auto& data = *creation->drawData;
    pages().push_back(make<WhiteboardThumbnailDrawObject>(index, data.bookId, data.comment));
    statusManager()->setTotalPageLength(index + 1);
    // While a document is uploaded page by page, nobody is moved along with each page.
    if (!_isUploading)
        followPresenterTo(index);
}

void LiveWhiteboardThumbnailComponentModel::onImage(RemoteEvent& event)
{
    using Image = WhiteboardThumbnailPageData;
    // The event names no page, so the picture goes to the last one in the list. Without pages it
    // is dropped.
    const int kind = event.type() == RemoteEvent::SET_ANIMATION_IMAGE ? Image::SLIDE : Image::STILL_IMAGE;
    if (!pages().empty())
        setImage(*pages().back(), kind, wire::text(event.value()));
}

void LiveWhiteboardThumbnailComponentModel::onUploading(RemoteEvent& event)
{
    _isUploading = event.value().truth();
}

void LiveWhiteboardThumbnailComponentModel::onDeletePages(RemoteEvent& event)
{
    const auto removal = event.record<DeletePageFixData>();
    if (!removal)
        return;
    const std::vector<int>& indexes = removal->deleteTargetIndexes;
    // The indexes are those from before the removal, so all pages go first and are renumbered
    // afterwards. Deleting 1 and 2 of five pages leaves 0, 3 and 4, which become 0, 1 and 2;
    // `pageAt` relies on index and position being the same.
    std::erase_if(pages(), [&](const Page& page) { return std::ranges::find(indexes, page->index) != indexes.end(); });
    for (int index = 0; const auto& page : pages())
        page->index = index++;
    statusManager()->setTotalPageLength(static_cast<int>(pages().size()));

    const double shown = removal->showTargetIndex;
    // Compared as a double, so that a value outside the list, or NaN, is never cast to int.
    const bool isPage = shown >= 0 && shown < static_cast<double>(pages().size());
    // Used when the server names no page to show: the one before the first index in the list. A
    // first index of 3 gives 2; 0 and 1 both give 0.
    const int before = indexes.empty() ? 0 : std::max(indexes.front(), 1) - 1;
    followPresenterTo(isPage ? static_cast<int>(shown) : before);
    announceBooks();
}

void LiveWhiteboardThumbnailComponentModel::onDeleteAllPages(RemoteEvent& event)
{
    // Leaves length 1 and current page 0, which fits the single page added below. The current page
    // is reset even for a viewer out of sync. The event's value is the book of that page.
    initThumbnail();
    _syncedPageIndex = 0;
    pages().push_back(make<WhiteboardThumbnailDrawObject>(0, event.value().toInt32()));
}

void LiveWhiteboardThumbnailComponentModel::onChangePage(RemoteEvent& event)
{
    if (const auto change = event.record<ChangePageFixData>())
        followPresenterTo(numbers::toInt32(change->index));
}

// What is drawn goes onto the presenter's page

void LiveWhiteboardThumbnailComponentModel::onDrawn(RemoteEvent& event)
{
    // Drawn on the presenter's page, not on the viewer's. An unreadable record or an index without
    // a page is ignored.
    const auto record = event.record<WhiteboardEventData>();
    const auto page = syncedPage();
    if (record && page)
        page->tools()->restore(*record);
}

void LiveWhiteboardThumbnailComponentModel::onClearPage()
{
    if (const auto page = syncedPage())
        page->viewPort()->clear(true);
}

void LiveWhiteboardThumbnailComponentModel::onUndo()
{
    if (const auto page = syncedPage())
        page->viewPort()->undo();
}

// A preview of the next page

void LiveWhiteboardThumbnailComponentModel::requestNextPageThumbnail()
{
    // The next page in the order of the books, which need not be index + 1.
    const auto next = pageAt(getPageIndexesByPageIndex(statusManager()->currentPageIndex()).next);
    _nextPage = next ? make<WhiteboardHighQualityThumbnailView>(*next) : nullptr;
    announceNextPage();
}

// Runs once directly and then on each tick of the timer until the picture has come or failed.
// Without a next page the event goes out at once, with nothing in it. A new request during the
// wait replaces the preview, so only the newer one is announced.
void LiveWhiteboardThumbnailComponentModel::announceNextPage()
{
    _nextPageWait->reset();
    if (_nextPage && !_nextPage->loadedImage())
        _nextPageWait->start();
    else
        dispatchEvent(make<Told>(Told::DID_CREATE_NEXT_PAGE_THUMBNAIL, Value(std::exchange(_nextPage, {}))));
}

}  // namespace aulivo
