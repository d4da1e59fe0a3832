/*
 * Plays a seminar with a movie on local servers and checks what a member who joins it sees, hears
 * and reports. Scripts change the seminar, its center tells the member's control model, and the
 * video model opens, holds or drops its stream accordingly. The fixture sets up seminar, hosts and
 * member; a derived one compares the stream's position with the clock, to show that after outages
 * and late news the member is where the other viewers are. Time passes only through letPass and
 * waitFor, so the order of script lines and waits decides what the member can have heard.
 */
#include <gtest/gtest.h>

#include "business/chat/LiveTextChatStatusManager.h"
#include "business/video/LiveMovieControlModel.h"
#include "business/video/LiveMovieVideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "member/Member.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/time/Random.h"
#include "service/net/PlayedHosts.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;
using Told = VideoComponentModelEvent;

/// A member who watches the movie of a seminar.
class PlayedMovieTest : public ::testing::Test {
protected:
    // The script runs before the login, so the member finds the movie in the state it describes
    // instead of hearing it change. The listener is added before init(), so that an end told
    // during init() would be counted, too.
    void join(const char* script)
    {
        seminar.play("Anna presents");
        seminar.play(script);
        member.login();
        member.join("Maria");
        ASSERT_TRUE(waitFor([this] { return member.isInRoom(); }));
        model = LiveMovieVideoComponentModel::getInstance();
        heard.listenTo(*model, {Told::DID_PLAY_COMPLETE});
        model->init();
    }

    /// A status that the center of the played seminar wouldn't have by itself.
    void tell(const char* status)
    {
        // The status goes out as a bare broadcast and leaves the seminar's own movie as it was.
        // Member and center can thus be made to disagree until the member asks again.
        seminar.play(u"the center broadcasts {\"method\": \"changeMovieStatus\", \"result\": %1}"_s.arg(status));
    }

    static void reload()
    {
        LiveCore::getInstance()->dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS));
    }

    // A movie that pauses keeps its stream and its picture, so pausing() has to be asked as well.
    // The stream comes first in the condition because there is none while no movie is on.
    [[nodiscard]] bool shows() const
    {
        const auto stream = model->ns();
        return stream && stream->pictures()->picture() && !model->pausing();
    }
    [[nodiscard]] std::size_t notices()
    {
        return seminar.server().application("center").calls("noticeFinishPlayingMovie").size();
    }

    // The order of these members matters: hosts takes its port from the seminar and member is
    // built on it, so the seminar must be constructed first and destroyed after them.
    service::Seminar seminar;
    service::PlayedHosts hosts{seminar.server().port()};  // movies are looked for at the usual ports only
    testing::Member member{seminar};
    std::shared_ptr<LiveMovieVideoComponentModel> model;
    testing::Heard heard;
};

TEST_F(PlayedMovieTest, followsTheHosts)
{
    join("the movie plays");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    EXPECT_EQ(model->ns()->volume(), 0.5) << "as the seminar says";
    letPass(1000);

    seminar.play("the movie pauses");
    // shows() is false during a pause, so the held picture is asked for directly.
    ASSERT_TRUE(waitFor([this] { return model->pausing() && model->ns()->pictures()->picture(); }));
    const double position = model->ns()->time();
    EXPECT_GT(position, 0);
    letPass(300);
    // Exact equality is meant: a paused stream's time must not move at all in these 300 ms,
    // whereas after the pause it may only be the same or later.
    EXPECT_EQ(model->ns()->time(), position);

    seminar.play("the movie plays without the presenter");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    EXPECT_GE(model->ns()->time(), position);
    EXPECT_FALSE(LiveMovieControlModel::getInstance()->currentMovieData()->withPresenterVideo);

    seminar.play("the movie stops");
    EXPECT_TRUE(waitFor([this] { return !model->ns() && !model->userData(); }));
    EXPECT_FALSE(LiveServerConnectionManager::movie()->isConnected());
    seminar.play("the movie plays");
    EXPECT_TRUE(waitFor([this] { return shows(); }));
    EXPECT_TRUE(testing::Member::leave());
    EXPECT_FALSE(model->ns() || VideoPlayModeManager::movieVideoModel());
    EXPECT_FALSE(LiveServerConnectionManager::movie()->isConnected());
}

