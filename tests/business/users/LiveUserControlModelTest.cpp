/*
 * Checks what the user control model orders from the server and what it makes of the answers.
 * Orders on the user's own modes take effect when the server has agreed, so the tests wait for the
 * user data to change. The list of those who can present is kept up to date from scenes and from
 * the encoder's key, and leaving is tested for ending just once.
 */
#include "business/users/LiveUserControlModel.h"

#include "business/users/LiveReadyChangePresenterVideoSourceEvent.h"
#include "business/users/LiveUserDisconnectResultEvent.h"
#include "business/users/LiveVideoResourceRequestResultEvent.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/PlayedSeminarTest.h"
#include "foundation/users/MyUserData.h"
#include "host/Host.h"
#include "media/LocalMobileCameraManager.h"

namespace aulivo {
namespace {

using testing::Heard;
using testing::letPass;
using testing::waitFor;
using Sources = LiveVideoResourceRequestResultEvent;

class LiveUserControlModelTest : public testing::PlayedSeminarTest {
protected:
    // An encoder is noted by its pid, a person by the uid, so that both can stand in one list.
    static QString namesOf(const Sources& event)
    {
        QStringList names;
        for (const auto& source : event.sources()->data)
            names.append(source.isFmle ? source.pid : source.uid);
        return names.join(' ');
    }
};

TEST_F(LiveUserControlModelTest, takesWhatTheServerSaysOfTheOwnModes)
{
    ASSERT_TRUE(joins());
    const auto me = MyUserData::getInstance();
    LocalMobileCameraManager::changeVideoOffMode(true);
    EXPECT_FALSE(me->isVideoOffMode()) << "not before the server has agreed";
    EXPECT_TRUE(waitFor([&] { return me->isVideoOffMode(); }));

    const auto users = LiveUserControlModel::getInstance();
    // The model's orders take the same way as the camera's above: the test waits for the mode to
    // show in the user data. Video is switched back before the user goes away, since
    // isVideoOffMode() was still true.
    users->orderChangeMicMute(LiveUserControlModel::Order(me->pid, true));
    EXPECT_TRUE(waitFor([&] { return me->isAudioOffMode(); }));
    users->orderChangeVideoOffMode(LiveUserControlModel::Order(me->pid, false));
    EXPECT_TRUE(waitFor([&] { return !me->isVideoOffMode(); }));
    users->orderChangeAway(LiveUserControlModel::Order(me->pid, true));
    EXPECT_TRUE(waitFor([&] { return me->isAVOffMode(); }));
    EXPECT_TRUE(testing::Member::leave());
}

TEST_F(LiveUserControlModelTest, keepsTheListOfWhoCanPresent)
{
    testing::Host host(seminar.gateway().address());
    ASSERT_TRUE(host.joins("Me"));
    const auto users = LiveUserControlModel::getInstance();
    Heard heard;
    heard.listenTo<Sources>(*users, {Sources::DID_ACCEPT}, &LiveUserControlModelTest::namesOf);
    // Waits for some news, then wants it to be exactly one list with these names. take() empties
    // heard, so the next call looks at later news.
    const auto hears = [&](const char* names) {
        return waitFor([&] { return !heard.isEmpty(); }) && heard.take() == QStringList(names);
    };
    users->requestVideoSources();
    EXPECT_TRUE(hears("Anna Me"));
    // The list was requested once. From here on it comes by itself whenever somebody is added or
    // goes.
    seminar.play("Carl hosts");
    EXPECT_TRUE(hears("Anna Me Carl"));
    const auto encoder = [](const char* key) { LiveRoomDataManager::getInstance()->fmleOriginKey.set(key); };
    encoder("studio1");
    EXPECT_TRUE(hears("Anna Me Carl studio1"));
    encoder("studio2");
    EXPECT_EQ(heard.take(), QStringList()) << "one encoder instead of another is no news";
    // An empty key takes the encoder off the list, and the departure then shortens it again. Both
    // lists are waited for before take(), which would otherwise catch the first alone.
    encoder("");
    seminar.play("Carl leaves");
    EXPECT_TRUE(waitFor([&] { return heard.size() == 2; }));
    EXPECT_EQ(heard.take(), (QStringList{"Anna Me Carl", "Anna Me"}));
    EXPECT_TRUE(testing::Member::leave());
}

TEST_F(LiveUserControlModelTest, leavesOnce)
{
    ASSERT_TRUE(joins());
    const auto users = LiveUserControlModel::getInstance();
    const Heard heard(*users, {LiveUserDisconnectResultEvent::DID_COMPLETE_DISCONNECT_SEMINAR});
    users->orderExit();
    // The second order falls into an exit that is under way and must not lead to a second
    // completion.
    users->orderExit();
    EXPECT_TRUE(waitFor([&] { return !heard.isEmpty() && connected() == nobody; }));
    // Gives a second event the chance to arrive before the events are counted.
    letPass(0);
    EXPECT_EQ(heard.size(), 1);
    // The model ends with its seminar, so the next call makes a new one; users still holds the
    // old.
    EXPECT_NE(LiveUserControlModel::getInstance(), users);
}

}  // namespace
}  // namespace aulivo
