/*
 * Drives the whiteboard page models the way a running seminar does and checks what they show. Live
 * tests send remote events through the dispatcher; these change the pages held by the shared
 * status manager, and the tests then read them there or in the model's thumbnails, events and
 * printed layers. A local HTTP server hands out plain coloured pictures, so the colour of one
 * pixel tells which file was drawn. The status manager is a single instance that outlives each
 * test, so tests begin by putting in their own pages. The document test skips the events and gives
 * its pages straight to the model.
 */
#include <gtest/gtest.h>

#include <QBuffer>
#include <QPdfWriter>

#include "data/whiteboard/AllBookFixData.h"
#include "data/whiteboard/AllPageData.h"
#include "data/whiteboard/ChangePageFixData.h"
#include "data/whiteboard/CreatePageFixData.h"
#include "data/whiteboard/DeletePageFixData.h"
#include "data/whiteboard/LineDrawData.h"
#include "data/whiteboard/LineInitData.h"
#include "data/whiteboard/TextDrawData.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "runtime/display/Bitmap.h"
#include "runtime/display/Stage.h"
#include "runtime/encoding/Json.h"
#include "runtime/platform/Printing.h"
#include "service/http/HttpServer.h"
#include "support/Heard.h"
#include "support/waitFor.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/pages/DocumentWhiteboardThumbnailComponentModel.h"
#include "whiteboard/pages/LiveWhiteboardThumbnailComponentModel.h"
#include "whiteboard/pages/WhiteboardHighQualityThumbnailView.h"
#include "whiteboard/pages/WhiteboardThumbnailDrawObject.h"
#include "whiteboard/pages/WhiteboardThumbnailPageData.h"

namespace aulivo {
namespace {

using testing::Heard;
using testing::letPass;
using testing::waitFor;
using Told = WhiteboardThumbnailComponentModelEvent;
using Neighbours = WhiteboardThumbnailComponentModel::Neighbours;

// The bytes are PNG whatever path they are served under, the .jpg ones too. QImage opens the
// buffer itself when saving.
service::HttpResponse picture(const QColor& color)
{
    QImage pixels(400, 300, QImage::Format_RGB32);
    pixels.fill(color);
    QBuffer buffer;
    pixels.save(&buffer, "png");
    return {.body = buffer.data()};
}

/// The pages of a live seminar of which this test tells as the server does.
class LivePagesTest : public ::testing::Test {
protected:
    // Each file has its own colour: red for the small a, dark red for the full a, blue for the
    // mobile b. The address must be set before any test names a picture, because names are
    // resolved against it.
    LivePagesTest()
    {
        server.set("/a_s.jpg", picture(Qt::red));
        server.set("/a.jpg", picture(Qt::darkRed));
        server.set("/b_mobile.jpg", picture(Qt::blue));
        status->storeServer = server.url("/");
    }

    static void tell(const QString& type, const Value& value = {})
    {
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(make<RemoteEvent>(type, value));
    }
    template <class Record>
    static void tell(const QString& type, const QString& json)
    {
        tell(type, Record::create(json::parse(json)));
    }
    /// Pages "0", "1", … without pictures, on a white board.
    static void fill(int count, int shown = 0, const std::vector<int>& books = {})
    {
        // Replaces all pages at once. The lists run in parallel, one entry per page, so each must
        // be exactly count long. Each page's comment is its original number, which lets a test
        // recognise it after others are removed. Pages beyond the end of books fall into book 0.
        Value all = Value::record({{"page", shown}});
        for (const char* key : {"image", "text", "scale", "point", "isSwf", "presentation", "bookId", "comment"})
            all.set(key, Value::list(std::vector<Value>(count)));
        for (int i = 0; i < count; ++i) {
            all["comment"].set(i, QString::number(i));
            all["bookId"].set(i, i < std::ssize(books) ? books[i] : 0);
        }
        tell(RemoteEvent::ACCEPT_ALL_PAGE_DATA, AllPageData::create(all));
    }
    void draw(QPointF from, QPointF to)
    {
        // Both events carry the same number, 3, which ties the line's end to its start. 65280 is
        // 0x00FF00, the pure green that isDrawnOn looks for.
        tell(RemoteEvent::START_DRAW, make<LineInitData>(3, json::parse(u"[20, 65280, 100]"_s), from));
        tell(RemoteEvent::DRAW_LINE, make<LineDrawData>(3, to));
    }
    [[nodiscard]] QStringList comments() const
    {
        QStringList all;
        for (const auto& page : status->thumbnailDatas)
            all += page->comment;
        return all;
    }
    [[nodiscard]] bool isDrawnOn(int page) const
    {
        // Takes the picture afresh on each call, so it shows the strokes as they are now. The line
        // that the tests draw at height 196 crosses this pixel.
        const auto thumbnail = model->getAllThumbnailList().at(page).thumbnailView->pixels();
        return thumbnail.pixelColor(60, 45) == QColor(Qt::green);
    }

