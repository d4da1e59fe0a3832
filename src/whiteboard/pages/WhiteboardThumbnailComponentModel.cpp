/*
 * Holds the pages and books of a whiteboard and answers questions about them: neighbours and
 * labels in book order, lists of thumbnails, and printing. The pages themselves live in the status
 * manager, while the books are kept here. A page is found by its position in the list, so its
 * index must equal that position. Printing first collects views, then polls with a timer until
 * their pictures have come or failed, and only then asks for a printer.
 */
#include "whiteboard/pages/WhiteboardThumbnailComponentModel.h"

#include "core/DebugTrace.h"
#include "runtime/display/Bitmap.h"
#include "runtime/object/Error.h"
#include "runtime/platform/Printing.h"
#include "whiteboard/drawing/RemoteWhitebordToolManager.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/pages/ImageLayer.h"
#include "whiteboard/pages/WhiteboardHighQualityThumbnailView.h"
#include "whiteboard/pages/WhiteboardThumbnailDrawObject.h"
#include "whiteboard/pages/WhiteboardThumbnailPageData.h"

namespace aulivo {

WhiteboardThumbnailComponentModel::WhiteboardThumbnailComponentModel(bool useThumbnailImage)
    : _useImage(useThumbnailImage), _statusManager(WhiteboardStatusManager::getInstance())
{
}

void WhiteboardThumbnailComponentModel::initialize()
{
    ComponentModel::initialize();
    _printWait->addEventListener(Timer::timer, {this, &WhiteboardThumbnailComponentModel::printOnceLoaded});
}

void WhiteboardThumbnailComponentModel::destroy()
{
    _printWait->stop();
    _books.clear();
    _statusManager->destroy();
    ComponentModel::destroy();
}

// The pages

std::vector<WhiteboardThumbnailComponentModel::Page>& WhiteboardThumbnailComponentModel::pages() const
{
    // A reference to the status manager's own list: whoever changes it changes the pages for
    // everyone who uses that manager.
    return _statusManager->thumbnailDatas;
}

WhiteboardThumbnailComponentModel::Page WhiteboardThumbnailComponentModel::pageAt(int index) const
{
    return index >= 0 && index < std::ssize(pages()) ? pages()[index] : nullptr;
}

// The length is set to 1 although the list is now empty, so `pageAt(0)` gives none until a page is
// added.
void WhiteboardThumbnailComponentModel::initThumbnail()
{
    pages().clear();
    _statusManager->setTotalPageLength(1);
    _statusManager->setCurrentPageIndex(0);
}

void WhiteboardThumbnailComponentModel::createThumbnailDatas(
    const std::vector<std::shared_ptr<WhiteboardThumbnailPageData>>& records, std::vector<BookFixData> books)
{
    initThumbnail();
    _books = std::move(books);
    for (const auto& record : records) {
        // The index comes from the record, so the records must be in order and start at 0 for
        // `pageAt` to find the right page.
        const auto page = pages().emplace_back(make<WhiteboardThumbnailDrawObject>(record->index, record->bookId));
        setImage(*page, record->imageKind, record->imagePath);
        for (const auto& tool : record->tools) {
            if (tool)
                page->tools()->restore(*tool);
        }
    }
    _statusManager->setTotalPageLength(static_cast<int>(records.size()));
}

void WhiteboardThumbnailComponentModel::setImage(WhiteboardThumbnailDrawObject& page, int kind,
                                                 const QString& path) const
{
    // Without thumbnails only the address is noted. That is enough for previews, printing and
    // preloading, which derive the large picture from it.
    if (_useImage)
        page.restoreImage(kind, path);
    else
        page.updateImageUrl(kind, path);
}

void WhiteboardThumbnailComponentModel::changeCurrentPageIndex(int index)
{
    _statusManager->setCurrentPageIndex(index);
}

void WhiteboardThumbnailComponentModel::preloadNextImage() const
{
    // Does nothing on the last page of the order, or when the next page has no picture.
    const auto next = pageAt(getPageIndexesByPageIndex(_statusManager->currentPageIndex()).next);
    const QString url = next ? next->highImageUrl() : QString();
    if (url.isEmpty())
        return;
    ImageLayer::getLayer(url, _statusManager->isAs3(url), true);
    DebugTrace::sendLog(u"[PreloadNextImage] will load next Image = "_s + url);
}

// In the order of the books

std::vector<int> WhiteboardThumbnailComponentModel::bookOrder() const
{
    // Books give the outer order, the page list the inner one. With books 7 and 3, and pages 0, 1,
    // 2 in books 3, 7, 3, the order is 1, 0, 2. Pages whose book isn't in the list are left out.
    std::vector<int> order;
    for (const BookFixData& book : _books) {
        for (const auto& page : pages()) {
            if (page->bookId == book.id)
                order.push_back(page->index);
        }
    }
    return order;
}

WhiteboardThumbnailComponentModel::Neighbours WhiteboardThumbnailComponentModel::getPageIndexesByPageIndex(
    int index) const
{
    if (!pageAt(index))
        return {};
    Neighbours neighbours{.index = index};
    const std::vector<int> order = bookOrder();
    const auto found = std::ranges::find(order, index);
    // The page exists but belongs to no known book: it keeps its index and has no neighbours.
    if (found == order.end())
        return neighbours;
    if (found != order.begin())
        neighbours.previous = *std::prev(found);
    if (std::next(found) != order.end())
        neighbours.next = *std::next(found);
    return neighbours;
}

QString WhiteboardThumbnailComponentModel::getPageLabelByPageIndex(int index) const
{
    const std::vector<int> order = bookOrder();
    const auto found = std::ranges::find(order, index);
    // The place in the order, counted from 1: in the order 1, 0, 2, page 0 is labelled "2". A page
    // outside the order gets its index + 1.
    return QString::number((found == order.end() ? index : found - order.begin()) + 1);
}

// Thumbnails

std::vector<WhiteboardThumbnailData> WhiteboardThumbnailComponentModel::thumbnailsOf(std::optional<int> bookId) const
{
    std::vector<WhiteboardThumbnailData> thumbnails;
    for (const auto& page : pages()) {
        // Without a book id, all pages are taken.
        if (!bookId || page->bookId == *bookId)
            thumbnails.push_back({page->viewPort()->getSnapshotForThumbnail(), page->index, page->isSwf()});
    }
    return thumbnails;
}

std::vector<WhiteboardBookListData> WhiteboardThumbnailComponentModel::getBookList() const
{
    std::vector<WhiteboardBookListData> list;
    for (const BookFixData& book : _books) {
        const auto isInBook = [&](const Page& page) { return page->bookId == book.id; };
        const auto cover = std::ranges::find_if(pages(), isInBook);
        // A book that has no pages yet isn't listed.
        if (cover == pages().end())
            continue;
        // The search goes on after the cover, so one more page of the same book is enough to make
        // it multi-page.
        list.push_back({(*cover)->viewPort()->getSnapshotForThumbnail(), book.id, book.name,
                        std::any_of(std::next(cover), pages().end(), isInBook)});
    }
    return list;
}

// On paper

void WhiteboardThumbnailComponentModel::requestPrintPagesByIndex(const std::vector<int>& indexes,
                                                                 const std::shared_ptr<Node>& printLayer)
{
    // Indexes without a page are skipped. Views of an earlier request that is still waiting stay
    // in the list and are printed together with these, in the newer layer.
    for (const int index : indexes) {
        if (const auto page = pageAt(index))
            _printViews.push_back(make<WhiteboardHighQualityThumbnailView>(*page));
    }
    if (_printViews.empty())
        return;
    _printLayer = printLayer;
    _printWait->restart();
}

void WhiteboardThumbnailComponentModel::printOnceLoaded()
{
    // One picture still on its way holds back the whole batch. The timer fires once per start, so
    // it has to be restarted for the next look.
    if (!std::ranges::all_of(_printViews, &WhiteboardHighQualityThumbnailView::loadedImage)) {
        _printWait->restart();
        return;
    }
    // Views and layer move into the callback. It keeps them alive until the printer is chosen, and
    // a new request meanwhile starts with an empty batch.
    printing::askForPrinter([views = std::exchange(_printViews, {}),
                             layer = std::exchange(_printLayer, {})](PrintJob& job) {
        try {
            const QSizeF paper = job.printableSize();
            for (const auto& view : views) {
                // The whole page must fit: on paper of 600 x 800, a view of 1200 x 900 gets
                // min(0.5, 0.89) = 0.5 and prints at 600 x 450.
                const double scale = std::min(paper.width() / view->size.width(), paper.height() / view->size.height());
                view->setScaleX(scale);
                view->setScaleY(scale);
                layer->addChild(view);
                job.addPage(*view);
            }
        } catch (const Error& error) {
            DebugTrace::sendDumpLog(error.message());  // those before it are printed
        }
    });
}

}  // namespace aulivo
