/*
 * Checks how members of the audience are spread over three slots. Remote events fill and clear the
 * slots, and the model's answers are written down as short marks, so that a list of them shows
 * which slot changed and in what order. The steps share one model and build on the occupancy left
 * by those before.
 */
#include "business/users/AudienceRandomComponentModel.h"

#include <gtest/gtest.h>

#include "business/users/AudienceRandomModelEvent.h"
#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/users/RemoteUserEventData.h"
#include "data/users/RemoteUserStatusData.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "support/Heard.h"

namespace aulivo {
namespace {

using Told = AudienceRandomModelEvent;

Value statuses(const QStringList& pids)
{
    auto list = Value::list();
    for (const QString& pid : pids)
        list.append(Value::record({{"uid", pid}, {"pid", pid}}));
    return list;
}

TEST(AudienceRandomComponentModel, hasThreeSlots)
{
    const auto model = AudienceRandomComponentModel::getInstance();
    testing::Heard heard;
    // The marks read: + or - for a slot filled or cleared, ! for a change of mode, then the index
    // and, if the event has user data, the pid. "+0a" puts a into slot 0.
    heard.listenTo<Told>(*model, {Told::ADD, Told::REMOVE, Told::DID_UPDATE_DISABLE_VIDEO_MODE}, [](const Told& event) {
        const QString sign = event.type() == Told::ADD ? u"+"_s : event.type() == Told::REMOVE ? u"-"_s : u"!"_s;
        return sign + QString::number(event.index()) + (event.userData() ? event.userData()->pid : QString());
    });
    const auto tell = [](const QString& type, const Value& value = {}) {
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(make<RemoteEvent>(type, value));
    };
    const auto add = [&](const char* pid) {
        const Value status = RemoteUserStatusData::create(Value::record({{"uid", pid}, {"pid", pid}}));
        tell(RemoteEvent::ADD_RANDOM_PLAY, Value::list({status}));
    };

    tell(RemoteEvent::UPDATE_AUDIENCE_FOR_RANDOM, statuses({"a", "b", "a", "c", "d"}));
    // The second a is skipped, as it has a slot. When d comes, all three are taken, so slot 0 is
    // cleared and given to d.
    EXPECT_EQ(heard.take(), (QStringList{"+0a", "+1b", "+2c", "-0", "+0d"}));
    add("b");
    EXPECT_EQ(heard.take(), QStringList());
    tell(RemoteEvent::REMOVE_RANDOM_PLAY, "b");
    tell(RemoteEvent::REMOVE_RANDOM_PLAY, "nobody");
    add("e");
    // Removing somebody without a slot is silent, and e gets the gap that b left in slot 1.
    EXPECT_EQ(heard.take(), (QStringList{"-1", "+1e"}));

    const auto away = make<RemoteUserEventData>();
    away->targetPid = "c";
    away->mode = true;
    tell(RemoteEvent::UPDATE_AV_OFF_MODE, away);
    EXPECT_EQ(heard.take(), QStringList("!2c"));
    EXPECT_TRUE(model->playList()[2]->isAVOffMode());

    tell(RemoteEvent::REMOVE_RANDOM_PLAY, "e");
    tell(RemoteEvent::STOP_RANDOM_PLAY);
    // The first mark belongs to e. Stopping then clears slots 0 and 2 and passes over slot 1,
    // which is empty by now.
    EXPECT_EQ(heard.take(), (QStringList{"-1", "-0", "-2"}));

    // The second round proves two things: f is no longer taken for present after the
    // disconnection, and the model still listens to events.
    for (int seminar = 0; seminar < 2; ++seminar) {
        add("f");
        EXPECT_EQ(heard.take(), QStringList("+0f"));
        NotificationCenter::getDefaultCenter()->postNotificationByNameObject(
            SeminarSDKNotificationNames::nDidDisconnectSeminar, {});
        model->dispatchAllData();
        EXPECT_EQ(heard.take(), QStringList()) << "the next seminar has an audience of its own";
    }
}

}  // namespace
}  // namespace aulivo
