/*
 * Tests how a seminar ends, how lost connections are dealt with, and how news from servers changes
 * the room and its models. The LiveCoreTest cases join a scripted seminar and let its servers
 * speak or hang up; the LiveRoomUpdaterTest cases put events straight into the dispatcher without
 * any server. Room, user and dispatcher are shared instances, so a test sets the role, buffer or
 * stream delays it relies on before the news arrives.
 */
#include "foundation/LiveCore.h"

#include "PlayedSeminarTest.h"
#include "core/NotificationCenter.h"
#include "data/LiveRemoteRoomStatusData.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveModels.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "net/LiveServerConnectionManager.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::Member;
using testing::waitFor;

// In a seminar

using LiveCoreTest = testing::PlayedSeminarTest;

// The old core is held in a local so that it can still be asked after the end, when getInstance
// has to return a different one. Each round joins anew, so the one before must leave no
// connection, login or publishing state behind.
TEST_F(LiveCoreTest, endsWithTheSeminar)
{
    const std::pair<const char*, std::function<void()>> endings[] = {
        {"endSeminar", [this] { seminar.play(R"(the center broadcasts {"method": "endSeminar"})"); }},
        {"coercionExit", [this] { seminar.play("Me leaves"); }},
        {"rejectedByMultiLogin", [this] { seminar.play("the center calls rejectByDoubleConnection"); }},
        {"didIllegalDisconnectFromCenterServer", [this] { seminar.play("the center hangs up"); }},
        {"didIllegalDisconnectFromRelayServer", [this] { seminar.play("the relay hangs up"); }},
        {"didRemoveFromSeminar", [] { LiveCore::getInstance()->removeFromSeminar(); }},
    };
    for (const auto& [told, ending] : endings) {
        SCOPED_TRACE(told);
        ASSERT_TRUE(joins());
        const auto core = LiveCore::getInstance();
        bool isTold = false;
        core->addEventListener(told, [&] {
            isTold = true;
            EXPECT_FALSE(LiveServerConnectionManager::center()->isConnected()) << "told before the leave";
        });
        ending();
        letPass(0);
        EXPECT_TRUE(isTold);
        EXPECT_NE(LiveCore::getInstance(), core);
        EXPECT_FALSE(core->publishing());
        EXPECT_FALSE(LiveRoomDataManager::getInstance()->logined());
        EXPECT_EQ(connected(), nobody);
    }
}

/// The picture that the end waits for comes no more.
TEST_F(LiveCoreTest, endsAsItWasToldFirst)
{
    // Together with the stream delays below this makes the end wait for 3000 ms instead of being
    // told on arrival, and the connection is lost meanwhile.
    seminar.settings().set("additionalBufferTime", 2);
    for (const char* later : {"the center hangs up", "the relay hangs up", "Me leaves"}) {
        SCOPED_TRACE(later);
        ASSERT_TRUE(joins());
        LiveRemoteEventDispatcher::getInstance()->setStreamDelays(
            [] { return LiveRemoteEventDispatcher::StreamDelays{3000, 3000}; });
        const testing::Heard endings(*LiveCore::getInstance(),
                                     {RemoteEvent::END_SEMINAR, RemoteEvent::COERCION_EXIT,
                                      LiveCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_CENTER_SERVER,
                                      LiveCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_RELAY_SERVER});
        // Turns true only if the held "Goodbye" is delivered while the user is still logged in,
        // that is, before the leave clears the room.
        bool isRoomAsItWas = false;
        const auto check = make<Object>();
        LiveRemoteEventDispatcher::getInstance()->addEventListener(
            RemoteEvent::ACCEPT_MESSAGE,
            {check.get(), [&] { isRoomAsItWas = LiveRoomDataManager::getInstance()->logined(); }});
        seminar.play(R"(the hosts notify "Goodbye"
                        the center broadcasts {"method": "endSeminar"}
                        the center broadcasts {"method": "recNotice", "result": true})");
        letPass(0);
        // recNotice is sent last and isn't held, so a recording that is on proves that the two
        // messages before it have arrived and are waiting, not merely on their way.
        ASSERT_TRUE(LiveRoomDataManager::getInstance()->recording());
        EXPECT_EQ(endings, QStringList());
        seminar.play(later);
        letPass(0);
        EXPECT_EQ(connected(), nobody);
        EXPECT_EQ(endings, QStringList(RemoteEvent::END_SEMINAR));
        EXPECT_TRUE(isRoomAsItWas);
    }
}