TEST_F(PlayedMovieTest, tellsOnceThatItHasBeenSeenToItsEnd)
{
    join("the movie plays");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    // Puts the movie at 119000, shortly before the 120000 that is told as its end below, so that
    // the stream runs out within the wait.
    tell(R"(["movie", 16, 119000, true])");
    bool isOver = false;
    // Other status events may follow the stop; with |= they can't reset the flag.
    model->addEventListener(StatusEvent::netStatus,
                            [&](StatusEvent& event) { isOver |= event.code() == u"NetStream.Play.Stop"; });
    ASSERT_TRUE(waitFor([&] { return isOver; }));
    letPass(1500);  // the sound that is left
    // The end of the stream alone must not count as the end of the movie. The member reports it
    // only after the center's status.
    EXPECT_EQ(heard, QStringList()) << "the center doesn't say so yet";
    // The two differ in their position, 120000 and 120001, so the second isn't a mere repetition.
    // Still there may be just one notice and one event.
    for (const char* status : {R"(["movie", 2, 120000, true])", R"(["movie", 2, 120001, true])"})
        tell(status);
    EXPECT_TRUE(waitFor([this] { return notices() == 1; }));
    EXPECT_FALSE(model->ns());
    // waitFor returns at the first notice; this gives a second one the time to arrive before the
    // count is checked again.
    letPass(100);
    EXPECT_EQ(heard, QStringList(Told::DID_PLAY_COMPLETE));
    EXPECT_EQ(notices(), 1);
}

TEST_F(PlayedMovieTest, tellsOnceThatItHasBeenSeenThoughSomebodyTurnsToItAtItsEnd)
{
    join("the movie plays");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    VideoPlayModeManager::getInstance()->setAppReceiveVideo(false);
    letPass(500);
    seminar.play("the movie ends");
    // The end must have been heard while the picture was switched off. Otherwise switching it on
    // would meet a movie that still plays, and the case would not be tested.
    ASSERT_TRUE(waitFor([] { return LiveMovieControlModel::getInstance()->status() == MoviePlayData::FINISHED; }));
    VideoPlayModeManager::getInstance()->setAppReceiveVideo(true);
    letPass(500);
    EXPECT_EQ(notices(), 1);
    EXPECT_EQ(heard, QStringList(Told::DID_PLAY_COMPLETE));
}

TEST_F(PlayedMovieTest, beginsAnewWhenItsPictureIsWantedAgain)
{
    join("the movie plays");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    const auto first = model->ns();
    VideoPlayModeManager::getInstance()->setAppReceiveVideo(false);
    VideoPlayModeManager::getInstance()->setAppReceiveVideo(true);
    EXPECT_TRUE(waitFor([&] { return model->ns() != first && shows(); })) << "it has gone on meanwhile";
}

TEST_F(PlayedMovieTest, isTriedAgainWhenItsServerRefusesAtFirst)
{
    // The fault is set before the member joins, so that the very first connection fails. Nothing
    // tells the member of the recovery later: the model has to try again by itself.
    seminar.play("the movie hangs up at connect");
    join("the movie plays");
    letPass(500);
    EXPECT_FALSE(model->ns());
    seminar.play("the movie recovers");
    EXPECT_TRUE(waitFor([this] { return shows(); }));
}

/// The movie's server is away for a while.
struct MovieOutage {
    const char* fault;
    double seconds;
    double mendedWithin;  ///< seconds after its end
};

// GoogleTest finds this by argument-dependent lookup and uses it to name the parameter in its
// output, instead of printing its bytes.
void PrintTo(const MovieOutage& outage, std::ostream* out)
{
    *out << outage.fault << ", " << outage.seconds << " s";
}

class PlayedMovieInTime : public PlayedMovieTest {
protected:
    // Where the others are in the movie, in seconds. If it began at 40'000 ms and the clock says
    // 52'500, they are at 12.5.
    [[nodiscard]] double second() const { return (Schedule::instance().now() - beganAtMs) / 1000; }
    // A picture alone isn't enough: the stream must be ready and less than 2.5 seconds ahead of or
    // behind the others.
    [[nodiscard]] bool isWithTheOthers() const
    {
        constexpr double tolerance = 2.5;
        return shows() && model->ns()->isReady() && std::abs(model->ns()->time() - second()) < tolerance;
    }
    // The clock's time at which the movie was, or would have been, at its beginning. A test has to
    // set it before it calls isWithTheOthers().
    double beganAtMs = 0;
};

class PlayedMovieOutage : public PlayedMovieInTime, public ::testing::WithParamInterface<MovieOutage> {};

