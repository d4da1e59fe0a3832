/*
 * Tests how recordings are watched, at a real nginx and at the played server with several customs.
 * Viewers enter, pause, seek and lose their line, and each keeps a complaint if something went
 * wrong; a test mostly drives them and finally expects the complaints to be empty. Most films come
 * from one shared ClockFilm. Restless users act by seeded random numbers, so that a run can be
 * repeated.
 */
#include <gtest/gtest.h>

#include <random>

#include "interop/ClockFilm.h"
#include "interop/NginxServer.h"
#include "interop/Viewer.h"
#include "service/rtmp/RtmpServer.h"
#include "support/MachineTime.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::ClockFilm;
using testing::letPass;
using testing::Viewer;
using testing::waitFor;

// Made at the first call and kept until the program ends: making it runs ffmpeg twice, and the
// servers read from its folder.
const ClockFilm& film()
{
    static const ClockFilm film;
    return film;
}

/// Whoever has come to his place, or has reason to complain.
bool areServed(const std::vector<std::shared_ptr<Viewer>>& viewers)
{
    // A complaint ends the wait as well, so true doesn't mean that all went well. Whoever calls
    // this still has to look at the complaints.
    return waitFor([&] {
        return std::ranges::all_of(
            viewers, [](const auto& viewer) { return viewer->isThere() || !viewer->complaint().isEmpty(); });
    });
}

/// Does one thing after the other, with little or much time between.
class Restless {
public:
    // The seed fixes the sequence of choices. leastPauseMs is added to the pause after each action
    // except a lost line.
    Restless(std::shared_ptr<Viewer> viewer, unsigned seed, int leastPauseMs)
        : _viewer(std::move(viewer)), _random(seed), _leastPauseMs(leastPauseMs)
    {
    }

    void act()
    {
        // After a complaint the viewer is left alone, so that the first failure is what the test
        // reports.
        if (Schedule::instance().now() < _nextMs || !_viewer->complaint().isEmpty())
            return;
        // Beyond 45 s a seek is forced, to at most 40, which keeps the viewer off the end of the
        // 60 s film. Otherwise 0 to 2 seek, 3 changes the buffer, 4 to 6 pause or resume, and 7
        // loses the line.
        const int choice = _viewer->second() > 45 ? 0 : upTo(7);
        if (choice <= 2)
            _viewer->seek(upTo(40));
        else if (choice == 7)
            return loseLine(1 + upTo(6));
        else if (choice == 3)
            _viewer->setBufferTime(upTo(20) / 10.0);
        else if (_viewer->isPaused())
            _viewer->resume();
        else
            _viewer->pause();
        // One time in three the pause is up to 6 s, else up to half a second. With a least pause
        // of 8000 it lies between 8000 and 14,000 ms.
        _nextMs = Schedule::instance().now() + _leastPauseMs + (upTo(2) == 0 ? upTo(6000) : upTo(500));
    }

private:
    /// Who goes elsewhere before all has come that is stuck is thrown out by some servers, and comes in again.
    void loseLine(int seconds)
    {
        // A line lost for 2 s thus keeps the user still for 5000 ms. This replaces the usual
        // pause, which is why act() returns at once.
        constexpr double untilAllHasComeMs = 3000;
        _viewer->loseLine(seconds);
        _nextMs = Schedule::instance().now() + seconds * 1000 + untilAllHasComeMs;
    }
    // Both ends are included: upTo(7) has eight results.
    int upTo(int most) { return std::uniform_int_distribution(0, most)(_random); }

    std::shared_ptr<Viewer> _viewer;
    std::mt19937 _random;
    int _leastPauseMs;
    double _nextMs = 0;
};

/// What they are shown is always the place that they want, and comes when it is due.
void goToAndFro(const std::vector<std::shared_ptr<Viewer>>& viewers, double seconds, int leastPauseMs = 0)
{
    // The place in the list serves as seed, so the viewers act differently from each other but
    // alike in each run.
    std::vector<Restless> users;
    for (const auto& viewer : viewers) {
        ASSERT_TRUE(viewer->arrives());
        viewer->enter(30);
        users.emplace_back(viewer, users.size(), leastPauseMs);
    }
    // Users get their turn every 50 ms, and act() itself decides whether one is due.
    for (const double endMs = Schedule::instance().now() + seconds * 1000; Schedule::instance().now() < endMs;) {
        letPass(50);
        for (auto& user : users)
            user.act();
    }
    for (const auto& viewer : viewers)
        EXPECT_EQ(viewer->complaint(), QString());
}

/// Recordings of a server whose customs are not ours.
class RecordingAtNginx : public ::testing::Test {
protected:
    void SetUp() override { ASSERT_TRUE(nginx.begins()) << nginx.output().toStdString(); }

    testing::MachineTime time;
    // The first test to get here has the film made before nginx starts.
    testing::NginxServer nginx{testing::NginxServer::recordingsIn(film().folder())};
};

