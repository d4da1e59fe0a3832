/*
 * Exercises a client's picture of a seminar: the room's properties, the own user, and who
 * presents, speaks or is about to. Messages enter through broadcast(), which calls the stream
 * listener directly, or the tests set presenter and speaker themselves; either way the effect is
 * there when the call returns, so no test here has to wait. The fixture writes the user list's
 * events into heard, and news() reads them as one line of text. Order counts throughout, because
 * changes to the list also reach the own user's role and reservation.
 */
#include <gtest/gtest.h>

#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveCommunicationStreamListener.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/MyUserDataPropertyChangeEvent.h"
#include "foundation/users/UserList.h"
#include "runtime/time/Clock.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

// One name fills both uid and pid, so a check of the pid also shows which user() was sent.
Value user(const char* name)
{
    return Value::record({{"uid", name}, {"pid", name}});
}

// Builds a remote user from the same record that the messages carry. With "" it becomes a user
// without a pid, whom the list does not count as present.
std::shared_ptr<RemoteUserStatusData> status(const char* name)
{
    return RemoteUserStatusData::create(user(name));
}

class LiveRoomTest : public ::testing::Test {
protected:
    void SetUp() override
    {
        // uid and pid differ in case, which lets the tests see which of them identifies the own
        // user: status("me") matches by pid, a record with uid "Me" and another pid does not.
        me->uid = u"Me"_s;
        me->pid = u"me"_s;
        using E = UserListEvent;
        heard.listenTo<UserListEvent>(
            *users,
            {E::DID_READY_PRESENTER, E::DID_REMOVE_READY_PRESENTER, E::WILL_UPDATE_PRESENTER_DATA,
             E::DID_PREPARE_REMOVE_PRESENTER, E::WILL_ADD_PRESENTER, E::DID_REMOVE_PRESENTER, E::DID_ADD_PRESENTER,
             E::DID_READY_SPEAKER, E::DID_REMOVE_READY_SPEAKER, E::WILL_UPDATE_SPEAKER_DATA,
             E::DID_PREPARE_REMOVE_SPEAKER, E::WILL_ADD_SPEAKER, E::DID_REMOVE_SPEAKER, E::DID_ADD_SPEAKER,
             E::WILL_REMOVE_ALL_BY_DISCONNECT},
            [](const UserListEvent& event) -> QString {
                // An event with a user reads "didAddPresenter:ann", one without a value is the
                // bare type. "didRemovePresenter" without a colon therefore states that the event
                // names nobody.
                return event.type() + (event.value() ? u':' + event.value()->pid : QString());
            });
    }

    // Skips the network and hands the listener the record a multicast would bring. Without a
    // result the key is still there, with a missing value.
    static void broadcast(const char* method, const Value& result = {})
    {
        LiveCommunicationStreamListener::getInstance()->onMulticast(
            Value::record({{"method", method}, {"result", result}}));
    }

    // Takes what was heard since the last call, so that every expectation covers just the steps
    // before it. It is also called for this effect alone, to drop the events of a preparation.
    QString news() { return heard.take().join(u' '); }

    std::shared_ptr<LiveRoomDataManager> room = LiveRoomDataManager::getInstance();
    std::shared_ptr<MyUserData> me = MyUserData::getInstance();
    std::shared_ptr<UserList> users = UserList::getInstance();
    testing::Heard heard;
};

// The room's state

TEST_F(LiveRoomTest, announcesWhatIsNew)
{
    const auto listenTo = [this](const QString& type) {
        heard.listenTo<PropertyChangeEvent>(*room, {type}, testing::Heard::change);
    };
    listenTo(LiveRoomDataPropertyChangeEvent::DID_CHANGE_LOGINED);
    // Three calls, one event: false is already the value, and the second true repeats the first.
    room->logined.set(false);
    room->logined.set(true);
    room->logined.set(true);
    EXPECT_EQ(news(), u"logined=false>true"_s);

    listenTo(LiveRoomDataPropertyChangeEvent::DID_CHANGE_ASSIGNED_INTERFACE);
    // Unlike logined, this property reports a value equal to the old one, hence 0>0.
    room->assignedInterface.set(0);
    EXPECT_EQ(news(), u"assignedInterface=0>0"_s) << "the hosts insist on their layout";

    listenTo(LiveRoomDataPropertyChangeEvent::DID_CHANGE_SELECTED_RESEARCH_KEY);
    // Null and empty text are different values here. The key starts as empty text, so even setting
    // null is a change, told as "=>null".
    room->selectedResearchKey.set(std::nullopt);
    room->selectedResearchKey.set(u"key"_s);
    EXPECT_EQ(news(), u"selectedResearchKey=>null selectedResearchKey=null>key"_s);

    // The value is converted to an unsigned 32-bit number: -1 wraps round to 4294967295, and text
    // that is no number becomes 0.
    room->audienceLength.set(-1);
    EXPECT_EQ(room->audienceLength(), 4294967295);
    room->audienceLength.set("many");
    EXPECT_EQ(room->audienceLength(), 0);
}

