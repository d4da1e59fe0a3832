#pragma once

#include "data/ComponentModel.h"
#include "data/whiteboard/BookFixData.h"
#include "runtime/time/Timer.h"
#include "whiteboard/pages/WhiteboardThumbnailComponentModelEvent.h"

namespace aulivo {

class Bitmap;
class Node;
class WhiteboardHighQualityThumbnailView;
class WhiteboardStatusManager;
class WhiteboardThumbnailDrawObject;
class WhiteboardThumbnailPageData;

/// A page in a list of thumbnails.
struct WhiteboardThumbnailData {
    std::shared_ptr<Bitmap> thumbnailView;
    int index = 0;
    bool isAnimation = false;
};

/// A document in a list of books.
struct WhiteboardBookListData {
    std::shared_ptr<Bitmap> coverThumbnail;  ///< its first page
    int bookId = 0;
    QString bookName;
    bool isMultiPages = false;
};

/// All pages of the whiteboard and the books, one a document, in whose order people turn them.
class WhiteboardThumbnailComponentModel : public ComponentModel {
public:
    /// Only who shows thumbnails needs their pictures.
    explicit WhiteboardThumbnailComponentModel(bool useThumbnailImage = true);
    void destroy() override;  ///< ends the WhiteboardStatusManager, too

    void initThumbnail();  ///< one page, of which nothing is known
    void createThumbnailDatas(const std::vector<std::shared_ptr<WhiteboardThumbnailPageData>>& pages,
                              std::vector<BookFixData> books);
    virtual void changeCurrentPageIndex(int index);

    // In the order of the books
    struct Neighbours {
        int previous = -1;  ///< -1: none
        int index = -1;     ///< -1: there is no such page
        int next = -1;
        friend bool operator==(const Neighbours&, const Neighbours&) = default;
    };
    [[nodiscard]] Neighbours getPageIndexesByPageIndex(int index) const;
    [[nodiscard]] QString getPageLabelByPageIndex(int index) const;  ///< counted from 1

    // Thumbnails, drawn now, and pages on paper: no screen offers them yet
    [[nodiscard]] std::vector<WhiteboardThumbnailData> getAllThumbnailList() const { return thumbnailsOf({}); }
    [[nodiscard]] std::vector<WhiteboardThumbnailData> getThumbnailListByBookId(int bookId) const
    {
        return thumbnailsOf(bookId);
    }
    [[nodiscard]] std::vector<WhiteboardBookListData> getBookList() const;

    /// Asks the user for a printer once all pictures are there. The pages are put into the layer and stay there.
    void requestPrintPagesByIndex(const std::vector<int>& indexes, const std::shared_ptr<Node>& printLayer);

protected:
    using Page = std::shared_ptr<WhiteboardThumbnailDrawObject>;

    void initialize() override;
    [[nodiscard]] const std::shared_ptr<WhiteboardStatusManager>& statusManager() const { return _statusManager; }
    [[nodiscard]] std::vector<Page>& pages() const;
    [[nodiscard]] Page pageAt(int index) const;  ///< none outside the list
    void setImage(WhiteboardThumbnailDrawObject& page, int kind, const QString& path) const;
    void setBooks(std::vector<BookFixData> books) { _books = std::move(books); }
    void preloadNextImage() const;

private:
    [[nodiscard]] std::vector<int> bookOrder() const;
    [[nodiscard]] std::vector<WhiteboardThumbnailData> thumbnailsOf(std::optional<int> bookId) const;
    void printOnceLoaded();

    bool _useImage;
    std::shared_ptr<WhiteboardStatusManager> _statusManager;
    std::vector<BookFixData> _books;

    std::vector<std::shared_ptr<WhiteboardHighQualityThumbnailView>> _printViews;
    std::shared_ptr<Node> _printLayer;
    std::shared_ptr<Timer> _printWait = make<Timer>(250, 1);
};

}  // namespace aulivo
