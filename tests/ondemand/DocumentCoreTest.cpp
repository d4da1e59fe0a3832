/*
 * Opens documents from a played server and checks which event DocumentCore ends with, what it has
 * read and which connections it leaves behind. The helper opening() puts a document into the
 * library, logs in and hands on to reopening(), which only runs the core again and so needs an
 * earlier login in the same test. What was read then lies in the DocumentData singleton, and the
 * whiteboard model draws its pages. Several tests run the same core more than once, so a later run
 * also shows whether an earlier one left something behind.
 */
#include "ondemand/document/DocumentCore.h"

#include "ondemand/PlayedRecordingTest.h"
#include "ondemand/document/DocumentData.h"
#include "ondemand/join/LoginDocumentAction.h"
#include "ondemand/whiteboard/DocumentWhiteboardComponentModel.h"
#include "runtime/display/Stage.h"
#include "runtime/encoding/Json.h"
#include "service/net/PlayedHosts.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"

namespace aulivo {
namespace {

class DocumentCoreTest : public PlayedRecordingTest {
protected:
    // The pages differ in what they leave out: the first has an image and book 0, the second has
    // no image but book 4, the third has nothing at all. The colour 16711680 is 0xFF0000 and 255
    // is 0x0000FF, which showsTheWantedPage sees as red and blue.
    static constexpr auto pages =
        uR"([
        {"image": [1, "board/1.jpg"], "tool": [[509, 1, 0, 0, 16711680, 524, 393], [503, 1], [601, 2]], "bookId": 0},
        {"image": [0], "tool": [[509, 1, 0, 0, 255, 524, 393]], "bookId": 4, "status": [1, 2, 0.5]},
        {}])";

    /// How opening a document of these pages ends.
    QString opening(const Value& content, const Value& books = Value::list())
    {
        service.library().addDocument(u"document"_s, content, books);
        const auto login = make<LoginDocumentAction>();
        const testing::Heard loggedIn(*login, {LoginOndemandEvent::DID_COMPLETE});
        login->run(gateway(u"document"_s));
        EXPECT_TRUE(testing::waitFor([&] { return !loggedIn.isEmpty(); }));
        return reopening();
    }

    static QString reopening()
    {
        // Has to listen before run() so that no outcome is missed. Only the first one heard is
        // returned, and hearing none in time gives "silence" instead of a test that hangs.
        const testing::Heard outcome(*DocumentCore::getInstance(),
                                     {DocumentCoreEvent::DID_COMPLETE_DOCUMENT, DocumentCoreEvent::DID_ERROR,
                                      DocumentCoreEvent::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER});
        DocumentCore::getInstance()->run();
        return testing::waitFor([&] { return !outcome.isEmpty(); }) ? outcome.front() : u"silence"_s;
    }
};

TEST_F(DocumentCoreTest, readsPagesAndBooksAndLeavesTheServer)
{
    ASSERT_EQ(opening(json::parse(QString::fromUtf16(pages))), DocumentCoreEvent::DID_COMPLETE_DOCUMENT);
    const auto document = DocumentData::getInstance();
    ASSERT_EQ(document->documentData.size(), 3U);
    EXPECT_EQ(document->documentData[0]->imagePath, u"board/1.jpg"_s);
    EXPECT_EQ(document->documentData[1]->bookId, 4);
    EXPECT_EQ(document->documentData[2]->bookId, 2);  // a page without a book is one
    // Books 0 and 4 are named by pages and book 2 is made for the empty page, though the list of
    // books was empty.
    EXPECT_EQ(document->bookData.size(), 3U);
    EXPECT_TRUE(testing::waitFor([&] { return connectedClients(u"documents"_s) == 0; }));
}

TEST_F(DocumentCoreTest, showsTheWantedPage)
{
    ASSERT_EQ(opening(json::parse(QString::fromUtf16(pages))), DocumentCoreEvent::DID_COMPLETE_DOCUMENT);
    const auto board = make<DocumentWhiteboardComponentModel>(true);
    const auto colour = [&] {
        // One point near the middle of the 524 by 393 picture is enough to tell the pages apart,
        // as the ground is white where nothing is drawn.
        return drawToPicture(*board->viewPort(), {524, 393}, {.ground = Qt::white}).pixelColor(250, 190);
    };
    board->changePage(0);
    ASSERT_TRUE(testing::waitFor([&] { return colour() == Qt::red; }));
    board->changePage(1);
    EXPECT_EQ(colour(), QColor(Qt::blue));
    // The pages are 0 to 2, so 3 and -1 lie just outside at either end. Both must leave the shown
    // page as it is.
    board->changePage(3);
    board->changePage(-1);
    EXPECT_EQ(colour(), QColor(Qt::blue));
    board->changePage(2);
    EXPECT_EQ(colour(), QColor(Qt::white));
    board->destroy();
}

