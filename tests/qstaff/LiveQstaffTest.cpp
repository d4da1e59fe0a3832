/*
 * Tries the staff's tools in a played live room: the texts about connections and streams, the
 * reports of streaming trouble, and the hidden panel from which staff reach them. Each test calls
 * watch, directly or through openLayer, so that the presenter's stream is there before the manager
 * is asked about it. What a stream measures comes from the field measured, which a test changes or
 * empties to play other conditions. Reports are judged by the noticeStreamingTrouble calls that
 * have arrived at the played center server.
 */
#include <QClipboard>
#include <QGuiApplication>

#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/video/LivePresenterVideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "components/LiveRoomTest.h"
#include "core/DeviceTypeUtils.h"
#include "data/RelayServerType.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "net/LiveServerConnectionManager.h"
#include "qstaff/LiveQstaffComponent.h"
#include "qstaff/LiveQstaffManager.h"
#include "qstaff/LiveQstaffPanel.h"
#include "qstaff/QstaffLabelButton.h"
#include "runtime/kit/ScrollPane.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/time/Schedule.h"
#include "support/waitFor.h"
#include "ui/QZTextInput.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

using Manager = LiveQstaffManager;

/// The staff in a room where Anna is on the air.
class LiveQstaffTest : public testing::LiveRoomTest {
protected:
    LiveQstaffTest()
    {
        // Reads the field anew on each call, so a test can change the numbers while the panel is
        // open.
        PlayStream::setStatisticsSource([this](const PlayStream&) { return measured; });
    }
    ~LiveQstaffTest() override
    {
        if (layer)
            layer->destroy();
        if (presenter)
            presenter->destroy();
        // The source holds a pointer to this test and is shared by all streams, so it mustn't
        // outlast the test.
        PlayStream::setStatisticsSource({});
        EXPECT_TRUE(testing::Member::leave());
    }

    void watch()
    {
        enter();
        presenter = make<LivePresenterVideoComponentModel>();
        // The stream arrives some time after the model is made, and tests use ns() without asking
        // whether it is there.
        ASSERT_TRUE(waitFor([this] { return presenter->ns() != nullptr; }));
    }

    static std::shared_ptr<Manager> manager() { return Manager::getInstance(); }

    /// The stream of the last report about trouble, and forgets nothing else.
    QString reported(const QString& key, const QString& type)
    {
        // Earlier reports stay in the server's list, so only a longer list tells that this request
        // has sent one. Without the count, the stream of the report before would be returned in
        // place of "nothing".
        const std::size_t before = calls("noticeStreamingTrouble");
        manager()->requestSendDelay(key, type);
        letPass(50);
        const auto all = seminar.server().application("center").calls("noticeStreamingTrouble");
        return all.size() > before ? all.back()[3].toText() : u"nothing"_s;
    }

    // The panel
    void openLayer()
    {
        watch();
        layer = make<LiveQstaffComponent>();
        mobile.app->mainContainer()->addChild(layer);
        layer->setSize(1024, 600);
    }
    void tapTheSecret()
    {
        // The keys are halves of the layer, which is 1024 wide: 511 is just left of the middle and
        // 512 just right of it. The pointer is moved first because addAuthKey isn't told a side
        // and has to go by where the pointer is.
        for (const int key : QstaffComponent::AUTH_KEYS) {
            mobile.stage->pointerMoved({key == QstaffComponent::LEFT ? 511.0 : 512.0, 300});
            layer->addAuthKey();
        }
        letPass(Schedule::frameMs);
    }
    [[nodiscard]] std::shared_ptr<LiveQstaffPanel> panel() const
    {
        return testing::findVisible<LiveQstaffPanel>(*mobile.stage);
    }
    void press(const QString& label)
    {
        const auto button = testing::findVisible<QstaffLabelButton>(
            *mobile.stage, [&](const QstaffLabelButton& candidate) { return candidate.label() == label; });
        ASSERT_TRUE(button) << label.toStdString();
        mobile.click(*button);
    }

