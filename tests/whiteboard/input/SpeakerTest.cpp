/*
 * Plays a client at the whiteboard of a seminar and checks both ends: what the client shows and
 * what the server and the other clients get. Every test begins with enter(), which joins, makes
 * the models and connects an onlooker; speak() then gives the right to operate where a test needs
 * it. Requests go through the operations model to the server, which multicasts them, while the
 * pages are read back from the shared status manager. As answers come over connections, the checks
 * poll, and operationCount() is the barrier before a test may say that something was not sent.
 */
#include "data/settings/LiveDefine.h"
#include "data/whiteboard/DragData.h"
#include "data/whiteboard/ScaleData.h"
#include "foundation/PlayedSeminarTest.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "runtime/display/Bitmap.h"
#include "runtime/display/Stage.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/rtmp/MethodTable.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "support/waitFor.h"
#include "whiteboard/ScriptedSlide.h"
#include "whiteboard/drawing/PresentationSlideManager.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/input/PresentationWhiteboardComponentModel.h"
#include "whiteboard/input/PresentationWhiteboardViewPort.h"
#include "whiteboard/input/PreuploadDocumentData.h"
#include "whiteboard/pages/LiveWhiteboardThumbnailComponentModel.h"
#include "whiteboard/pages/WhiteboardThumbnailDrawObject.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// Another client of the whiteboard server, and what it hears.
class Onlooker {
public:
    // The callback captures this, so an onlooker must stay where it was made; the fixture holds it
    // by pointer. The handler is set before play(), so that the first message already finds it.
    explicit Onlooker(service::Seminar& seminar)
    {
        _connection->connect(seminar.server().uri("whiteboard"));
        EXPECT_TRUE(waitFor([this] { return _connection->isConnected(); }));
        _stream = make<PlayStream>(_connection);
        _stream->client()->set(u"onMulticast"_s, [this](const auto& arguments) {
            _heard.append(arguments[0]["method"].toText());
            _last = arguments[0]["result"];
            return Value();
        });
        _stream->play(service::Center::communicationStream);
    }

    // Also true for a message that came before this call, unless forget() has been called since.
    [[nodiscard]] bool hears(const QString& method) const
    {
        return waitFor([&] { return _heard.contains(method); });
    }
    [[nodiscard]] const Value& last() const { return _last; }
    // Clears the names alone: last() goes on returning the latest result.
    void forget() { _heard.clear(); }

private:
    std::shared_ptr<RtmpConnection> _connection = make<RtmpConnection>();
    std::shared_ptr<PlayStream> _stream;
    QStringList _heard;
    Value _last;
};

/// A client at the board of a seminar, first in the audience.
class SpeakerTest : public testing::PlayedSeminarTest {
protected:
    void enter()
    {
        ASSERT_TRUE(joins());
        status = WhiteboardStatusManager::getInstance();
        status->storeServer = LiveDefine::getInstance()->imageStoreServer();
        pages = make<LiveWhiteboardThumbnailComponentModel>(false);
        operations = make<PresentationWhiteboardComponentModel>();
        // The board starts with three pages, at the indices 0 to 2, so the first page that a test
        // adds gets index 3.
        ASSERT_TRUE(waitFor([this] { return status->thumbnailDatas.size() == 3; }));
        onlooker = std::make_unique<Onlooker>(seminar);
        const auto& news = server("whiteboard").stream(service::Center::communicationStream);
        // The two players are this client and the onlooker. Without the wait, a test could send
        // something before the onlooker listens, and then miss it.
        ASSERT_TRUE(waitFor([&] { return news.players().size() == 2; }));
    }
    void speak()
    {
        seminar.play("Me speaks");
        ASSERT_TRUE(waitFor([] { return MyUserData::getInstance()->isSpeaker(); }));
    }
    // Takes an index, which counts from 0, whereas the seminar's script counts pages from 1.
    [[nodiscard]] bool arrivesAt(int page) const
    {
        return waitFor([&] { return status->currentPageIndex() == page; });
    }
    /// All operations that the server has received by the time that it has shown a page to everybody.
    std::size_t operationCount()
    {
        // Without this, a page change heard earlier would end the wait at once. The script's page
        // 1 is index 0, so a client in sync is taken back there too; tests have to reckon with
        // that.
        onlooker->forget();
        seminar.play("the board shows page 1");
        EXPECT_TRUE(onlooker->hears(u"receiveChangePage"_s));
        return server("whiteboard").calls("multicast").size();
    }

    std::shared_ptr<WhiteboardStatusManager> status;
    std::shared_ptr<LiveWhiteboardThumbnailComponentModel> pages;
    std::shared_ptr<PresentationWhiteboardComponentModel> operations;
    std::unique_ptr<Onlooker> onlooker;
};