/// Several viewers at a time: this takes as long as they watch.
TEST_F(RecordingAtNginx, isSeenAndHeardWhereTheViewerWants)
{
    constexpr double farAwayMs = 100;
    std::vector<std::shared_ptr<Viewer>> viewers;
    // The same films over slow and fast lines, so that running short and getting much ahead are
    // both tried.
    for (const auto& [file, megabits] : {std::pair(ClockFilm::INDEXED, 2),
                                         {ClockFilm::INDEXED, 4},
                                         {ClockFilm::INDEXED, 10},
                                         {ClockFilm::PLAIN, 4},
                                         {ClockFilm::PLAIN, 10}})
        viewers.push_back(make<Viewer>(nginx.port(), file, megabits));
    viewers.push_back(make<Viewer>(nginx.port(), ClockFilm::PLAIN, 6, farAwayMs));
    for (const auto& viewer : viewers) {
        ASSERT_TRUE(viewer->arrives());
        // 38 lies 18 s behind the key frame at 20, so the place can't be shown from a key frame
        // nearby.
        viewer->enter(38);
    }
    ASSERT_TRUE(areServed(viewers));
    letPass(1000);
    for (const auto& viewer : viewers)
        viewer->pause();
    letPass(500);
    for (const auto& viewer : viewers)
        viewer->resume();
    letPass(13'000);  // longer than all that is held
    // Goes back to 25, whose key frame is again the one at 20.
    for (const auto& viewer : viewers)
        viewer->seek(25);
    ASSERT_TRUE(areServed(viewers));
    for (const auto& viewer : viewers)
        EXPECT_EQ(viewer->complaint(), QString());
}

/// After a rest this server begins at the key frame before its own clock's place, which lags behind the viewer's: here
/// at the film's beginning.
TEST_F(RecordingAtNginx, playsOnAfterRestsWithoutStandingStill)
{
    // sinceMs is when the place last moved on, longestMs the longest time that it stood still.
    struct Watched {
        std::shared_ptr<Viewer> viewer;
        double second = 0;
        double sinceMs = 0;
        double longestMs = 0;
    };
    std::vector<Watched> all;
    for (const int megabits : {2, 4, 4, 10, 10})
        all.push_back({make<Viewer>(nginx.port(), ClockFilm::INDEXED, megabits)});
    std::vector<std::shared_ptr<Viewer>> viewers;
    for (const auto& [viewer, second, sinceMs, longestMs] : all) {
        ASSERT_TRUE(viewer->arrives());
        viewer->enter(1);
        viewers.push_back(viewer);
    }
    ASSERT_TRUE(areServed(viewers));
    // One rest comes before the key frame at 20 and one after it.
    for (const double restsAt : {5.0, 25.5}) {
        // The first viewer, on the slowest line, sets the time for all.
        ASSERT_TRUE(waitFor([&] { return viewers.front()->second() > restsAt; }));
        // Rests twice for 6 s: once with 8 s to recover, then with only 500 ms before the
        // measuring begins.
        for (const int goesOnForMs : {8000, 500}) {
            for (const auto& viewer : viewers)
                viewer->pause();
            letPass(6000);
            for (const auto& viewer : viewers)
                viewer->resume();
            letPass(goesOnForMs);
        }
        // Starts the measuring afresh; longestMs isn't named and so becomes 0.
        for (auto& watched : all)
            watched = {watched.viewer, watched.viewer->second(), Schedule::instance().now()};
        // 130 steps of 100 ms watch the film for about 13 s.
        for (int i = 0; i < 130; ++i) {
            letPass(100);
            const double nowMs = Schedule::instance().now();
            for (auto& [viewer, second, sinceMs, longestMs] : all) {
                // Compared before the place is stored below. If it moves at 1000 ms and then not
                // until 1500, the standstill grows to 500, which is already too long.
                if (viewer->second() > second)
                    sinceMs = nowMs;
                second = viewer->second();
                longestMs = std::max(longestMs, nowMs - sinceMs);
            }
        }
        for (const auto& watched : all)
            EXPECT_LT(watched.longestMs, 500) << "after the rest at " << restsAt << ", now at " << watched.second;
    }
}

TEST_F(RecordingAtNginx, followsWhoGoesToAndFro)
{
    goToAndFro({make<Viewer>(nginx.port(), ClockFilm::INDEXED, 4), make<Viewer>(nginx.port(), ClockFilm::INDEXED, 10),
                make<Viewer>(nginx.port(), ClockFilm::PLAIN, 10)},
               40);
}

/// Time is played here, so that no other program can disturb it.
TEST(RecordingAtTheStandIn, followsWhoGoesToAndFro)
{
    // Each row is a way in which a server may treat recordings; customs that aren't named keep
    // their defaults.
    const struct {
        const char* name;
        service::RecordingCustoms customs;
        int leastPauseMs = 0;
    } servers[] = {
        {"counts on after a rest", {}},
        {"counts anew after a rest", {.countsAnewAfterRest = true}},
        {"sends all up to the place at once", {.countsFromPlace = true}, 8000},
        {"begins at the next key frame", {.beginsAtNextKeyFrame = true}},
    };
    for (const auto& [name, customs, leastPauseMs] : servers) {
        SCOPED_TRACE(name);
        // A new server for each row, so that no viewer or setting is left from the one before.
        service::RtmpServer server;
        auto& films = server.application("films");
        films.recordingCustoms = customs;
        for (const auto& file : {ClockFilm::INDEXED, ClockFilm::SPOKEN})
            films.setRecording(file, film().folder() + u'/' + file);
        const quint16 port = server.port();
        // The viewer of the spoken film also meets its silence, where no sound comes although
        // nothing is wrong.
        goToAndFro({make<Viewer>(port, ClockFilm::INDEXED, 2), make<Viewer>(port, ClockFilm::INDEXED, 10),
                    make<Viewer>(port, ClockFilm::SPOKEN, 4)},
                   30, leastPauseMs);
    }
}

}  // namespace
}  // namespace aulivo