TEST_F(LiveRoomTest, takesEachAdviceAboutEdgesForNews)
{
    // Three calls make two events. Comparing advice by content would leave one, since all three
    // calls carry the same content.
    std::vector<Value> oldValues;
    room->addEventListener(LiveRoomDataPropertyChangeEvent::DID_CHANGE_EDGE_INFO,
                           [&](LiveRoomDataPropertyChangeEvent& event) { oldValues.push_back(event.oldValue()); });
    const auto advice = LiveCdnTroubleInfo::create(Value::record({{"useSecondary", true}}));
    room->edgeInfo.set(advice);
    room->edgeInfo.set(advice);
    room->edgeInfo.set(LiveCdnTroubleInfo::create(Value::record({{"useSecondary", true}})));
    ASSERT_EQ(oldValues.size(), 2);
    EXPECT_TRUE(oldValues[0].isNothing());
    EXPECT_TRUE(oldValues[1].toObject<LiveCdnTroubleInfo>()->useSecondary);
    // The old value in the event has the content of the first advice but is another object, so
    // listeners cannot recognise an advice by its address.
    EXPECT_NE(oldValues[1].toObject<LiveCdnTroubleInfo>(), advice);
}

TEST_F(LiveRoomTest, forgetsTheLastSeminarSilently)
{
    EXPECT_FALSE(room->standardTime());
    room->publishing.set(true);
    room->audienceLength.set(7);
    room->fmleOriginKey.set(u"e"_s);
    // Listening starts after publishing was set to true; whatever is heard from here on could only
    // come from initialize().
    heard.listenTo(*room, {LiveRoomDataPropertyChangeEvent::DID_CHANGE_PUBLISHING});
    room->initialize();
    EXPECT_EQ(news(), u""_s);
    EXPECT_FALSE(room->publishing());
    EXPECT_EQ(room->audienceLength(), 0);
    EXPECT_EQ(room->fmleOriginKey(), u""_s);
    EXPECT_EQ(room->selectedResearchKey(), u""_s);
    // There was no standard time at the start of the test; initialize() takes it from the clock.
    EXPECT_EQ(room->standardTime(), Date{clock::epochMs()});
}

// Presenter and speaker

TEST_F(LiveRoomTest, changesThePresenterInOrder)
{
    // The place is empty, so nothing is removed and the three events of an addition suffice.
    broadcast("setPresentationChairman", user("ann"));
    EXPECT_EQ(news(), u"willUpdatePresenterData:ann willAddPresenter:ann didAddPresenter:ann"_s);
    // Holding the old object keeps its address in use, which makes the later comparison with the
    // new one meaningful.
    const auto old = users->presenter();
    // The same user again is a full change with a new object. The old presenter goes between
    // willAddPresenter and didAddPresenter, and didRemovePresenter no longer names anybody, so a
    // listener that needs the old user has to act on didPrepareRemovePresenter.
    broadcast("setPresentationChairman", user("ann"));
    EXPECT_EQ(news(),
              u"willUpdatePresenterData:ann didPrepareRemovePresenter:ann willAddPresenter:ann "
              u"didRemovePresenter didAddPresenter:ann"_s);
    EXPECT_NE(users->presenter(), old);
    // A pid that is not in the list changes nothing and makes no event; only "ann" empties the
    // place.
    broadcast("removeUser", "bob");
    EXPECT_EQ(news(), u""_s);
    broadcast("removeUser", "ann");
    EXPECT_EQ(news(), u"didPrepareRemovePresenter:ann didRemovePresenter"_s);
    // A user without a pid gets as far as willUpdatePresenterData and is then not added.
    users->setPresenter(status(""));
    EXPECT_EQ(news(), u"willUpdatePresenterData:"_s);
    EXPECT_FALSE(users->isPresentPresenter());
}

TEST_F(LiveRoomTest, preparesWhoComesNextUnlessItIsTheOwnUser)
{
    const char* const ready = "noticeCompleteReadyChangePresenterVideoSource";
    broadcast(ready, Value::list({user("ann"), true}));
    EXPECT_EQ(users->readyPresenter()->pid, u"ann"_s);
    // Whoever is only prepared has volume 0 until it is their turn.
    EXPECT_EQ(users->readyPresenter()->audioVolume(), 0);
    // The own user is not prepared, yet the message still ends ann's turn: she is removed and no
    // didReadyPresenter follows for "me".
    broadcast(ready, Value::list({user("me"), true}));
    EXPECT_EQ(news(), u"didReadyPresenter:ann didRemoveReadyPresenter:ann"_s);
    // The two empty places look different: readyPresenter() returns an empty user, readySpeaker()
    // a null pointer. Callers have to test for the right one.
    EXPECT_TRUE(users->readyPresenter()->isEmpty());

    broadcast("readySpeaker", user("ann"));
    broadcast("readySpeaker", user("me"));
    EXPECT_EQ(news(), u"didReadySpeaker:ann didRemoveReadySpeaker:ann"_s);
    EXPECT_EQ(users->readySpeaker(), nullptr);
}

