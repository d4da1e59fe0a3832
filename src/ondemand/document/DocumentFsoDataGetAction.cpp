#include "ondemand/document/DocumentFsoDataGetAction.h"

#include "data/recording/DocumentRecDataCongiguration.h"
#include "data/recording/recordedDrawing.h"
#include "data/settings/DocumentDefine.h"
#include "ondemand/document/DocumentData.h"
#include "ondemand/loading/FsoInfo.h"

namespace aulivo {

using Self = DocumentFsoDataGetAction;

namespace {

std::shared_ptr<WhiteboardThumbnailPageData> pageOf(const Value& page, int index)
{
    WhiteboardThumbnailPageData::Tools drawings;
    for (const Value& entry : page["tool"].items())
        drawings.push_back(recordedDrawing(entry));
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
    for (int page = 0; books.size() == 0 && page < pageCount; ++page)
        all.push_back({.id = page});
    return all;
}

}  // namespace

void DocumentFsoDataGetAction::run()
{
    using Connection = ConnectionManagerEvent;
    const auto define = DocumentDefine::getInstance();
    _server = OndemandServerConnectionManager::whiteboard();
    _server->addEventListener(Connection::DID_CONNECT, {this, &Self::didConnect});
    _server->addEventListener(
        {Connection::CONNECTION_ERROR, Connection::CONNECTION_UNKNOWN_ERROR, Connection::ILLEGAL_CLOSE},
        {this, &Self::sendError});
    _server->connect(define->whiteboardServerUrl() + u'/' + define->userHash(),
                     {define->ondemandId(), ConnectionType::MODE_DATA_ON_WB});
}

void DocumentFsoDataGetAction::destroy()
{
    if (const auto reader = std::exchange(_reader, nullptr))
        reader->removeEvent();
    if (const auto server = std::exchange(_server, nullptr)) {
        server->removeEventListenersOf(this);
        server->close();
    }
}

void DocumentFsoDataGetAction::didConnect()
{
    _reader = make<SharedObjectManager>(_server);
    _reader->addEventListener(SharedObjectManager::DID_GET_DATA, {this, &Self::didGetData});
    _reader->addEventListener(SharedObjectManager::ERROR, {this, &Self::sendError});
    _reader->getData(FsoInfo::makePath(DocumentRecDataCongiguration::documentFsoName()));
}

void DocumentFsoDataGetAction::didGetData(Event& event)
{
    const Value pages = event.value()["documents"];
    if (!pages.isList())
        return sendError();
    const auto document = DocumentData::getInstance();
    document->bookData = booksOf(event.value()["bookData"], pages.size());
    int index = 0;
    for (const Value& page : pages.items())
        document->documentData.push_back(pageOf(page, index++));
    finish(DID_COMPLETE);
}

void DocumentFsoDataGetAction::finish(const QString& outcome)
{
    destroy();
    dispatchEvent(outcome);
}

}  // namespace aulivo