    // In kilobits of 1024 bits, 1280 bytes a second are 1280 * 8 / 1024 = 10.00 and 640 are 5.00,
    // as the text about the presenter shows them. Empty stands for a stream whose connection has
    // gone.
    std::optional<StreamStatistics> measured =
        StreamStatistics{.audioBytesPerSecond = 1280, .videoBytesPerSecond = 640, .droppedFrames = 12};
    std::shared_ptr<LivePresenterVideoComponentModel> presenter;
    std::shared_ptr<LiveQstaffComponent> layer;
};

TEST_F(LiveQstaffTest, tellsWhereTheClientIsConnected)
{
    watch();
    // One played server does the work of all three, so the same address is expected at each %1.
    const QString server = u"rtmp://127.0.0.1:%1"_s.arg(seminar.server().port());
    const QString info =
        uR"(Seminar ID :
    seminar1
Public Key :
    public1
Center Server :
    %1
Whiteboard Server :
    %1
CDN Server :
    %1
CDN Edge IP :
    127.0.0.1
Movie Server :
    ---
User Name : Me
Observer Mode : OFF)"_s.arg(server);
    EXPECT_EQ(manager()->seminarInfo(), info);

    MyUserData::getInstance()->role.set(UserData::ROLE_ASSISTANT);
    EXPECT_TRUE(manager()->seminarInfo().contains(u"CDN Edge IP :\n    ---\n"_s)) << "hosts have no edge";
    // Back to the audience, for which the text in info was written; the copy below is compared
    // with it.
    MyUserData::getInstance()->role.set(UserData::ROLE_AUDIENCE);

    manager()->requestCopySemInfo();
    EXPECT_EQ(QGuiApplication::clipboard()->text(), u"【Infomation】\n-----------------------\n"_s + info);
}

TEST_F(LiveQstaffTest, tellsHowTheStreamsArrive)
{
    watch();
    // Comes back as the last number of the text, the 3.00 in (0.00/3.00).
    presenter->ns()->setBufferTime(3);
    EXPECT_EQ(manager()->presenterInfo(),
              uR"(H.264 Mode : ON
FMLE Mode : OFF
Audio Bitrate : 10.00[kbps]
Video Bitrate : 5.00[kbps]
Current FPS : 0.00
Dropped Frame : 12
Time Stamp : 0.00[sec]
SuspendTime(length/time) :
    3.50(0.00/3.00)[sec])"_s);
    EXPECT_EQ(manager()->speakerInfo(), u"Not Streaming"_s);
    measured.reset();
    EXPECT_EQ(manager()->presenterInfo(), u"Not Streaming"_s) << "its connection has gone";
}

TEST_F(LiveQstaffTest, copiesTheSettingsWithoutTheirSecrets)
{
    watch();
    manager()->requestCopyAppDebugInfo();
    const QString copied = QGuiApplication::clipboard()->text();
    EXPECT_TRUE(copied.contains(u"seminarId : \"seminar1\""_s)) << copied.toStdString();
    // The check before this one shows that something was copied, so an empty clipboard can't pass
    // for a discreet one.
    EXPECT_FALSE(copied.contains(u"presenter1"_s));
}

TEST_F(LiveQstaffTest, reportsAStreamAsLateForWhoHasTheKeyAndWatchesOverTheNetwork)
{
    watch();
    const QString pid = UserList::getInstance()->presenter()->pid;
    // No unlock key has been set yet, and an empty one that is typed must not count as equal to
    // it.
    EXPECT_EQ(reported({}, Manager::TYPE_PRESENTER_PC), u"nothing"_s) << "no key is no key";
    manager()->setCdnDebugUnlockKey("12341234");
    EXPECT_EQ(reported({}, Manager::TYPE_PRESENTER_PC), u"nothing"_s);
    EXPECT_EQ(reported("12341234", Manager::TYPE_PRESENTER_PC), pid);
    EXPECT_EQ(reported("12341234", Manager::TYPE_PRESENTER_MOBILE), u"flv1_"_s + pid);
    EXPECT_EQ(reported("12341234", Manager::TYPE_SPEAKER), u"nothing"_s) << "nobody speaks";
    const auto sent = seminar.server().application("center").calls("noticeStreamingTrouble").back();
    EXPECT_EQ(sent[2], Value(2));
    EXPECT_EQ(sent[4].toText(), u"0,0,0,0,0,0,0,0,0,0"_s);

    for (const auto role : {UserData::ROLE_SPEAKER, UserData::ROLE_ASSISTANT}) {
        MyUserData::getInstance()->role.set(role);
        EXPECT_EQ(reported("12341234", Manager::TYPE_PRESENTER_PC), u"nothing"_s) << role;
    }
    // A member of the audience again, so that the closed relay is the only thing left that can
    // hold the report back.
    MyUserData::getInstance()->role.set(UserData::ROLE_AUDIENCE);
    LiveServerConnectionManager::relay()->close();
    EXPECT_EQ(reported("12341234", Manager::TYPE_PRESENTER_PC), u"nothing"_s);
}

