/*
 * Tests when the dispatcher passes news on: at once, or only when the delayed picture it belongs
 * to has arrived. News comes in through the communication stream listener or the calls of the
 * center, time is made to pass, and the tests compare what was heard since the last look. Some
 * changes are announced by a "will" event ahead of the change itself. Waiting news can be set free
 * early by later news, and it is dropped when it has lost its meaning.
 */
#include "foundation/messages/LiveRemoteEventDispatcher.h"

#include <gtest/gtest.h>

#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "data/users/RemoteUserStatusData.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveCommunicationStreamListener.h"
#include "foundation/messages/LiveNetConnectionEventListener.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

/// One of the audience watches a presenter with 3 seconds of delay, and a speaker with 1.
class LiveRemoteEventDispatcherTest : public ::testing::Test {
protected:
    // Holding news back needs both a buffer time and somebody publishing, so these are set before
    // any news arrives. The types to listen for form a fixed list; an event outside it wouldn't
    // show up in news().
    void SetUp() override
    {
        LiveDefine::createWithObject(Value::record({{"additionalBufferTime", 2}}));
        LiveRoomDataManager::getInstance()->publishing.set(true);
        MyUserData::getInstance()->pid = u"me"_s;
        UserList::getInstance()->setSpeaker(RemoteUserStatusData::create(user("ann")));
        dispatcher->setStreamDelays([] { return LiveRemoteEventDispatcher::StreamDelays{3000, 1000}; });
        heard.listenTo(*dispatcher,
                       {"addChatMessage", "setMute", "onNotice", "receiveUndo", "willAddUser", "addUser", "willSetAway",
                        "setAway", "willSetPresentationChairman", "setPresentationChairman", "willEndSeminar",
                        "endSeminar", "willChangeMovieStatus", "changeMovieStatus", "onStartPublishPresenter"});
    }

    static Value user(const char* pid) { return Value::record({{"uid", pid}, {"pid", pid}}); }

    static void broadcast(const char* method, const Value& result = {})
    {
        LiveCommunicationStreamListener::getInstance()->onMulticast(
            Value::record({{"method", method}, {"result", result}}));
    }

    static void post(InternedName name)
    {
        NotificationCenter::getDefaultCenter()->postNotificationByNameObject(name, {});
    }

    /// What has been heard since the last look.
    QString news() { return heard.take().join(u' '); }

    std::shared_ptr<LiveRemoteEventDispatcher> dispatcher = LiveRemoteEventDispatcher::getInstance();
    testing::Heard heard;
};

TEST_F(LiveRemoteEventDispatcherTest, holdsBackWhatBelongsToThePresentersPicture)
{
    broadcast("setPresentationChairman", user("bob"));
    broadcast("addChatMessage");
    EXPECT_EQ(news(), u"willSetPresentationChairman addChatMessage"_s);
    letPass(2999);
    EXPECT_EQ(news(), u""_s);
    letPass(1);
    EXPECT_EQ(news(), u"setPresentationChairman"_s);
}

TEST_F(LiveRemoteEventDispatcherTest, followsTheSpeakersPictureWhereItIsAboutTheSpeaker)
{
    // Ann is the speaker, so her mute is heard after 1000 ms; bob isn't, so his follows the
    // presenter's 3000.
    for (const char* pid : {"ann", "bob"})
        broadcast("setMute", user(pid));
    letPass(1000);
    EXPECT_EQ(news(), u"setMute"_s);
    letPass(2000);
    EXPECT_EQ(news(), u"setMute"_s);
}

TEST_F(LiveRemoteEventDispatcherTest, releasesWhatWaitsForTheSameStreamBeforeItChanges)
{
    // No time passes in this test. setAway frees the mute that waits for the same speaker's
    // stream, but not receiveUndo, which waits for the presenter's; changeMovieStatus then frees
    // that one. onStartPublishPresenter begins a new picture, so all that still waits goes out
    // before it.
    broadcast("receiveUndo");
    broadcast("setMute", user("ann"));
    broadcast("setAway", user("ann"));
    EXPECT_EQ(news(), u"setMute willSetAway"_s);
    broadcast("changeMovieStatus");
    EXPECT_EQ(news(), u"receiveUndo willChangeMovieStatus"_s);
    broadcast("onStartPublishPresenter");
    EXPECT_EQ(news(), u"setAway changeMovieStatus onStartPublishPresenter"_s);
}

TEST_F(LiveRemoteEventDispatcherTest, letsNothingEarlierComeBehindLaterNewsAboutTheSame)
{
    const auto calls = make<LiveNetConnectionEventListener>(LiveServerConnectionManager::center());
    const std::shared_ptr<EventSource> broadcasts = LiveCommunicationStreamListener::getInstance();
    dispatcher->addNetConnectionEventListener(calls);
    // The later message comes 1000 ms after the earlier one. Related pairs go out together and in
    // order; receiveUndo and changeActiveSharingClient are independent, so the undo waits its full
    // time; a cancelled assignment is dropped and heard at neither look.
    const struct {
        const char* earlier;
        const char* later;
        QString atOnce;
        QString afterwards;
    } cases[] = {
        {"changeMovieStatus", "changeActiveSharingClient", "changeMovieStatus changeActiveSharingClient", ""},
        {"onChangeRoomStatus", "changeActiveSharingClient", "onChangeRoomStatus changeActiveSharingClient", ""},
        {"receiveUndo", "acceptCurrentPageData", "receiveUndo acceptCurrentPageData", ""},
        {"receiveUndo", "changeActiveSharingClient", "changeActiveSharingClient", "receiveUndo"},
        {"assignToBeSpeaker", "cancelAssigningToSpeaker", "cancelAssigningToSpeaker", ""},
    };
    for (const auto& [earlier, later, atOnce, afterwards] : cases) {
        SCOPED_TRACE(earlier);
        testing::Heard both(*dispatcher, {earlier, later});
        const auto tell = [&](const char* type) {
            const bool isBroadcast = remoteMessages::broadcasts().contains(type);
            (isBroadcast ? *broadcasts : *calls).dispatchEvent(make<RemoteEvent>(type));
        };
        tell(earlier);
        letPass(1000);
        tell(later);
        EXPECT_EQ(both.take().join(u' '), atOnce);
        letPass(3000);
        EXPECT_EQ(both.take().join(u' '), afterwards);
    }
}

