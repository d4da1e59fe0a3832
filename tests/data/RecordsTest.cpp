/*
 * Checks the records that hold seminar state: how they read loosely typed values from the server,
 * which changes they announce and where they cut off oversized input. Events are collected as
 * texts in a Heard and compared as one list, so a surplus event fails a test just as a lacking one
 * does. Some records depend on shared state, such as the current OndemandDefine or the default
 * notification center, which has to be set up or used in the order shown.
 */
#include <gtest/gtest.h>

#include <QDateTime>

#include "data/ArrayCollection.h"
#include "data/BroadcastMessage.h"
#include "data/ComponentModel.h"
#include "data/LastLoginInformationUtils.h"
#include "data/LiveClientEventNames.h"
#include "data/LiveRemoteEventUtil.h"
#include "data/LiveRemoteRoomStatusData.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/polls/QuickEnqueteStatusData.h"
#include "data/recording/OndemandEventData.h"
#include "data/settings/OndemandDefine.h"
#include "data/users/RemoteUserStatusData.h"
#include "data/users/UserData.h"
#include "data/users/UserDataPropertyChangeEvent.h"
#include "runtime/object/Error.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

class PollEvent final : public EventClass<PollEvent> {
public:
    using EventClass::EventClass;
};

class Poll final : public ObservableRecord<PollEvent, ComponentModel> {
public:
    // Announced only if the value differs from the one held, which is 3 at the start.
    Property<int> index{*this, "index", Announce::Changes, 3};
    // Announced at each set, even if the value stays the same.
    Property<QString> question{*this, "question", Announce::EverySet};
};

TEST(ObservableRecord, announcesNewValuesWithItsOwnEvents)
{
    const auto poll = make<Poll>();
    testing::Heard heard;
    heard.listenTo<PollEvent>(*poll, {"index", "question"}, [&](const PollEvent& event) -> QString {
        // Adds the index held at that moment, which shows that a listener already finds the new
        // value in the record.
        return event.type() + u' ' + event.value().toText() + u' ' + QString::number(poll->index());
    });
    // Four steps give two events: 3 is the value held already, "4" is turned into the number 4,
    // the empty question is announced although nothing changed, and reset goes back to 3 silently.
    // The empty value leaves two blanks in "question  4".
    poll->index.set(3);
    poll->index.set("4");
    poll->question.set(QString());
    poll->index.reset();
    EXPECT_EQ(heard, QStringList({"index 4 4", "question  4"}));
    EXPECT_EQ(poll->index(), 3);
}

TEST(UserData, announcesOnlyRealChanges)
{
    const auto user = make<UserData>();
    testing::Heard heard;
    heard.listenTo<PropertyChangeEvent>(
        *user, {UserDataPropertyChangeEvent::DID_CHANGE_ROLE, UserDataPropertyChangeEvent::DID_CHANGE_AUDIO_VOLUME},
        testing::Heard::change);
    // A new user has this role already, so nothing is announced; the first event is the step from
    // 256 to 288.
    user->role.set(UserData::ROLE_AUDIENCE);
    user->role.set(UserData::ROLE_SPEAKER);
    user->audioVolume.set(0.5);
    EXPECT_EQ(heard, QStringList({"role=256>288", "audioVolume=0.25>0.5"}));
    // A speaker still passes as audience here, whereas the observer in the next test is not
    // audience by isAudience.
    EXPECT_TRUE(user->asAudience());
    EXPECT_TRUE(user->isSpeaker());
}

TEST(UserData, takesAStatusOrNamedFields)
{
    const auto user = make<UserData>();
    // Names such as "unknown" must not keep uid and role from being read.
    user->initData(Value::record({{"uid", "Ann"}, {"isEmpty", true}, {"unknown", 1}, {"role", 272}}));
    EXPECT_EQ(user->uid, u"Ann"_s);
    EXPECT_EQ(user->role(), UserData::ROLE_OBSERVER);
    EXPECT_FALSE(user->isAudience());
    user->initData(Value::record({{"uid", nullptr}, {"pid", "p"}}));
    EXPECT_TRUE(user->isEmpty());  // nobody is called "null"

    int announced = 0;
    user->addEventListener(UserDataPropertyChangeEvent::DID_CHANGE_AV_OFF_MODE, [&] { ++announced; });
    // One record of transcodeSettings, not wrapped in a list, still ends up as the first entry of
    // a list. The text "0" for away switches the mode on, so it isn't read as the number 0.
    const Value status =
        RemoteUserStatusData::create(Value::record({{"uid", "Bob"},
                                                    {"pid", "p"},
                                                    {"away", "0"},
                                                    {"fmleLength", 3},
                                                    {"transcodeSettings", Value::record({{"outputstream", "o"}})}}));
    user->initData(status);
    user->initData(status);  // starts over silently, so the same state is announced again
    EXPECT_EQ(announced, 2);
    EXPECT_TRUE(user->isAVOffMode());
    EXPECT_TRUE(user->isAssistant());
    EXPECT_EQ(user->transcodeSettings.at(0).outputStream(), u"o"_s);
    EXPECT_EQ(user->multiBitrateLength, 3);
}

