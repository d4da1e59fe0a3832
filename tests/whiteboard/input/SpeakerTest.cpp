#include "data/settings/LiveDefine.h"
#include "foundation/PlayedSeminarTest.h"
#include "foundation/users/MyUserData.h"
#include "runtime/display/Stage.h"
#include "runtime/media/PlayStream.h"
#include "runtime/rtmp/MethodTable.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/input/PresentationWhiteboardComponentModel.h"
#include "whiteboard/input/PresentationWhiteboardViewPort.h"
#include "whiteboard/input/PreuploadDocumentData.h"
#include "whiteboard/pages/LiveWhiteboardThumbnailComponentModel.h"
#include "whiteboard/pages/WhiteboardThumbnailDrawObject.h"

namespace aulivo {
namespace {

using testing::waitFor;

/// Another client of the whiteboard server, and what it hears.
class Onlooker {
public:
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

    [[nodiscard]] bool hears(const QString& method) const
    {
        return waitFor([&] { return _heard.contains(method); });
    }
    [[nodiscard]] const Value& last() const { return _last; }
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
        ASSERT_TRUE(waitFor([this] { return status->thumbnailDatas.size() == 3; }));
        onlooker = std::make_unique<Onlooker>(seminar);
        const auto& news = server("whiteboard").stream(service::Center::communicationStream);
        ASSERT_TRUE(waitFor([&] { return news.players().size() == 2; }));
    }
    void speak()
    {
        seminar.play("Me speaks");
        ASSERT_TRUE(waitFor([] { return MyUserData::getInstance()->isSpeaker(); }));
    }
    [[nodiscard]] bool arrivesAt(int page) const
    {
        return waitFor([&] { return status->currentPageIndex() == page; });
    }
    /// All operations that the server has received by the time that it has shown a page to everybody.
    std::size_t operationCount()
    {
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

    const std::size_t before = operationCount();
    ASSERT_TRUE(arrivesAt(0));
    status->changeSyncStatus();
    operations->requestChangePage(3);
    EXPECT_EQ(status->currentPageIndex(), 0) << "there is no such page";
    operations->requestChangePage(2);
    operations->requestChangeScale(200, 100, true);
    EXPECT_EQ(status->currentPageIndex(), 2);
    EXPECT_EQ(operations->currentComment(), u"Page 3"_s);
    const auto corner = [&] { return drawToPicture(*status->mainViewPort(), {524, 393}).pixel(10, 10); };
    EXPECT_TRUE(waitFor([&] { return corner() == QColor::fromHsv(210, 160, 200).rgb(); }))
        << "the third page's picture";
    EXPECT_EQ(operationCount(), before) << "who browses alone sends nothing";

    seminar.play("the board shows page 2");
    EXPECT_TRUE(waitFor([&] { return onlooker->last()["newPage"] == Value(1); }));
    EXPECT_EQ(status->currentPageIndex(), 2);
    status->changeSyncStatus();
    EXPECT_TRUE(arrivesAt(1)) << "the presenter's page";
}

TEST_F(SpeakerTest, drawsForEverybody)
{
    enter();
    speak();
    onlooker->forget();
    const auto stage = make<Stage>(524, 393);
    stage->addChild(operations->presentationViewPort());
    status->setToolMode(WhiteboardStatusManager::TOOL_MODE_PEN);
    stage->pointerPressed({10, 10});
    stage->pointerMoved({20, 10});
    stage->pointerReleased({30, 10});
    ASSERT_TRUE(onlooker->hears(u"receiveDrawPoint"_s));
    EXPECT_EQ(onlooker->last()["data"].size(), 2);
    EXPECT_EQ(onlooker->last()["uid"], Value(status->id));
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
    EXPECT_TRUE(server("whiteboard").calls("multicastMultipleData").empty());

    MyUserData::getInstance()->role.set(UserData::ROLE_ASSISTANT);
    operations->requestUploadDocument(document);
    ASSERT_TRUE(arrivesAt(3)) << "its first page";
    ASSERT_EQ(status->thumbnailDatas.size(), 5);
    EXPECT_EQ(status->thumbnailDatas[4]->highImageUrl(), status->storeServer + u"board/8.jpg"_s);
    EXPECT_EQ(operations->currentComment(), u"Seven"_s);

    operations->requestDeletePages({4, 0});
    ASSERT_TRUE(waitFor([&] { return status->thumbnailDatas.size() == 3; }));
    EXPECT_EQ(status->currentPageIndex(), 2) << "the page that the server still shows";
    operations->requestDeletePages({2, 0, 1});
    ASSERT_TRUE(waitFor([&] { return status->thumbnailDatas.size() == 1; }));
    EXPECT_EQ(server("whiteboard").calls("multicast").back()[0]["serverMethode"], Value("deleteAllPage"));
}

}  // namespace
}  // namespace aulivo