// Here no end of the seminar is among the waiting news, so the notice is discarded with the
// connection. The full 3000 ms pass to show that it isn't delivered late either.
TEST_F(LiveCoreTest, dropsWhatStillWaitsForItsPictureWhenAServerIsLost)
{
    seminar.settings().set("additionalBufferTime", 2);
    ASSERT_TRUE(joins());
    const auto news = LiveRemoteEventDispatcher::getInstance();
    news->setStreamDelays([] { return LiveRemoteEventDispatcher::StreamDelays{3000, 3000}; });
    const testing::Heard notices(*news, {RemoteEvent::ACCEPT_MESSAGE});
    seminar.play(R"(the hosts notify "Pause"
                    the center broadcasts {"method": "recNotice", "result": true})");
    letPass(0);
    ASSERT_TRUE(LiveRoomDataManager::getInstance()->recording());
    seminar.play("the center hangs up");
    letPass(3000);
    EXPECT_EQ(connected(), nobody);
    EXPECT_EQ(notices, QStringList());
}

TEST_F(LiveCoreTest, connectsALostWhiteboardAgain)
{
    ASSERT_TRUE(joins());
    seminar.play("the whiteboard hangs up");
    ASSERT_TRUE(hears(LiveCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_WHITEBOARD_SERVER));
    letPass(99);
    EXPECT_EQ(server("whiteboard").clients().size(), 1);
    letPass(101);
    ASSERT_TRUE(member.hasHeard(LiveCoreEvent::DID_RECONNECT_TO_WHITEBOARD_SERVER));
    EXPECT_EQ(server("whiteboard").clients().back()->connectArguments()[1], Value("RECONNECT"));

    int pings = 0;
    LiveRemoteEventDispatcher::getInstance()->addEventListener(RemoteEvent::KEEP_ALIVE_WHITEBOARD_SERVER,
                                                               [&] { ++pings; });
    for (const char* name : {"whiteboard", "center"}) {
        // A broadcast sent before anyone plays the stream could be missed, so the test waits for a
        // player on each server before it lets that server speak.
        EXPECT_TRUE(waitFor([&] { return !server(name).stream("communication").players().empty(); }));
        seminar.play(u"the %1 broadcasts {\"method\": \"keepAliveWhiteboardServer\"}"_s.arg(name));
    }
    EXPECT_TRUE(waitFor([&] { return pings == 2; })) << "broadcasts of one server get lost";

    // After a keep-alive timeout the same reconnect sends a different word. This makes the third
    // client, after the join and the first reconnect.
    LiveServerConnectionManager::whiteboard()->timeoutKeepAlive = true;
    LiveCore::getInstance()->reconnectWhiteboardServer();
    letPass(0);
    ASSERT_EQ(server("whiteboard").clients().size(), 3);
    EXPECT_EQ(server("whiteboard").clients().back()->connectArguments()[1], Value("RECONNECT_FAILED_PING"));
}

TEST_F(LiveCoreTest, refreshesStreamsAtMostOnceInFiveSeconds)
{
    ASSERT_TRUE(joins());
    const auto core = LiveCore::getInstance();
    const auto refreshes = [this] { return member.news().count(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS); };
    // One limit covers both calls: the first refresh uses up the interval, so the second is
    // swallowed and the whiteboard reconnect with false isn't even announced.
    core->startRefreshStreams();
    core->startRefreshStreams();
    core->reconnectWhiteboardServer(false);
    EXPECT_EQ(refreshes(), 1);
    EXPECT_FALSE(member.hasHeard(LiveCoreEvent::WILL_RECONNECT_TO_WHITEBOARD_SERVER));

    letPass(5000);
    // The five seconds are over here, so the missing refresh is due to publishing alone. As
    // nothing was refreshed, the interval stays free and the reconnect that follows goes through.
    LiveRoomDataManager::getInstance()->publishing.set(false);
    core->startRefreshStreams();
    EXPECT_EQ(refreshes(), 1) << "there is nothing to play";
    core->reconnectWhiteboardServer(false);
    EXPECT_TRUE(member.hasHeard(LiveCoreEvent::WILL_RECONNECT_TO_WHITEBOARD_SERVER));
    LiveRoomDataManager::getInstance()->publishing.set(true);
    MyUserData::getInstance()->role.set(UserData::ROLE_SPEAKER);
    EXPECT_EQ(refreshes(), 2);
}

// What servers tell

struct Models final : LiveModels {
    void setChatStatus(bool permitted, bool isClosed) override { chat = {permitted, isClosed}; }
    void setLayout(std::uint32_t layout) override { layouts.append(static_cast<int>(layout)); }
    void setMovie(const std::shared_ptr<MoviePlayData>& data) override { movie = data; }

    std::pair<bool, bool> chat;
    QList<int> layouts;
    std::shared_ptr<MoviePlayData> movie;
};

class LiveRoomUpdaterTest : public ::testing::Test {
protected:
    void SetUp() override { LiveModels::setCurrent(models); }

    static void tell(const QString& type, const Value& value = {})
    {
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(make<RemoteEvent>(type, value));
    }

    std::shared_ptr<Models> models = make<Models>();
    std::shared_ptr<LiveCore> core = LiveCore::getInstance();
    std::shared_ptr<LiveRoomDataManager> room = LiveRoomDataManager::getInstance();
};