TEST(RemoteRecords, holdNoMoreThanThereCanBe)
{
    // Sizes come from outside, so they are cut to fixed limits instead of being taken at their
    // word: 600,000 letters shrink to textLength, and the largest 32-bit number of streams to
    // encoderStreams.
    const Value user = Value::record({{"uid", QString(600'000, u'x')}, {"fmleLength", 2147483647}});
    const auto status = RemoteUserStatusData::create(user);
    EXPECT_EQ(status->uid.size(), limits::textLength);
    EXPECT_EQ(status->multiBitrateLength, limits::encoderStreams);

    // Of 10,000 answers fewer than 110 entries may be left.
    const Value answers = Value::list(std::vector<Value>(10'000, 1));
    EXPECT_LT(QuickEnqueteGraphData::create(answers)->source.size(), 110U);
    const Value poll = Value::record({{"number", 1}, {"isReceive", 1}, {"openedOpinion", 0}, {"questionLength", 1e9}});
    EXPECT_EQ(QuickEnqueteStatusData::create(poll)->questionLength, limits::pollNumbers);
}

TEST(BroadcastMessage, isForEverybodyUnlessItSaysOtherwise)
{
    EXPECT_EQ(BroadcastMessage::create(Value::record({{"method", "m"}})).to, BroadcastMessage::TO_ALL);
    // An empty receiver counts like a missing one.
    EXPECT_EQ(BroadcastMessage::create(Value::record({{"to", ""}})).to, BroadcastMessage::TO_ALL);
    EXPECT_EQ(BroadcastMessage::create(Value::record({{"to", 4}})).to, BroadcastMessage::TO_HOSTS);
}

Value roomStatus(int size)
{
    // Starts with false in each slot; the tests then fill those that matter to them. The size
    // stands for the server's age, as older ones send shorter lists.
    Value slots = Value::list();
    for (int i = 0; i < size; ++i)
        slots.append(false);
    return slots;
}

TEST(LiveRemoteRoomStatusData, readsListsOfOldAndNewServers)
{
    // With 17 slots the last index is 16, so slot 19 doesn't exist and there is no avatar.
    Value old = roomStatus(17);
    old.set(15, Value::list({"movie", 16, 2.5, true}));
    // Hours and minutes may lack their leading zeros. The zone at the end isn't applied: the
    // expected value is 9:05 in the local time of this machine.
    old.set(16, "9:5:0 2020/03/07 JST");
    const auto status = LiveRemoteRoomStatusData::create(old);
    EXPECT_EQ(status->presenterVideoAvatar, nullptr);
    EXPECT_TRUE(status->movieData->withPresenterVideo);
    EXPECT_EQ(status->standardTime->epochMs, QDateTime(QDate(2020, 3, 7), QTime(9, 5)).toMSecsSinceEpoch());

    Value fresh = roomStatus(20);
    // A text that is no time leaves standardTime without a value, and the rest of the record is
    // still read.
    fresh.set(16, "soon");
    fresh.set(17, true);
    fresh.set(19, Value::record({{"type", 2}, {"image", "i"}}));
    EXPECT_TRUE(LiveRemoteRoomStatusData::create(fresh)->audioSeminarMode);
    EXPECT_EQ(LiveRemoteRoomStatusData::create(fresh)->presenterVideoAvatar->type, 2);
    EXPECT_EQ(LiveRemoteRoomStatusData::create(fresh)->standardTime, std::nullopt);
    EXPECT_EQ(LiveRemoteRoomStatusData::create({}), nullptr);
}

TEST(LiveRemoteRoomStatusData, isRepeatedWhenOnlyTimeHasPassed)
{
    const auto statusWith = [](int slot, const Value& value) {
        Value slots = roomStatus(20);
        slots.set(15, Value::list({"movie", 16, 1000, true}));
        slots.set(16, "09:05:00 2020/03/07");
        // Written last, so that a test can also replace the movie and the time set just above.
        slots.set(slot, value);
        return LiveRemoteRoomStatusData::create(slots);
    };
    constexpr int unused = 6;
    const auto first = statusWith(unused, nullptr);
    // Slot 6 has no part in the comparison, so a new value there changes nothing.
    EXPECT_TRUE(statusWith(unused, 3)->isRepetitionOf(*first));
    // Movie and time may differ as well, here by another movie list and by a clock eight seconds
    // on.
    EXPECT_TRUE(statusWith(15, Value::list({"", 0, 0, false}))->isRepetitionOf(*first));
    EXPECT_TRUE(statusWith(16, "09:05:08 2020/03/07")->isRepetitionOf(*first));
    EXPECT_FALSE(statusWith(19, Value::record({{"type", 2}, {"image", ""}}))->isRepetitionOf(*first));
    // The sixteen slots that the lines above leave out. Each holds false in the first record, so a
    // 1 has to count as news. A slot that is missing from the comparison fails here under its own
    // number.
    for (const int slot : {0, 1, 2, 3, 4, 5, 7, 8, 9, 10, 11, 12, 13, 14, 17, 18})
        EXPECT_FALSE(statusWith(slot, 1)->isRepetitionOf(*first)) << slot;
}

TEST(LiveRemoteEventUtil, knowsEveryEventOrFails)
{
    EXPECT_EQ(LiveRemoteEventUtil::delayClassOf("addUser"), LiveRemoteEventUtil::TYPE_ARGUMENT_OPT_DELAY);
    EXPECT_EQ(LiveRemoteEventUtil::delayClassOf("willEndSeminar"), LiveRemoteEventUtil::TYPE_DELAY_ADJUST_PRESENTER);
    // An unknown name has to fail loudly; it gets no delay class by default.
    EXPECT_THROW(static_cast<void>(LiveRemoteEventUtil::delayClassOf("newEvent")), Error);
}

TEST(ComponentModel, endsWithTheSeminarOnce)
{
    class Model : public ComponentModel {
    public:
        void destroy() override
        {
            // Counted before the base class is called, so a second call of destroy would show even
            // if the base class ignored it.
            ++destroyed;
            ComponentModel::destroy();
        }
        int destroyed = 0;
    };
    const auto model = make<Model>();
    const auto center = NotificationCenter::getDefaultCenter();
    // The test never calls destroy itself: the base class has to react to the notification. The
    // second one must not reach the model again.
    center->postNotificationByNameObject(SeminarSDKNotificationNames::nDidDisconnectSeminar, {});
    center->postNotificationByNameObject(SeminarSDKNotificationNames::nDidDisconnectSeminar, {});
    EXPECT_EQ(model->destroyed, 1);
}

TEST(OndemandEventData, scalesItsTime)
{
    const auto timeWith = [](const Value& coefficient) {
        // The factor comes from the current OndemandDefine, so that has to be in place before the
        // event is made.
        OndemandDefine::createWithObject(Value::record({{"stretchCoefficient", coefficient}}));
        return make<OndemandEventData>(Value::list({101, 1000}))->eventTime();
    };
    EXPECT_EQ(timeWith(1.5), 1500);
    // 1000 times 0.3333 is 333.3, and the fraction is dropped.
    EXPECT_EQ(timeWith(0.3333), 333);
    EXPECT_EQ(timeWith("x"), 0);
    EXPECT_EQ(make<OndemandEventData>(Value::list({101}))->eventTime(), 0);
}

TEST(ArrayCollection, sharesItsSourceUntilEmptied)
{
    const Value source = Value::list({1});
    ArrayCollection collection(source);
    // Position 5 lies beyond the end of a list of one, so the item is added at index 1. It shows
    // up in source because both use the same list.
    collection.addItemAt(2, 5);
    EXPECT_EQ(source[1].toNumber(), 2);
    // Gives the collection an empty list of its own; the shared one keeps its two items.
    collection.removeAll();
    EXPECT_EQ(source.size(), 2);
    EXPECT_EQ(collection.getItemIndex(1), -1);
}

TEST(LastLoginInformationUtils, forgetsAfterHalfAMinute)
{
    const Value saved = LastLoginInformationUtils::getSaveData("Ann");
    // At exactly 30,000 ms the name is still known; one more millisecond and it is gone.
    letPass(30000);
    EXPECT_EQ(LastLoginInformationUtils::getLoginName(saved), u"Ann"_s);
    letPass(1);
    EXPECT_EQ(LastLoginInformationUtils::getLoginName(saved), std::nullopt);
}

TEST(LiveClientEventNames, keepTheirLettersAndBlanks)
{
    // The constant says 4 and its text says 5, and the text ends in a blank. Both are to stay, as
    // is the tab at the end of a name without a description.
    EXPECT_EQ(LiveClientEventNames::ERROR_4_FAILED_PROTOCOL_CHECK,
              u"ERROR_5_FAILED_PROTOCOL_CHECK\tE241 Failed to protocol-check to whiteboard server. "_s);
    EXPECT_EQ(LiveClientEventNames::SWITCH_UP_MULTIBITRATE, u"SWITCH_UP_MULTIBITRATE\t"_s);
}

}  // namespace
}  // namespace aulivo