TEST_F(SpeakerTest, turnsThePagesForEverybodyOrJustHere)
{
    enter();
    operations->requestChangePage(1);
    EXPECT_EQ(operationCount(), 0) << "the audience may not";

    speak();
    operations->requestChangePage(1);
    ASSERT_TRUE(arrivesAt(1));
    ASSERT_TRUE(onlooker->hears(u"receiveChangePage"_s));
    EXPECT_EQ(onlooker->last()["newPage"], Value(1));

    // Taken while in sync, as the number that browsing alone must leave unchanged. The call also
    // brings the client back from index 1 to 0.
    const std::size_t before = operationCount();
    ASSERT_TRUE(arrivesAt(0));
    // From here the client no longer follows the server, until the same call is made again below.
    status->changeSyncStatus();
    operations->requestChangePage(3);
    EXPECT_EQ(status->currentPageIndex(), 0) << "there is no such page";
    // Checked without waiting: out of sync, the page turns within the call and needs no answer
    // from the server.
    operations->requestChangePage(2);
    operations->requestChangeScale(200, 100, true);
    EXPECT_EQ(status->currentPageIndex(), 2);
    EXPECT_EQ(operations->currentComment(), u"Page 3"_s);
    const auto corner = [&] { return drawToPicture(*status->mainViewPort(), {524, 393}).pixel(10, 10); };
    EXPECT_TRUE(waitFor([&] { return corner() == QColor::fromHsv(210, 160, 200).rgb(); }))
        << "the third page's picture";
    EXPECT_EQ(operationCount(), before) << "who browses alone sends nothing";

    seminar.play("the board shows page 2");
    // The last operationCount() left 0 as the onlooker's latest page, so a 1 can only come from
    // the script's page 2.
    EXPECT_TRUE(waitFor([&] { return onlooker->last()["newPage"] == Value(1); }));
    EXPECT_EQ(status->currentPageIndex(), 2);
    // Back in sync, the client goes from its own index 2 to index 1, which it passed over while
    // alone.
    status->changeSyncStatus();
    EXPECT_TRUE(arrivesAt(1)) << "the presenter's page";
}

TEST_F(SpeakerTest, drawsForEverybody)
{
    enter();
    speak();
    onlooker->forget();
    const auto stage = make<Stage>(524, 393);
    // The strokes are made by pointer input to the stage, so the layer has to be on it first.
    stage->addChild(operations->presentationViewPort());
    status->setToolMode(WhiteboardStatusManager::TOOL_MODE_PEN);
    stage->pointerPressed({10, 10});
    stage->pointerMoved({20, 10});
    stage->pointerReleased({30, 10});
    ASSERT_TRUE(onlooker->hears(u"receiveDrawPoint"_s));
    // Press, move and release give three positions, yet the latest message carries two entries.
    EXPECT_EQ(onlooker->last()["data"].size(), 2);
    EXPECT_EQ(onlooker->last()["uid"], Value(status->id));
}

TEST_F(SpeakerTest, addsAPageAndTakesBackWhatIsDrawnThere)
{
    enter();
    speak();
    operations->requestAddNewPage();
    ASSERT_TRUE(arrivesAt(3));
    const auto isEmpty = [this] {
        const QImage page = status->thumbnailDatas[3]->viewPort()->getSnapshotForThumbnail()->pixels();
        // Takes size and format from the snapshot: images that differ in either don't compare as
        // equal.
        QImage empty(page.size(), page.format());
        empty.fill(Qt::white);
        return page == empty;
    };
    seminar.play("the board shows the line [[100, 100], [400, 100]]");
    // The line must be there before it is undone; otherwise the page, still blank, would pass the
    // last check without any undo.
    ASSERT_TRUE(waitFor([&] { return !isEmpty(); }));
    operations->requestUndo(3);
    EXPECT_TRUE(waitFor(isEmpty));
}

TEST_F(SpeakerTest, putsADocumentBehindThePages)
{
    enter();
    const PreuploadDocumentData document(Value::record(
        {{"name", "Plan"},
         {"files", Value::list({Value::record({{"file", "board/7.jpg"}, {"fileKey", "7"}, {"comment", "Seven"}}),
                                Value::record({{"file", "board/8.jpg"}, {"fileKey", "8"}, {"comment", "Eight"}})})}}));
    speak();
    operations->requestUploadDocument(document);
    operations->requestClearPage(0);
    EXPECT_EQ(operationCount(), 0) << "speakers may not";
    // Looked at separately, since operationCount() counts just the calls of "multicast".
    EXPECT_TRUE(server("whiteboard").calls("multicastMultipleData").empty());

    MyUserData::getInstance()->role.set(UserData::ROLE_ASSISTANT);
    operations->requestUploadDocument(document);
    ASSERT_TRUE(arrivesAt(3)) << "its first page";
    // Three pages and the document's two files; they follow the old pages, with "Seven" at index 3
    // and "Eight" at 4.
    ASSERT_EQ(status->thumbnailDatas.size(), 5);
    EXPECT_EQ(status->thumbnailDatas[4]->highImageUrl(), status->storeServer + u"board/8.jpg"_s);
    EXPECT_EQ(operations->currentComment(), u"Seven"_s);

    // Removes "Eight" and the first page. "Seven", which is being shown, moves from index 3 to 2,
    // and the current index has to move with it.
    operations->requestDeletePages({4, 0});
    ASSERT_TRUE(waitFor([&] { return status->thumbnailDatas.size() == 3; }));
    EXPECT_EQ(status->currentPageIndex(), 2) << "the page that the server still shows";
    // Names every page that is left, in no order. That goes out as one operation of its own, and
    // the board still has one page afterwards.
    operations->requestDeletePages({2, 0, 1});
    ASSERT_TRUE(waitFor([&] { return status->thumbnailDatas.size() == 1; }));
    EXPECT_EQ(server("whiteboard").calls("multicast").back()[0]["serverMethode"], Value("deleteAllPage"));
}

