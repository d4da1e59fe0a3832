/*
 * Joins and leaves 200 seminars in a row, most of them disturbed by a random fault, and checks
 * that neither objects nor resources pile up. Each round plays a fault into the scripted server,
 * logs in, joins, perhaps takes part, leaves and then heals the server for the next round. Weak
 * pointers collected on the way show at the end whether the cores and connections were released.
 * Usage is compared between round 100 and round 200, so that one-time allocations of the first
 * rounds do not count.
 */
#include <random>

#include "business/sharing/LiveDesktopSharingVideoComponentModel.h"
#include "business/video/LiveMovieVideoComponentModel.h"
#include "business/video/LivePresenterVideoComponentModel.h"
#include "business/video/LiveSpeakerVideoComponentModel.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/PlayedSeminarTest.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "net/LiveServerConnectionManager.h"
#include "service/net/PlayedHosts.h"
#include "support/Usage.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::Member;
using testing::waitFor;

class ManySeminarsTest : public testing::PlayedSeminarTest {
protected:
    QString oneOf(const QStringList& all) { return all[static_cast<int>(random() % all.size())]; }

    /// A sentence for the seminar's script.
    QString oneFault()
    {
        // The % marks where the fault goes: "the center % play" becomes "the center hangs up at
        // play", or "the center refuses play with NO", as a refusal also needs an answer.
        static const QStringList steps = {
            "the probe % connect",
            "the center % connect",
            "the center % createStream",
            "the center % play",
            "the center % getProhibitChatList",
            "the center % getOpinionaireStatus",
            "the center % getRoomStatus",
            "the center % getSpeaker",
            "the center % getPresentationChairman",
            "the whiteboard % connect",
            "the whiteboard % createStream",
            "the relay % connect",
        };
        const QString step = oneOf(steps);
        const QString fault = oneOf({"falls silent at", "slows down at", "hangs up at", "refuses"});
        return QString(step).replace(u'%', fault) + (fault == u"refuses" ? u" with NO"_s : QString());
    }

    /// Somebody waits a while for the join to come to its end, or leaves in its midst.
    void waitWithLittlePatience()
    {
        // Patience runs from 0 to 2,999 ms. One member in four is hasty and leaves after 0 to 8
        // pieces of news, so that leaving is tried at different stages of a join. Both outcomes
        // are fine, hence the ignored result.
        const double patienceMs = random() % 3000;
        const bool isHasty = random() % 4 == 0;
        const qsizetype step = random() % newsOfAJoin;
        (void)waitFor([&] { return member.isInRoom() || (isHasty && member.news().size() >= step); }, patienceMs);
    }

    /// Somebody watches all that there is to see, and is called to speak.
    void takePart()
    {
        using Seat = std::shared_ptr<VideoComponentModel>;
        const std::vector<Seat> seats = {
            make<LivePresenterVideoComponentModel>(), make<LiveSpeakerVideoComponentModel>(),
            LiveDesktopSharingVideoComponentModel::getInstance(), LiveMovieVideoComponentModel::getInstance()};
        const auto plays = [](const Seat& seat) { return seat->ns() != nullptr; };
        // The presenter's camera and the desktop play from the script begun before the first
        // round; the speaker's seat and the movie wait for the lines played next.
        EXPECT_TRUE(waitFor([&] { return plays(seats[0]) && plays(seats[2]); }));
        // The uid is quoted because names such as "Member 10" contain a space.
        seminar.play(u"\"%1\" speaks\nthe movie plays"_s.arg(MyUserData::getInstance()->uid));
        EXPECT_TRUE(waitFor([&] { return plays(seats[3]) && LiveServerConnectionManager::streaming()->isConnected(); }))
            << "no movie, or not called to speak";
    }

    static bool isOnAir()
    {
        return std::ranges::any_of(
            std::array{ConnectionType::STREAMING, ConnectionType::FMLE_MANAGER, ConnectionType::MOVIE},
            [](std::uint32_t id) { return LiveServerConnectionManager::getInstanceOf(id)->isConnected(); });
    }

    // The number of news items in an undisturbed join. Smooth rounds check it, so a change in the
    // join sequence shows up there first.
    static constexpr qsizetype newsOfAJoin = 9;

    service::PlayedHosts hosts{seminar.server().port()};  // clients look for movies on a port of their own
    std::mt19937 random{2027};                            // the same faults each time
};

TEST_F(ManySeminarsTest, leaveNothingBehind)
{
    seminar.server().setKeepsHistory(false);
    seminar.play("Anna shares a desktop beside the camera");
    constexpr int seminars = 200;
    constexpr int warmUp = 100;
    // Weak pointers, so that the list itself does not keep anything alive.
    std::vector<std::weak_ptr<Object>> ended;
    std::optional<testing::Usage> before;
    for (int i = 1; i <= seminars; ++i) {
        // Every tenth round runs without a fault and must succeed in full, which proves that the
        // disturbed rounds before it did no lasting harm.
        const bool isSmooth = i % 10 == 0;
        const QString fault = isSmooth ? QString() : oneFault();
        seminar.play(fault);
        SCOPED_TRACE(::testing::Message() << "seminar " << i << ": " << fault.toStdString());
        seminar.settings().set("protocolList",
                               Value::list({Value::record({{"protocol", random() % 4 == 0 ? "rtmpt" : "rtmp"},
                                                           {"port", seminar.server().port()}})}));
        member.login();
        // Nobody may be left over from the previous seminar between login and join.
        EXPECT_FALSE(UserList::getInstance()->isPresentPresenter());
        member.join(u"Member %1"_s.arg(i));
        if (isSmooth) {
            ASSERT_TRUE(waitFor([this] { return member.isInRoom(); }));
            EXPECT_EQ(member.news().size(), newsOfAJoin) << member.news().join(u' ').toStdString();
            EXPECT_EQ(UserList::getInstance()->presenter()->uid, u"Anna"_s);
            takePart();
        } else {
            waitWithLittlePatience();
        }
        // Collected before leave(), while both still belong to this seminar.
        ended.emplace_back(LiveCore::getInstance());
        ended.emplace_back(LiveServerConnectionManager::center()->connectionProxy());
        ASSERT_TRUE(Member::leave());
        EXPECT_FALSE(LiveRoomDataManager::getInstance()->logined());
        EXPECT_FALSE(isOnAir());
        if (isSmooth)
            seminar.play("the speaker stops\nthe movie stops");
        // All four servers are healed, whichever of them the fault had hit.
        for (const char* name : {"probe", "center", "whiteboard", "relay"})
            seminar.play(u"the %1 recovers"_s.arg(name));

        // Waiting before both measurements makes them comparable, as each is taken after the same
        // period of quiet.
        if (i == warmUp || i == seminars)
            letPass(300'000);  // probes may stay open for some minutes
        if (i == warmUp)
            before.emplace();
    }
    before->expectNoGrowth(1'000'000);  // closing sockets keep timers for half a minute of true time
    // The last core has to go as well before all 400 pointers can be expected to have expired.
    LiveCore::getInstance()->destroy();
    EXPECT_TRUE(std::ranges::all_of(ended, [](const auto& object) { return object.expired(); }));
}

}  // namespace
}  // namespace aulivo