    service::HttpServer server;
    // Members are built in this order: news listens to the model and therefore has to come after
    // it.
    std::shared_ptr<WhiteboardStatusManager> status = WhiteboardStatusManager::getInstance();
    std::shared_ptr<LiveWhiteboardThumbnailComponentModel> model = make<LiveWhiteboardThumbnailComponentModel>();
    Heard news{*model, {Told::RENEW_BOOK_DATA, Told::DID_CREATE_NEXT_PAGE_THUMBNAIL}};
};

TEST_F(LivePagesTest, turnsPagesInTheOrderOfTheBooks)
{
    // Pages 0 and 2 belong to book 3, page 1 to book 7 and page 3 to book 5. The list names 7
    // before 3, so the order of turning is 1, 0, 2. Neighbours hold the page before, the page
    // itself and the page after, with -1 where there is none.
    fill(4, 0, {3, 7, 3, 5});
    tell<AllBookFixData>(RemoteEvent::RENEW_BOOK_DATA, uR"({"data": [{"id": 7}]})"_s);
    tell<AllBookFixData>(RemoteEvent::RENEW_BOOK_DATA,
                         uR"({"data": [{"id": 7, "name": "A"}, {"id": 3, "name": "B"}, {"id": 9}]})"_s);
    EXPECT_EQ(model->getPageIndexesByPageIndex(0), (Neighbours{1, 0, 2}));
    EXPECT_EQ(model->getPageIndexesByPageIndex(1), (Neighbours{-1, 1, 0}));
    EXPECT_EQ(model->getPageIndexesByPageIndex(2), (Neighbours{0, 2, -1}));
    EXPECT_EQ(model->getPageIndexesByPageIndex(3), (Neighbours{-1, 3, -1})) << "its book isn't listed";
    for (const int outside : {-1, 4})
        EXPECT_EQ(model->getPageIndexesByPageIndex(outside), Neighbours());
    // Page 0 comes second in that order, hence the label 2 rather than 1.
    EXPECT_EQ(model->getPageLabelByPageIndex(0), u"2"_s);
    EXPECT_EQ(model->getPageLabelByPageIndex(3), u"4"_s);

    const auto books = model->getBookList();
    ASSERT_EQ(books.size(), 2) << "one has no pages";
    EXPECT_FALSE(books[0].isMultiPages);
    EXPECT_TRUE(books[1].isMultiPages);
    EXPECT_EQ(books[1].bookName, u"B"_s);
    EXPECT_TRUE(waitFor([this] { return !news.isEmpty(); }));
    // The first event ends the wait above, so a second one could still be on its way. Without this
    // pause the comparison below might pass too early.
    letPass(150);
    EXPECT_EQ(news, QStringList(Told::RENEW_BOOK_DATA)) << "two lists at once are one change";
}

TEST_F(LivePagesTest, removesThePagesThatTheServerNames)
{
    struct Case {
        QString removal;
        QStringList left;
        int shown;
    };
    // All cases start from five pages with the last one shown. They cover, in turn: a page number
    // that counts after the removal; indexes out of order and out of range, where 9 and -1 are
    // ignored; a page past the end, 4, which becomes the last one left, 2; and no page at all,
    // which gives 0.
    const Case cases[] = {
        {u"{'deletePage': [1, 2], 'page': 2}"_s, {"0", "3", "4"}, 2},
        {u"{'deletePage': [3, 0, 9, -1], 'page': 1}"_s, {"1", "2", "4"}, 1},
        {u"{'deletePage': [3, 4], 'page': 4}"_s, {"0", "1", "2"}, 2},
        {u"{'deletePage': [0]}"_s, {"1", "2", "3", "4"}, 0},
    };
    for (const auto& [removal, left, shown] : cases) {
        fill(5, 4);
        // Forgets what was heard up to here, so that the check at the end of the round counts this
        // removal alone. That check doesn't wait: the event has to come while the removal is being
        // handled.
        news.clear();
        tell<DeletePageFixData>(RemoteEvent::DELETE_PAGE, QString(removal).replace(u'\'', u'"'));
        EXPECT_EQ(comments(), left);
        EXPECT_EQ(status->currentPageIndex(), shown) << left.join(u' ').toStdString();
        EXPECT_EQ(status->totalPageLength(), left.size());
        // The pages that stay are numbered anew without gaps, so the last index is one less than
        // their count.
        EXPECT_EQ(status->thumbnailDatas.back()->index, left.size() - 1);
        EXPECT_EQ(news, QStringList(Told::RENEW_BOOK_DATA));
    }
}

TEST_F(LivePagesTest, drawsOnThePresentersPage)
{
    fill(3, 1);
    draw({0, 196}, {524, 196});
    EXPECT_TRUE(isDrawnOn(1));
    EXPECT_FALSE(isDrawnOn(0));
    // The value is the index of the page to undo on, while for the removal of all pages below it
    // is the book that the one remaining page gets.
    tell(RemoteEvent::UNDO_PAGE, 1);
    EXPECT_FALSE(isDrawnOn(1));

    tell(RemoteEvent::DELETE_ALL_PAGE, 5);
    draw({0, 196}, {524, 196});
    EXPECT_TRUE(isDrawnOn(0)) << "on the one page left";
    EXPECT_EQ(status->thumbnailDatas[0]->bookId, 5);
    tell(RemoteEvent::CLEAR_PAGE, 0);
    EXPECT_FALSE(isDrawnOn(0));
}

TEST_F(LivePagesTest, staysWhileADocumentArrivesPageByPage)
{
    const QString page = uR"({"newPage": 1, "data": {"comment": "new"}})"_s;
    fill(1);
    tell(RemoteEvent::UPDATE_DOCUMENT_LOADING_MODE, true);
    tell<CreatePageFixData>(RemoteEvent::ADD_NEW_PAGE, page);
    // The event names no page. During loading the picture goes to the page just added, index 1,
    // although page 0 stays on show.
    tell(RemoteEvent::SET_ANIMATION_IMAGE, u"b.swf"_s);
    EXPECT_EQ(status->currentPageIndex(), 0);
    EXPECT_EQ(status->thumbnailDatas[1]->highImageUrl(), server.url("/b_mobile.jpg"));
    EXPECT_EQ(status->thumbnailDatas[1]->originalImageUrl(), server.url("/b.swf"));
    tell(RemoteEvent::UPDATE_DOCUMENT_LOADING_MODE, false);
    tell<CreatePageFixData>(RemoteEvent::ADD_NEW_PAGE, page);
    // Both messages say newPage 1, yet the second page lands at index 2, behind the one that came
    // during loading, and is now shown at once.
    EXPECT_EQ(status->currentPageIndex(), 2);
}

TEST_F(LivePagesTest, fetchesTheNextPagesPictureAsTheBoardWillShowIt)
{
    // Page 1 is shown first because the picture goes to the shown page. Both pages are in book 0,
    // so once that book is listed and page 0 is shown, page 1 is the next.
    fill(2, 1);
    tell(RemoteEvent::SET_ANIMATION_IMAGE, u"b.swf"_s);
    tell<AllBookFixData>(RemoteEvent::RENEW_BOOK_DATA, uR"({"data": [{"id": 0}]})"_s);
    tell<ChangePageFixData>(RemoteEvent::CHANGE_PAGE, uR"({"newPage": 0, "scale": [[100, 0], [0, 0]]})"_s);
    const auto isFetched = [this](const QString& path) {
        return std::ranges::any_of(server.requests(), [&](const auto& request) { return request.path == path; });
    };
    EXPECT_TRUE(waitFor([&] { return isFetched(u"/b_mobile.jpg"_s); }));
    // Asked only after the mobile picture was fetched; before that, a missing request would prove
    // nothing.
    EXPECT_FALSE(isFetched(u"/b.swf"_s));

    std::shared_ptr<WhiteboardHighQualityThumbnailView> preview;
    model->addEventListener(Told::DID_CREATE_NEXT_PAGE_THUMBNAIL, [&](const Event& event) {
        preview = event.value().toObject<WhiteboardHighQualityThumbnailView>();
    });
    model->requestNextPageThumbnail();
    ASSERT_TRUE(waitFor([&] { return preview != nullptr; }));
    EXPECT_EQ(drawToPicture(*preview, {1200, 900}).pixelColor(600, 450), QColor(Qt::blue));
    status->setCurrentPageIndex(1);
    model->requestNextPageThumbnail();
    // The listener has to be called here too, with an event that carries no view. If no event
    // came, preview would still hold the one from before.
    EXPECT_FALSE(preview) << "there is no next page";
}

TEST_F(LivePagesTest, printsPagesOnceTheirPicturesHaveCome)
{
    fill(3);
    tell(RemoteEvent::SET_IMAGE, u"a.jpg"_s);
    QBuffer paper;
    paper.open(QIODevice::WriteOnly);
    int askedFor = 0;
    // The first round returns without printing, the second fills a PDF. In the lambda the job is
    // destroyed before its writer, whose end completes the file, so paper can be read afterwards.
    printing::setAsker([&](const printing::Fill& fill) {
        if (++askedFor == 1)
            return;  // the user thinks better of it
        QPdfWriter printer(&paper);
        printer.setResolution(100);
        PrintJob job(printer);
        fill(job);
    });
    const auto layer = make<Node>();
    for (const int round : {1, 2}) {
        // There is no page 7, so two pages remain.
        model->requestPrintPagesByIndex({2, 7, 0}, layer);
        ASSERT_TRUE(waitFor([&] { return askedFor == round; }));
    }
    // The asker refers to local variables and must be gone before they are.
    printing::setAsker({});
    // Two, not four: the second round replaces the pages of the first. Page 2, which has no
    // picture, lies on top and makes the middle white; page 0 lies below as child 0. Its dark red
    // shows that the full picture is printed, not the small red one.
    EXPECT_EQ(layer->childCount(), 2);
    EXPECT_EQ(drawToPicture(*layer, {600, 400}).pixelColor(300, 200), QColor(Qt::white))
        << "the last is the first page";
    EXPECT_EQ(drawToPicture(*layer->childAt(0), {600, 400}).pixelColor(300, 200), QColor(Qt::darkRed));
    // The line break in the pattern keeps the PDF's page tree, which is of type Pages, out of the
    // count.
    EXPECT_EQ(paper.data().count("/Type /Page\n"), 2);
}

TEST_F(LivePagesTest, printsAllPixelsThatPaperHasRoomFor)
{
    QImage fine(3000, 2250, QImage::Format_RGB32);
    fine.fill(Qt::white);
    // One black pixel on white reveals any shrinking. At 2.5 times its size the 1200 by 900 view
    // covers all 3000 by 2250 pixels. Had the picture been averaged down to the view's size first,
    // the dot would have blended with its white neighbours and come out far lighter than 30.
    fine.setPixelColor(1500, 1125, Qt::black);
    server.set("/fine.png", service::HttpResponse::picture(fine));
    fill(1);
    tell(RemoteEvent::SET_IMAGE, u"fine.png"_s);
    const auto page = make<WhiteboardHighQualityThumbnailView>(*status->thumbnailDatas[0]);
    ASSERT_TRUE(waitFor([&] { return page->loadedImage(); }));
    const auto printed = drawToPicture(*page, fine.size(), {.scaleX = 2.5, .scaleY = 2.5});
    EXPECT_LT(printed.pixelColor(1500, 1125).lightness(), 30);
}

/// A document whose pages were read from its file.
TEST(DocumentPagesTest, showsThePagesOfADocument)
{
    service::HttpServer server;
    server.set("/a_mobile.jpg", picture(Qt::red));
    server.set("/b.jpg", picture(Qt::blue));
    const auto status = WhiteboardStatusManager::getInstance();
    status->storeServer = server.url("/");
    status->enabledSmallImage = false;
    const auto page = [](int index, const char* image, WhiteboardThumbnailPageData::Tools tools = {}) {
        return make<WhiteboardThumbnailPageData>(index, 1, json::parse(QString::fromUtf8(image)), std::move(tools));
    };
    // A full block gives an area of solid green to probe. The empty entry before it in the page's
    // tools must not stop the text from being drawn.
    const auto text = make<TextDrawData>(-1, u"█"_s, 0, 0, QPointF(100, 100), 9, 0x00FF00);
    for (const bool useThumbnailImage : {true, false}) {
        const auto model = make<DocumentWhiteboardThumbnailComponentModel>(useThumbnailImage);
        model->createThumbnailDatas(
            {page(0, R"([2, "a.swf"])", {nullptr, text}), page(1, R"([1, "b.jpg"])"), page(2, "[1]")},
            {{1, u"Plan"_s}});
        const auto middle = [&](int index) {
            return model->getAllThumbnailList()[index].thumbnailView->pixels().pixelColor(60, 60);
        };
        // Without thumbnail pictures the wait is meant to run out, so it is kept to 100 instead of
        // 10'000.
        EXPECT_EQ(waitFor([&] { return middle(0) == QColor(Qt::red); }, useThumbnailImage ? 10'000 : 100),
                  useThumbnailImage);
        EXPECT_EQ(model->getAllThumbnailList()[0].thumbnailView->pixels().pixelColor(25, 28), QColor(Qt::green));
        EXPECT_TRUE(model->getAllThumbnailList()[0].isAnimation);
        EXPECT_EQ(status->thumbnailDatas[2]->highImageUrl(), QString());
        // Still three in the second round, since the new model's pages replace the earlier ones in
        // the shared status.
        EXPECT_EQ(status->totalPageLength(), 3);
    }
}

}  // namespace
}  // namespace aulivo