TEST_F(SpeakerTest, playsASlideStepByStepForEverybody)
{
    enter();
    speak();
    const auto slide = make<testing::ScriptedSlide>(false);
    slide->steps = 3;
    PresentationSlideManager::getInstance()->changeSlideObject(slide);
    // A place in the slide and what the two requests send from there; an empty text stands for
    // nothing sent.
    struct Case {
        double step;
        double stepProgress;
        double position;
        QString next;
        QString previous;
    };
    // With three steps, the last has index 2. Halfway through step 1, forward plays step 2 and
    // back goes to the end of step 0. Within step 0 there is no earlier step, so back goes to
    // position 0. At the start of step 2 there is no next step, so forward plays on from the
    // position, 0.7; once that step is running, forward sends nothing.
    const Case cases[] = {
        {0, 0, 0, "playFromStep 1", ""},
        {1, 0.5, 0.5, "playFromStep 2", "pauseAtStepEnd 0"},
        {0, 0.5, 0.1, "playFromStep 1", "pauseAtPosition 0"},
        {2, 0, 0.7, "playFromPosition 0.7", "pauseAtStepEnd 1"},
        {2, 0.5, 0.8, "", "pauseAtStepEnd 1"},
        {2, 1, 1, "", "pauseAtStepEnd 1"},
    };
    QStringList expected;
    for (const auto& [step, stepProgress, position, next, previous] : cases) {
        slide->step = step;
        slide->stepProgress = stepProgress;
        slide->position = position;
        operations->requestPlayFromStepAnimation();
        operations->requestPauseAtEntAnimation();
        expected << next << previous;
    }
    slide->moveTo(0.5);  // hosts only
    letPass(40);
    MyUserData::getInstance()->role.set(UserData::ROLE_PRESENTER);
    // Three moves without a pause: 0.1 and 1 are sent, while 0.2 is overtaken by the move after
    // it.
    for (const double position : {0.1, 0.2, 1.0})
        slide->moveTo(position);
    // Sets 0.3 apart from the burst, so that it doesn't take the place of the 1 before it.
    letPass(40);
    slide->moveTo(0.3);
    expected << u"setAnimationPosition 0.1"_s << u"setAnimationPosition 1"_s << u"setAnimationPosition 0.3"_s;
    // Drops the empty texts of the table; Qt holds an empty and a null string to be equal.
    expected.removeAll(QString());

    const auto calls = [this] { return server("whiteboard").calls("multicast"); };
    // Waits for at least as many calls as expected, so that surplus ones go on to the comparison
    // and fail there.
    ASSERT_TRUE(waitFor([&] { return std::ssize(calls()) >= expected.size(); }));
    QStringList sent;
    for (const auto& call : calls()) {
        const Value data = call[0]["data"];
        sent +=
            call[0]["serverMethode"].toText() + u' ' + (data.has("step") ? data["step"] : data["position"]).toText();
    }
    EXPECT_EQ(sent, expected);
}

TEST_F(SpeakerTest, keepsTheLayerOverThePartOfThePageThatTheBoardShows)
{
    enter();
    const auto layer = operations->presentationViewPort();
    const auto tell = [](const QString& type, const Value& record) {
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(make<RemoteEvent>(type, record));
    };
    tell(RemoteEvent::CHANGE_SCALE, make<ScaleData>(99, 200, 100));
    // At 200 % the page of 524 × 393 measures 1048 × 786. Centred, it begins at (524 - 1048) / 2 =
    // -262 and (393 - 786) / 2 = -196.5.
    EXPECT_EQ(layer->getViewPosition(), QPointF(-262, -196.5));
    tell(RemoteEvent::DRAG, make<DragData>(status->id, QPointF(-1, -1)));
    EXPECT_EQ(layer->getViewPosition(), QPointF(-262, -196.5)) << "the own drag has been seen here already";
    tell(RemoteEvent::DRAG, make<DragData>(99, QPointF(-10, -20)));
    EXPECT_EQ(layer->getViewPosition(), QPointF(-10, -20));
    // Another page starts unmoved, whatever was dragged on the one before.
    seminar.play("the board shows page 2");
    EXPECT_TRUE(waitFor([&] { return layer->getViewPosition() == QPointF(0, 0); }));
}

}  // namespace
}  // namespace aulivo