TEST_F(LiveRoomTest, letsAnAnnouncedSpeakerBeHeard)
{
    // A seminar volume of 0.0 counts as none and gives 0.25, while 0.8 is taken as it is. In the
    // second round ann is announced again although she already speaks.
    for (const double ofSeminar : {0.0, 0.8}) {
        LiveDefine::createWithObject(Value::record({{"defaultAudioVolume", ofSeminar}}));
        broadcast("readySpeaker", user("ann"));
        const auto announced = users->readySpeaker();
        EXPECT_EQ(announced->audioVolume(), 0);
        broadcast("addUser", user("ann"));
        // The announced object itself becomes the speaker; addUser does not put a new one in its
        // place, so pointers taken at the announcement stay valid.
        EXPECT_EQ(users->speaker(), announced);
        EXPECT_EQ(announced->audioVolume(), ofSeminar > 0 ? ofSeminar : 0.25);
    }
    EXPECT_EQ(users->readySpeaker(), nullptr);
}

TEST_F(LiveRoomTest, followsTheModesOfBoth)
{
    const auto change = [](const char* pid, bool mode) { return Value::record({{"pid", pid}, {"mode", mode}}); };
    users->setPresenter(status("ann"));
    users->setSpeaker(status("bob"));
    const auto presenter = users->presenter();
    const auto speaker = users->speaker();

    // These messages find their user by pid, whether presenter or speaker. setAway switches
    // isAVOffMode, setMute isAudioOffMode.
    broadcast("setAway", change("bob", true));
    broadcast("setMute", change("ann", true));
    broadcast("updateVideoOffMode", change("ann", true));
    EXPECT_TRUE(speaker->isAVOffMode());
    EXPECT_FALSE(presenter->isAVOffMode());
    EXPECT_TRUE(presenter->isAudioOffMode());
    EXPECT_FALSE(presenter->isVideoOffMode()) << "the presenter's camera has a message of its own";
    broadcast("setAway", change("bob", false));
    EXPECT_FALSE(speaker->isAVOffMode());

    // The presenter's own messages carry a list of pid and mode instead of a record, and they set
    // the room's flags as well as the user's.
    for (const char* method :
         {"updateAwayModeOfPresenter", "updateVideoOffModeOfPresenter", "updateAudioOffModeOfPresenter"})
        broadcast(method, Value::list({"ann", true}));
    EXPECT_TRUE(presenter->isAVOffMode() && presenter->isVideoOffMode());
    EXPECT_TRUE(room->disabledPresenterAV() && room->audioSeminarMode() && room->disabledPresenterAudio());
    // cid is a new object on which no mode was set; being away comes from the room's flag.
    users->setPresenter(status("cid"));
    EXPECT_TRUE(users->presenter()->isAVOffMode()) << "so it stays for the next one";
    // Switching off has to clear user and room together, or the flag would pass to the next
    // presenter again.
    broadcast("updateAwayModeOfPresenter", Value::list({"cid", false}));
    EXPECT_FALSE(users->presenter()->isAVOffMode() || room->disabledPresenterAV());
}

TEST_F(LiveRoomTest, isEmptyOnceTheSeminarIsBeingLeft)
{
    users->setPresenter(status("ann"));
    users->setSpeaker(status("bob"));
    // Drops the events of the two additions.
    news();
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(
        SeminarSDKNotificationNames::nWillDisconnectSeminar, {});
    // The announcement for everybody comes first, while both are still there; then the presenter
    // goes before the speaker.
    EXPECT_EQ(news(),
              u"willRemoveAllByDisconnect didPrepareRemovePresenter:ann didRemovePresenter "
              u"didPrepareRemoveSpeaker:bob didRemoveSpeaker"_s);
}

// The own user