TEST_F(LiveQstaffTest, namesEachStreamAsItsRelayDoes)
{
    watch();
    seminar.play("Ben gets ready to speak\nBen speaks\nAnna shares a desktop");
    const auto users = UserList::getInstance();
    const auto desktop = LiveDesktopSharingStatusDataManager::getInstance();
    ASSERT_TRUE(waitFor([&] { return users->speaker() && !desktop->key().isEmpty(); }));
    const auto seat = make<VideoComponentModel>();
    // One seat with the presenter's stream stands in for speaker and desktop alike. The names
    // expected below still differ, so they have to come from the type and the room's state, not
    // from the stream that plays.
    seat->setNs(presenter->ns());
    VideoPlayModeManager::setSpeakerVideoModel(seat);
    VideoPlayModeManager::setSharingVideoModel(seat);
    manager()->setCdnDebugUnlockKey("12341234");

    const struct {
        QString type;
        QString name;
        QString nameOnCdn;
    } cases[] = {
        {Manager::TYPE_PRESENTER_PC, users->presenter()->pid, u"presenter"_s},
        {Manager::TYPE_PRESENTER_MOBILE, u"flv1_"_s + users->presenter()->pid, u"presenterConverted"_s},
        {Manager::TYPE_SPEAKER, users->speaker()->pid, u"speaker"_s},
        {Manager::TYPE_SHARING, desktop->key(), u"sharing"_s},
        {u"Movie"_s, u"nothing"_s, u"nothing"_s},
    };
    for (const auto& [type, name, nameOnCdn] : cases)
        EXPECT_EQ(reported("12341234", type), name);
    // The cases run once with the room's own relay and once with this one. The second round relies
    // on set reaching the data that LiveDefine itself holds.
    Value settings = LiveDefine::getInstance()->getData();
    settings.set("relayServers", Value::list({Value::record({{"type", RelayServerType::AKAMAI}})}));
    for (const auto& [type, name, nameOnCdn] : cases)
        EXPECT_EQ(reported("12341234", type), nameOnCdn);
    // The fixture destroys only its own presenter and layer, so what a test makes besides them it
    // has to destroy itself.
    seat->destroy();
}

TEST_F(LiveQstaffTest, namesTheBitrateThatPlays)
{
    // Played before the client enters, so it finds the encoder already at work instead of seeing
    // it start.
    seminar.play("Anna presents with an encoder");
    watch();
    manager()->setCdnDebugUnlockKey("12341234");
    EXPECT_TRUE(manager()->presenterInfo().contains(u"FMLE Mode : ON"_s));
    EXPECT_TRUE(reported("12341234", Manager::TYPE_PRESENTER_MOBILE).startsWith(u"encoder"_s));
}

TEST_F(LiveQstaffTest, opensItsPanelOnceAndClosesIt)
{
    openLayer();
    EXPECT_FALSE(panel());
    tapTheSecret();
    const auto first = panel();
    ASSERT_TRUE(first);
    const QPointF middle = first->position();
    const QPointF way(-90, 20);
    const QPointF grabbed = middle + QPointF(20, 20);
    mobile.stage->pointerPressed(grabbed);
    mobile.stage->pointerMoved(grabbed + way);
    mobile.stage->pointerReleased(grabbed + way);
    // Moves back after the release; a panel that still held on to the pointer would follow it to
    // where it was grabbed.
    mobile.stage->pointerMoved(grabbed);
    EXPECT_EQ(first->position(), middle + way) << "dragged, and let go";
    // The same keys again open no second panel, but bring the first one back to the middle.
    tapTheSecret();
    EXPECT_EQ(panel(), first);
    EXPECT_EQ(first->position(), middle);

    press("X");
    EXPECT_FALSE(panel());
    tapTheSecret();
    EXPECT_TRUE(panel());
    // The test still holds the first panel, so its address can't have been used again and a
    // different pointer does mean a new panel.
    EXPECT_NE(panel(), first);
}