TEST_F(DocumentCoreTest, failsOnceAndClosesWhatItOpened)
{
    EXPECT_EQ(opening(nullptr), DocumentCoreEvent::DID_ERROR);
    EXPECT_FALSE(Servers::whiteboard()->isConnected());
    service.play("the documents hangs up at connect");
    EXPECT_EQ(reopening(), DocumentCoreEvent::DID_ERROR);
    service.play("the documents recovers");
    // Stopped before the event loop has had a turn, the run must also give up a connection that is
    // only being made.
    DocumentCore::getInstance()->run();
    DocumentCore::getInstance()->stop();
    testing::letPass(100);
    EXPECT_EQ(connectedClients(u"documents"_s), 0);
    service::PlayedHosts hosts(service.server().port());
    hosts.unreachable = {u"nowhere"_s};
    // Has to be set before opening(), whose login fetches the settings anew; reopening() alone
    // would go on with the old address.
    service.settings().set("whiteboardFmsAddress", "nowhere");
    EXPECT_EQ(opening(nullptr), DocumentCoreEvent::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER);
}

TEST_F(DocumentCoreTest, tellsAnEmptyDocumentFromOneThatIsClearedFirst)
{
    auto& documents = service.server().application("documents");
    // An object that is cleared first looks empty for a moment. That mustn't be taken for an empty
    // document while its pages are still to come.
    documents.clearsSharedObjectsFirst = true;
    EXPECT_EQ(opening(json::parse(QString::fromUtf16(pages))), DocumentCoreEvent::DID_COMPLETE_DOCUMENT);
    documents.sharedObject("document").clear();
    // With no pages left, both ways of sending must end in an error. A core that merely waited on
    // after the clearing would give "silence" here.
    for (const bool clearsFirst : {true, false}) {
        documents.clearsSharedObjectsFirst = clearsFirst;
        EXPECT_EQ(reopening(), DocumentCoreEvent::DID_ERROR);
    }
}

TEST_F(DocumentCoreTest, opensNothingAfterItWasStoppedOnAnEvent)
{
    ASSERT_EQ(opening(json::parse(QString::fromUtf16(pages))), DocumentCoreEvent::DID_COMPLETE_DOCUMENT);
    const QStringList steps = {DocumentCoreEvent::DID_PROTOCOL_COMPLETE_ON_WHITEBOARD_SERVER,
                               DocumentCoreEvent::DID_CONNECT_DOCUMENT_SERVER,
                               DocumentCoreEvent::DID_COMPLETE_DOCUMENT};
    const auto core = DocumentCore::getInstance();
    // With last = 0 the core is stopped on the first step and one event may be heard, with last =
    // 1 on the second and two may. The third step is only listened for, and must come in neither
    // round.
    for (int last = 0; last < 2; ++last) {
        const testing::Heard heard(*core, steps);
        // The listener is tied to a viewer of this round. If the first round's still acted, the
        // second run would be stopped at steps[0] and never reach steps[1].
        const auto viewer = make<Object>();
        core->addEventListener(steps[last], {viewer.get(), [&] { core->stop(); }});
        core->run();
        ASSERT_TRUE(testing::waitFor([&] { return heard.contains(steps[last]); }));
        testing::letPass(100);
        EXPECT_EQ(heard, steps.first(last + 1));
        EXPECT_FALSE(Servers::whiteboard()->isConnected());
    }
}

/// Who follows a link doesn't know what is being opened.
TEST_F(DocumentCoreTest, endsWithTheCallThatEndsRecordings)
{
    ASSERT_EQ(opening(json::parse(QString::fromUtf16(pages))), DocumentCoreEvent::DID_COMPLETE_DOCUMENT);
    const testing::Heard heard(*DocumentCore::getInstance(), {DocumentCoreEvent::DID_CONNECT_DOCUMENT_SERVER});
    DocumentCore::getInstance()->run();
    ASSERT_TRUE(leaves());
    testing::letPass(500);
    EXPECT_TRUE(heard.isEmpty());
}

}  // namespace
}  // namespace aulivo