TEST_P(PlayedMovieOutage, leavesItWhereTheOthersAre)
{
    join("the movie plays");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    // Counts back from the present position: at 3 seconds and a clock of 50'000 ms the beginning
    // was at 47'000. It is taken before the fault, while the movie still runs undisturbed.
    beganAtMs = Schedule::instance().now() - 1000 * LiveMovieControlModel::getInstance()->position();
    const QString fault = QString::fromLatin1(GetParam().fault);
    // The first line spoils new connections, the second the present one. In this order an attempt
    // to reconnect at once already meets the fault.
    seminar.play(u"the movie %1 at connect\nthe movie %1"_s.arg(fault));
    letPass(1000 * GetParam().seconds);
    seminar.play("the movie recovers");
    EXPECT_TRUE(waitFor([this] { return isWithTheOthers(); }, 1000 * GetParam().mendedWithin));
    // A stream may be in the right place for a moment and then fall behind or break off, so it is
    // looked at again.
    letPass(5000);
    EXPECT_TRUE(isWithTheOthers()) << "a while later";
}

// With 0 seconds just the present connection is lost and the next can succeed. Outages of 10 and
// of 60 seconds get the same 12 seconds to mend, so attempts must not become ever rarer the longer
// a server is away.
constexpr MovieOutage outages[] = {
    {"hangs up", 0, 3},     {"hangs up", 1, 4},       {"hangs up", 10, 12},     {"hangs up", 60, 12},
    {"falls silent", 5, 5}, {"falls silent", 20, 12}, {"falls silent", 60, 12},
};

INSTANTIATE_TEST_SUITE_P(Servers, PlayedMovieOutage, ::testing::ValuesIn(outages));

