/*
 * Loads a document from the whiteboard server into DocumentData. It connects in data mode, asks
 * for the document's file, and turns its "documents" and "bookData" into pages and books. An
 * answer without a list of pages ends in an error before anything is stored.
 */
#include "ondemand/document/DocumentFsoDataGetAction.h"

#include "data/recording/DocumentRecDataCongiguration.h"
#include "data/recording/recordedDrawing.h"
#include "data/settings/DocumentDefine.h"
#include "ondemand/document/DocumentData.h"
#include "ondemand/loading/FsoInfo.h"

namespace aulivo {

namespace {

std::shared_ptr<WhiteboardThumbnailPageData> pageOf(const Value& page, int index)
{
    WhiteboardThumbnailPageData::Tools drawings;
    for (const Value& entry : page["tool"].items())
        drawings.push_back(recordedDrawing(entry));
    // A bookId of 0 counts as none, and the page's own index takes its place: page 3 without a
    // book gets book 3. These are the ids that booksOf makes up when there are no books.
    const int book = page["bookId"].toInt32();
    return make<WhiteboardThumbnailPageData>(index, book == 0 ? index : book, page["image"], std::move(drawings),
                                             page["status"]);
}

/// Without books, each page is one.
std::vector<BookFixData> booksOf(const Value& books, int pageCount)
{
    std::vector<BookFixData> all;
    for (const Value& book : books.items())
        all.push_back({.id = book[0].toInt32(), .name = book[1].isText() ? book[1].toText() : QString()});
    // Runs only when the file has no books: 3 pages then give the ids 0, 1 and 2.
    for (int page = 0; books.size() == 0 && page < pageCount; ++page)
        all.push_back({.id = page});
    return all;
}

}  // namespace

void DocumentFsoDataGetAction::run()
{
    const auto define = DocumentDefine::getInstance();
    connect(OndemandServerConnectionManager::whiteboard(), define->whiteboardServerUrl() + u'/' + define->userHash(),
            {define->ondemandId(), ConnectionType::MODE_DATA_ON_WB});
}

void DocumentFsoDataGetAction::didConnect()
{
    getFsoData(FsoInfo::makePath(DocumentRecDataCongiguration::documentFsoName()));
}

void DocumentFsoDataGetAction::didLoadFso(const Value& data)
{
    const Value pages = data["documents"];
    if (!pages.isList())
        return sendError();
    const auto document = DocumentData::getInstance();
    // Needs the page count, which is why the list is checked first.
    document->bookData = booksOf(data["bookData"], pages.size());
    int index = 0;
    for (const Value& page : pages.items())
        document->documentData.push_back(pageOf(page, index++));
    complete();
}

}  // namespace aulivo