TEST_F(LiveQstaffTest, followsTheStreamsWhileItIsOpen)
{
    openLayer();
    tapTheSecret();
    const double height = panel()->height();
    measured->droppedFrames = 77;
    // Nothing is pressed here: the panel has to notice the new numbers by itself within a second.
    letPass(1000);
    EXPECT_TRUE(reads("Dropped Frame : 77"));
    measured.reset();
    letPass(1000);
    EXPECT_FALSE(reads("Dropped Frame"));
    // The text is shorter without a stream, and the panel must not have grown from being written
    // anew.
    EXPECT_LE(panel()->height(), height);
}

TEST_F(LiveQstaffTest, asksBeforeItTestsTheNetwork)
{
    openLayer();
    tapTheSecret();
    const auto input = testing::findVisible<QZTextInput>(*mobile.stage);
    press("debug");
    EXPECT_FALSE(mobile.app->modalView()) << "nothing was typed";
    input->setText("00000000");
    press("debug");
    EXPECT_FALSE(mobile.app->modalView());

    input->setText(LiveQstaffPanel::DEVELOPPER_KEY);
    press("debug");
    // Of the answers, 2 sends nothing, 0 sends a report right away, and 1 sends one within five
    // seconds that is marked DONOT_WORK_REFRESH.
    answer(2);
    letPass(50);
    EXPECT_EQ(calls("noticeStreamingTrouble"), 0);
    // The question has to be out of the way before the button beneath it can be pressed again.
    mobile.letSlidesEnd();
    press("debug");
    answer(0);
    letPass(0);
    EXPECT_EQ(calls("noticeStreamingTrouble"), 1);

    mobile.letSlidesEnd();
    press("debug");
    answer(1);
    letPass(5000);
    EXPECT_EQ(calls("noticeStreamingTrouble"), 2);
    EXPECT_EQ(seminar.server().application("center").calls("noticeStreamingTrouble").back()[2],
              Value(ClientEventLogger::DONOT_WORK_REFRESH));

    mobile.letSlidesEnd();
    press("debug");
    ASSERT_TRUE(mobile.app->modalView());
    press("X");
    EXPECT_FALSE(mobile.app->modalView()) << "a question without its panel";
}

class LiveQstaffOnPhoneTest : public LiveQstaffTest {
protected:
    // The switch is static, so it is set back for the tests that follow. The room is entered only
    // in the test's body, by which time the client already counts as a phone.
    LiveQstaffOnPhoneTest() { DeviceTypeUtils::setSmartPhone(true); }
    ~LiveQstaffOnPhoneTest() override { DeviceTypeUtils::setSmartPhone(false); }
};

TEST_F(LiveQstaffOnPhoneTest, staysWithinTheScreenAndScrolls)
{
    openLayer();
    tapTheSecret();
    ASSERT_TRUE(panel());
    // Higher than the layer's 600, without which there would be nothing to scroll and the checks
    // of the pane would prove little.
    EXPECT_GT(panel()->height(), 600);
    const auto pane = testing::findVisible<ScrollPane>(*mobile.stage);
    ASSERT_TRUE(pane);
    EXPECT_EQ(QSizeF(pane->width(), pane->height()), QSizeF(panel()->width(), 600));
    layer->setSize(320, 1000);
    EXPECT_LE(pane->width(), 320);
    // The pane follows the layer's new size, but becomes no higher than the panel in it: a panel
    // of 800 would get 800, one of 1200 only 1000.
    EXPECT_EQ(pane->height(), std::min(1000.0, panel()->height()));
    press("X");
    EXPECT_FALSE(panel());
}

}  // namespace
}  // namespace aulivo