// The layout is left alone only if something else changed and the layout did not. In the second
// case chat turns from true to false while layout 2 stays, so nothing is added; the third repeats
// the same status and sets 2 again; the fourth changes both and sets 3.
TEST_F(LiveRoomUpdaterTest, setsTheLayoutUnlessOnlyOtherThingsChanged)
{
    const struct {
        bool mayChat;
        int layout;
        QList<int> expected;
    } cases[] = {{true, 2, {2}}, {false, 2, {2}}, {false, 2, {2, 2}}, {true, 3, {2, 2, 3}}};
    for (const auto& [mayChat, layout, expected] : cases) {
        Value slots = Value::list();
        // Slot 0 carries the chat permission and slot 8 the layout; the slots between them stay
        // unset.
        slots.set(0, mayChat);
        slots.set(8, layout);
        tell(RemoteEvent::UPDATE_ROOM_STATUS, LiveRemoteRoomStatusData::create(slots));
        EXPECT_EQ(models->layouts, expected);
        EXPECT_EQ(models->chat.first, mayChat);
    }
}

TEST_F(LiveRoomUpdaterTest, startsAMovieThatPlaysAlreadyWithThoseWhoSeeItLater)
{
    for (const int additionalBufferTime : {2, 0}) {
        LiveDefine::createWithObject(Value::record({{"additionalBufferTime", additionalBufferTime}}));
        for (const int status : {MoviePlayData::PLAYING, MoviePlayData::PAUSED}) {
            Value slots = Value::list();
            slots.set(15, Value::list({"film", status, 60'000, true}));
            // Posted as after a leave, so that the status of each round counts as the first one of
            // a seminar and owes nothing to the movie of the round before.
            NotificationCenter::getDefaultCenter()->postNotificationByNameObject(
                SeminarSDKNotificationNames::nDidDisconnectSeminar, {});
            tell(RemoteEvent::UPDATE_ROOM_STATUS, LiveRemoteRoomStatusData::create(slots));
            // Only a playing movie is held back, and only with a buffer: for 2 it starts after
            // 2800 ms and not one earlier. A paused one, or no buffer, sets the movie at once.
            if (additionalBufferTime > 0 && status == MoviePlayData::PLAYING) {
                letPass(2799);
                EXPECT_FALSE(models->movie);
                letPass(1);
            }
            ASSERT_TRUE(models->movie);
            EXPECT_EQ(models->movie->status, status);
            EXPECT_EQ(models->movie->streamName, u"film"_s);
            EXPECT_EQ(models->movie->offset, 60'000);
            EXPECT_TRUE(models->movie->withPresenterVideo);
            models->movie.reset();
        }
    }
}

TEST_F(LiveRoomUpdaterTest, followsSingleNews)
{
    tell("getAudienceUsersLength", Value::list({"12"}));
    EXPECT_EQ(room->audienceLength(), 12);
    // Without a value the length falls to 0 instead of staying at 12.
    tell("getAudienceUsersLength");
    EXPECT_EQ(room->audienceLength(), 0);
    tell("getWaitingUsersLength", 3);
    EXPECT_EQ(room->requestingRemarkAudienceLength(), 3);
    tell("onStartPublishPresenter");
    EXPECT_TRUE(core->publishing());
    // Sent without a user, this means that nobody presents, so publishing ends.
    tell("setPresentationChairman");
    EXPECT_FALSE(core->publishing());
    tell("setNewFmleOrigin", Value::record({{"id", "encoder1"}, {"length", 2}}));
    // News without a record is ignored here, so the key of the encoder named before stays.
    tell("setNewFmleOrigin");
    EXPECT_EQ(room->fmleOriginKey(), u"encoder1"_s);
}

TEST_F(LiveRoomUpdaterTest, tellsHostsHowManyHaveSeenAMovie)
{
    QStringList told;
    LiveRemoteEventDispatcher::getInstance()->addEventListener(
        RemoteEvent::NOTICE_FINISH_PLAYING_MOVIE, [&](const RemoteEvent& event) { told += event.value().toText(); });
    // The six-slot form carries two numbers, 4 and 10, ahead of the presenter flag, and they are
    // passed on as "4,10". The four-slot form sent last has none and adds nothing to what was
    // told.
    const Value six = Value::list({Value::list({"movie", 16, 1000, 4, 10, true})});
    tell(RemoteEvent::CHANGE_MOVIE_STATUS, six);
    ASSERT_TRUE(models->movie);
    EXPECT_TRUE(models->movie->withPresenterVideo);
    EXPECT_TRUE(told.isEmpty()) << "not of interest to the audience";
    MyUserData::getInstance()->role.set(UserData::ROLE_ASSISTANT);
    tell(RemoteEvent::CHANGE_MOVIE_STATUS, six);
    tell(RemoteEvent::CHANGE_MOVIE_STATUS, Value::list({Value::list({"movie", 2, 0, false})}));
    EXPECT_EQ(told, QStringList{"4,10"});
}

}  // namespace
}  // namespace aulivo