/// The picture's delay shrinks when its stream begins anew.
TEST_F(LiveRemoteEventDispatcherTest, keepsTheOrderOfEachKindOfNewsWhenTheDelayShrinks)
{
    const std::shared_ptr<EventSource> broadcasts = LiveCommunicationStreamListener::getInstance();
    for (const QString& type : remoteMessages::broadcasts().keys()) {
        QString heardValues;
        const EventHandler remember = [&](const Event& event) { heardValues += event.value().toText(); };
        dispatcher->addEventListener(type, remember);
        // Sent at 0, 100 and 200 ms with delays of 3000, 2000 and 1000, the values 3, 2 and 1
        // would by themselves fall due at 3000, 2100 and 1200 and be heard as 123. The later ones
        // have to wait for the first.
        for (const double delay : {3000, 2000, 1000}) {
            dispatcher->setStreamDelays([delay] { return LiveRemoteEventDispatcher::StreamDelays{delay, delay}; });
            broadcasts->dispatchEvent(make<RemoteEvent>(type, delay / 1000));
            letPass(100);
        }
        letPass(3000);
        EXPECT_EQ(heardValues, u"321"_s) << type.toStdString();
        // remember refers to heardValues, which ends with this round, so it must not stay
        // registered.
        dispatcher->removeEventListener(type, remember);
    }
}

TEST_F(LiveRemoteEventDispatcherTest, letsTheOwnUserSpeakAtOnceAfterAllThatWaited)
{
    broadcast("receiveUndo");
    broadcast("onNotice");
    // The own user is about to see the live picture, so news that waits for the delayed one has to
    // go out now, ahead of the change.
    broadcast("addUser", user("me"));
    EXPECT_EQ(news(), u"willAddUser receiveUndo onNotice addUser"_s);
}

TEST_F(LiveRemoteEventDispatcherTest, takesASpeakerWithoutRecordForTheEndOfTheLast)
{
    broadcast("addUser");
    // The speaker stays present until the delayed event is released; only then does the missing
    // record end their turn.
    EXPECT_TRUE(UserList::getInstance()->isPresentSpeaker());
    letPass(3000);
    EXPECT_EQ(news(), u"willAddUser addUser"_s);
    EXPECT_FALSE(UserList::getInstance()->isPresentSpeaker());
}

TEST_F(LiveRemoteEventDispatcherTest, holdsNothingBackFromThoseWhoSeeTheLivePicture)
{
    const auto me = MyUserData::getInstance();
    const auto expectAtOnce = [&](const char* why) {
        broadcast("endSeminar");
        EXPECT_EQ(news(), u"willEndSeminar endSeminar"_s) << why;
    };
    me->role.set(UserData::ROLE_ASSISTANT);
    expectAtOnce("a host");
    me->role.set(UserData::ROLE_SPEAKER);
    expectAtOnce("the speaker");
    // An observer is among those who wait, and for the end of a seminar even the announcement is
    // held: both events come together after 3000 ms.
    me->role.set(UserData::ROLE_OBSERVER);
    broadcast("endSeminar");
    EXPECT_EQ(news(), u""_s);
    letPass(3000);
    EXPECT_EQ(news(), u"willEndSeminar endSeminar"_s);
    LiveRoomDataManager::getInstance()->publishing.set(false);
    expectAtOnce("nobody is on air");
    LiveRoomDataManager::getInstance()->publishing.set(true);
    LiveDefine::createWithObject(Value::record());
    expectAtOnce("no longer buffer");
}

TEST_F(LiveRemoteEventDispatcherTest, deliversWhatIsHeldUntilTheSeminarHasBeenLeft)
{
    broadcast("onNotice");
    letPass(1000);
    broadcast("endSeminar");
    post(SeminarSDKNotificationNames::nWillDisconnectSeminar);
    // Cuts the dispatcher off from its sources but not from its listeners: the chat message that
    // follows is lost, yet the held notice is still delivered.
    dispatcher->allRemoveEventListener();
    broadcast("addChatMessage");
    // Reaches 3000 ms, when the notice is due. endSeminar was sent at 1000 and would be due at
    // 4000, but the finished leave drops it before that.
    letPass(2000);
    EXPECT_EQ(news(), u"onNotice"_s);
    post(SeminarSDKNotificationNames::nDidDisconnectSeminar);
    letPass(60'000);
    dispatcher->dispatchAllEvent();
    EXPECT_EQ(news(), u""_s) << "it would end the next seminar";
}

}  // namespace
}  // namespace aulivo