TEST_F(PlayedMovieInTime, isJoinedWhereTheOthersAreWhenItsBeginningIsHeardLate)
{
    join("the movie plays");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    seminar.play("the movie stops");
    ASSERT_TRUE(waitFor([this] { return !model->ns(); }));
    // The center has to fall silent before the movie starts. The start is then heard about 25
    // seconds late, and the member must join at about that position instead of at the beginning.
    seminar.play("the center falls silent\nthe movie plays");
    beganAtMs = Schedule::instance().now();
    letPass(25'000);
    seminar.play("the center recovers");
    EXPECT_TRUE(waitFor([this] { return isWithTheOthers(); }));
}

/// What was held up is repeated ever later, on each connection at its own time.
struct HeldUpNews {
    // For so long no host can be reached, and center, relay and whiteboard are silent.
    double secondsWithoutNetwork;
    // For so long the center alone stays silent after the rest is back. With 6 and 5 the start is
    // heard some 11 seconds late.
    double secondsUntilRepeated;
};

void PrintTo(const HeldUpNews& news, std::ostream* out)
{
    *out << news.secondsWithoutNetwork << " s without network, " << news.secondsUntilRepeated << " s until repeated";
}

class PlayedMovieHeardLate : public PlayedMovieInTime, public ::testing::WithParamInterface<HeldUpNews> {};

TEST_P(PlayedMovieHeardLate, isJoinedWhereTheOthersAre)
{
    join("the movie plays");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    seminar.play("the movie stops");
    ASSERT_TRUE(waitFor([this] { return !model->ns(); }));
    // Silence stops the connections that exist; this also keeps the member from making new ones.
    hosts.areAllUnreachable = true;
    seminar.play("the center falls silent\nthe relay falls silent\nthe whiteboard falls silent\nthe movie plays");
    beganAtMs = Schedule::instance().now();
    letPass(1000 * GetParam().secondsWithoutNetwork);
    hosts.areAllUnreachable = false;
    seminar.play("the relay recovers\nthe whiteboard recovers");
    letPass(1000 * GetParam().secondsUntilRepeated);
    seminar.play("the center recovers");
    EXPECT_TRUE(waitFor([this] { return isWithTheOthers(); }));
}

INSTANTIATE_TEST_SUITE_P(Outages, PlayedMovieHeardLate,
                         ::testing::Values(HeldUpNews{4, 0}, HeldUpNews{6, 5}, HeldUpNews{12, 0}));

TEST_F(PlayedMovieInTime, goesOnWhereTheOthersAreWhenOnlyItWasToBeSeen)
{
    // With the presenter away, the movie is all that the member receives, so its silence is the
    // only sign of the outage in what is played.
    join("the movie plays\nAnna goes away");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    letPass(30'000);
    const char* const servers[] = {"center", "relay", "whiteboard", "movie"};
    for (const char* name : servers)
        seminar.play(u"the %1 falls silent"_s.arg(name));
    hosts.areAllUnreachable = true;
    // The pause is over at once, so the movie loses no time by it. The member hears of neither,
    // and the position in its control model, which the next line counts back from, still holds.
    seminar.play("the movie pauses\nthe movie plays");
    beganAtMs = Schedule::instance().now() - 1000 * LiveMovieControlModel::getInstance()->position();
    letPass(4000);
    hosts.areAllUnreachable = false;
    for (const char* name : servers)
        seminar.play(u"the %1 recovers"_s.arg(name));
    EXPECT_TRUE(waitFor([this] { return isWithTheOthers(); }));
    letPass(5000);
    EXPECT_TRUE(isWithTheOthers()) << "a while later";
}

TEST_F(PlayedMovieInTime, isJoinedWhereTheOthersAreThoughNobodyElseWasToBeHeard)
{
    join("Anna stops presenting");
    // A quiet time before the outage: with no presenter and no movie, the member can't tell from
    // missing pictures or sound that the network has gone.
    letPass(12'000);
    const char* const servers[] = {"center", "relay", "whiteboard"};
    for (const char* name : servers)
        seminar.play(u"the %1 falls silent"_s.arg(name));
    hosts.areAllUnreachable = true;
    seminar.play("the movie plays");
    beganAtMs = Schedule::instance().now();
    letPass(4000);
    hosts.areAllUnreachable = false;
    for (const char* name : servers)
        seminar.play(u"the %1 recovers"_s.arg(name));
    EXPECT_TRUE(waitFor([this] { return isWithTheOthers(); }, 12'000));
}

/// Silence may have been an outage.
TEST_F(PlayedMovieInTime, isAskedForByEachAtATimeOfTheirOwnWhereNobodyWasToBeHeard)
{
    // Fixes the random part of the delay before the member asks, so that the question falls after
    // the first picture and within the 10 seconds waited for it. The source is shared by the whole
    // program and therefore put back at the end.
    random::setSource([] { return 0.5; });
    join("Anna stops presenting");
    const auto questions = [this] { return seminar.server().application("center").calls("getCurrentMovieStatus"); };
    std::size_t asked = 0;
    // Two ways in which nobody is to be heard: there is no presenter, or the presenter is away.
    // Each round adds one question, so the counts expected are 1 and then 2.
    for (const char* quiet : {"Anna stops presenting", "Anna presents\nAnna goes away"}) {
        SCOPED_TRACE(quiet);
        seminar.play(quiet);
        letPass(30'000);
        seminar.play("the movie plays");
        ASSERT_TRUE(waitFor([this] { return shows(); }));
        EXPECT_EQ(questions().size(), asked);
        letPass(10'000);
        EXPECT_EQ(questions().size(), ++asked);
        seminar.play("the movie stops");
    }
    random::setSource({});
}

TEST_F(PlayedMovieInTime, isNotAskedForOnceItHasStopped)
{
    random::setSource([] { return 0.5; });
    join("Anna stops presenting");
    letPass(30'000);
    seminar.play("the movie plays");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    seminar.play("the movie stops");
    // The same 10 seconds in which the test above sees a question. The stop comes first and must
    // cancel it.
    letPass(10'000);
    EXPECT_EQ(seminar.server().application("center").calls("getCurrentMovieStatus").size(), 0U);
    random::setSource({});
}

/// Each change of the room tells of the movie, too.
TEST_F(PlayedMovieInTime, staysWithTheOthersWhenTheRoomChanges)
{
    join("the movie plays");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    beganAtMs = Schedule::instance().now() - 1000 * LiveMovieControlModel::getInstance()->position();
    const auto stream = model->ns();
    // The news of the chat also carries the movie's status and is heard 8 seconds late. If its
    // position were taken as the present one, the member would be set back by far more than the
    // 2.5 seconds allowed.
    seminar.play("the center falls silent\nthe chat is false");
    letPass(8000);
    seminar.play("the center recovers");
    ASSERT_TRUE(waitFor([] { return !LiveTextChatStatusManager::getInstance()->permitted(); }));
    EXPECT_TRUE(isWithTheOthers()) << "though it was heard late";
    seminar.play("the chat is true");
    ASSERT_TRUE(waitFor([] { return LiveTextChatStatusManager::getInstance()->permitted(); }));
    letPass(2000);
    EXPECT_TRUE(isWithTheOthers());
    EXPECT_EQ(model->ns(), stream) << "its picture isn't broken off";
}

/// One that is enough for it, most of the time.
TEST_F(PlayedMovieInTime, comesAndGoesOnOverALineThatFalters)
{
    join("Anna goes away");
    hosts.asked.clear();
    // Each link accepted from here on gets a mere 400 bytes per second, so the movie's connection
    // has to be made over a line that hardly carries anything.
    seminar.server().onAccept = [](service::Link& link) { link.setBytesPerSecond(400); };  // others take the rest
    seminar.play("the movie plays");
    beganAtMs = Schedule::instance().now();
    EXPECT_TRUE(waitFor([] { return LiveServerConnectionManager::movie()->isConnected(); }, 15'000))
        << "something still came";
    seminar.play("the movie slows down to 1300 kbit/s");
    letPass(30'000);
    EXPECT_TRUE(isWithTheOthers());

    // Starves a stream that was in place already. The wait below then lets it fill up again before
    // the silence is measured.
    seminar.play("the movie slows down to 10 kbit/s");
    letPass(14'000);
    seminar.play("the movie slows down to 1300 kbit/s");
    ASSERT_TRUE(waitFor([this] { return model->ns()->isReady(); }));
    // Adds 100 ms for each of 400 samples at which the stream isn't ready. Below 500 means that at
    // most four of them may be silent.
    int silentMs = 0;
    for (int ms = 0; ms < 40'000; ms += 100) {
        letPass(100);
        silentMs += model->ns()->isReady() ? 0 : 100;
    }
    EXPECT_LT(silentMs, 500) << "broken off again";
    EXPECT_TRUE(isWithTheOthers());
}

/// The center was asked for another stream, which has gone.
TEST_F(PlayedMovieTest, goesOnWhenTheAnswerToAReloadComesLate)
{
    join("the movie plays");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    const testing::Heard answers(*LiveMovieControlModel::getInstance(), {LiveMovieStatusEvent::DID_SUCCESS_GET_STATUS});
    seminar.play("the center falls silent");
    reload();
    const auto lost = model->ns();
    // Cuts the connection from the server's side while the question is still unanswered, so the
    // answer will belong to a stream that has been replaced.
    seminar.server().application("movie").clients().back()->close();
    ASSERT_TRUE(waitFor([&] { return model->ns() != lost && shows(); }));
    const auto present = model->ns();
    seminar.play("the center recovers");
    // The answer must have arrived before the streams are compared; otherwise the comparison would
    // hold without having tested anything.
    EXPECT_TRUE(waitFor([&] { return answers.size() == 1; }));
    EXPECT_EQ(model->ns(), present);
}

/// As after a moment without network: a broadcast isn't repeated.
TEST_F(PlayedMovieTest, catchesUpWithAReloadWhenNewsWereLost)
{
    using Status = LiveMovieStatusEvent;
    join("the movie plays");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    const testing::Heard news(*LiveMovieControlModel::getInstance(),
                              {Status::DID_START_MOVIE, Status::DID_PAUSE_MOVIE, Status::DID_TERMINATE_MOVIE});
    // The member believes that the movie has stopped, while it still plays at the center. The
    // reload asks there and has to start it again.
    tell(R"(["movie", 0, 0, true])");
    ASSERT_TRUE(waitFor([this] { return !model->ns(); }));
    reload();
    EXPECT_TRUE(waitFor([this] { return shows(); }));
    EXPECT_EQ(news.last(), Status::DID_START_MOVIE);

    seminar.play("the movie stops");
    ASSERT_TRUE(waitFor([this] { return !model->ns(); }));
    // The reverse: the member is told of a movie which has stopped at the center, and the reload
    // has to end it.
    tell(R"(["movie", 16, 1000, true])");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    reload();
    EXPECT_TRUE(waitFor([&] { return news.last() == Status::DID_TERMINATE_MOVIE; }));
    EXPECT_FALSE(model->ns());

    seminar.play("the movie plays\nthe movie pauses");
    ASSERT_TRUE(waitFor([this] { return model->pausing(); }));
    seminar.server().application("movie").clients().back()->close();
    ASSERT_TRUE(waitFor([] { return !LiveServerConnectionManager::movie()->isConnected(); }));
    // Taken once the connection is gone and before the reload, so that a different stream
    // afterwards is one made since.
    const auto lost = model->ns();
    reload();
    EXPECT_TRUE(waitFor([&] { return model->ns() != lost && model->pausing(); })) << "a held picture comes back, too";
}

}  // namespace
}  // namespace aulivo