TEST_F(LiveRoomTest, readsTheOwnRoleFromTheLogin)
{
    // A missing Value stands for a key that the login does not have, which is not the same as "0".
    struct Case {
        Value isAudience;
        Value isObserver;
        std::uint32_t role;
    };
    // A missing isAudience counts as audience: {{}, "1"} gives 272 just like {"1", "1"}. The
    // number 1 and the text "1" mean the same, and "0" gives 512.
    const Case cases[] = {
        {"1", "1", 272}, {1, {}, 256}, {"1", "0", 256}, {{}, "1", 272}, {{}, {}, 256}, {"0", {}, 512},
    };
    // All cases run on the same user, so each login must replace the role of the one before: the
    // fifth has neither key and still goes from 272 to 256.
    for (const Case& test : cases) {
        // An unknown key must not keep the rest of the login from being read.
        Value login = Value::record({{"publishId", "p"}, {"title", "unknown here"}});
        if (!test.isAudience.isMissing())
            login.set(u"isAudience"_s, test.isAudience);
        if (!test.isObserver.isMissing())
            login.set(u"isObserver"_s, test.isObserver);
        me->initData(login);
        EXPECT_EQ(me->role(), test.role) << test.isAudience.toText().toStdString();
        EXPECT_EQ(me->pid, u"p"_s);
    }
}

TEST_F(LiveRoomTest, presentsAsAHostAndSpeaksAsOneOfTheAudience)
{
    me->role.set(UserData::ROLE_ASSISTANT);
    users->setPresenter(status("ann"));
    users->setPresenter(status("me"));
    EXPECT_TRUE(me->isPresenter());
    // Presenting twice in a row must not make presenter the role to return to; afterwards the user
    // has to be an assistant again.
    users->setPresenter(status("me"));
    EXPECT_TRUE(me->isPresenter());
    users->setPresenter(status("ann"));
    EXPECT_TRUE(me->isAssistant());
    users->setPresenter(status("me"));
    // Leaving the place empty gives the old role back just as another presenter does.
    users->setPresenter(nullptr);
    EXPECT_TRUE(me->isAssistant());

    me->role.set(UserData::ROLE_AUDIENCE);
    me->reservedSpeaker = true;
    // The uid is the own one but the pid is not, and the pid decides.
    users->setSpeaker(RemoteUserStatusData::create(Value::record({{"uid", "Me"}, {"pid", "namesake"}})));
    EXPECT_TRUE(me->isAudience()) << "nobody goes on air for another of the same name";
    // Set again so that the next step does not depend on what the namesake's turn left of it.
    me->reservedSpeaker = true;
    users->setSpeaker(status("me"));
    EXPECT_TRUE(me->isSpeaker());
    // Starting to speak uses up the reservation.
    EXPECT_FALSE(me->reservedSpeaker);
    users->setSpeaker(nullptr);
    EXPECT_TRUE(me->isAudience());
}

TEST_F(LiveRoomTest, showsTheOwnCameraAtRandomWhenTheHostsWant)
{
    LiveDefine::createWithObject(Value::record());
    // Hands the event to the dispatcher as if a server's message had already been translated, so
    // no connection is needed.
    const auto order = [](const QString& type, const Value& pid = {}) {
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(make<RemoteEvent>(type, pid));
    };
    heard.listenTo<PropertyChangeEvent>(*me, {MyUserDataPropertyChangeEvent::DID_CHANGE_AUDIENCE_RANDOM_PLAY},
                                        [](const PropertyChangeEvent& event) { return event.newValue().toText(); });
    // The request and the list with the own pid make one "true" together, and the order to stop
    // makes one "false".
    order(RemoteEvent::REQUEST_PUBLISH_FOR_RANDOM_PLAY);
    me->randomPlayAdded({u"ann"_s, u"me"_s});
    order(RemoteEvent::REQUEST_UNPUBLISH_FOR_RANDOM_PLAY);
    EXPECT_EQ(news(), u"true false"_s);
    EXPECT_FALSE(me->reservedSpeaker);
    // The same order with the own pid also reserves the place of the speaker; without a pid, as
    // above, it does not.
    order(RemoteEvent::REQUEST_UNPUBLISH_FOR_RANDOM_PLAY, "me");
    EXPECT_TRUE(me->reservedSpeaker) << "stopped to speak next";

    // With this setting, neither the request nor the list with the own pid starts anything.
    LiveDefine::createWithObject(Value::record({{"disabledRandomPlay", "1"}}));
    order(RemoteEvent::REQUEST_PUBLISH_FOR_RANDOM_PLAY);
    me->randomPlayAdded({u"me"_s});
    EXPECT_EQ(news(), QString()) << "where this seminar shows nobody at random";
}

TEST_F(LiveRoomTest, knowsTheVariantsOfThePresentersStream)
{
    // The length reads 0 while nobody presents. It has to be set once the presenter is there, as
    // below.
    me->setPresentersMultiBitrateLength(3);
    EXPECT_EQ(me->presentersMultiBitrateLength(), 0);
    users->setPresenter(status("ann"));
    me->setPresentersMultiBitrateLength(3);
    EXPECT_EQ(me->presentersMultiBitrateLength(), 3);
}

}  // namespace
}  // namespace aulivo
