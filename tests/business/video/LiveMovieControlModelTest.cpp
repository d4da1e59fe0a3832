/*
 * Runs the movie control model against a test RTMP server that plays both the "center" and the
 * "movies" application. The fixture connects the center first, since commands and finish notices
 * arrive there as calls. Tests then push movie states through set() or dispatch remote events, and
 * compare the model's own events, their order included, with what was expected. A take() also
 * empties the record, so every later comparison covers just the steps since the previous one.
 */
#include "business/video/LiveMovieControlModel.h"

#include <gtest/gtest.h>

#include "business/video/LiveMovieAudienceFinishEvent.h"
#include "business/video/LiveMovieServerConnectEvent.h"
#include "business/video/LiveMovieServerRequestResultEvent.h"
#include "business/video/LiveMovieVideoComponentModel.h"
#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/encoding/Json.h"
#include "service/net/PlayedHosts.h"
#include "service/rtmp/RtmpServer.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;
using Status = LiveMovieStatusEvent;
using Connection = LiveMovieServerConnectEvent;
using Result = LiveMovieServerRequestResultEvent;

class LiveMovieControlModelTest : public ::testing::Test {
protected:
    // The member initializers have already fetched the model when this body runs, so the settings
    // are put in place after the singleton was obtained but before a test sets its first movie.
    LiveMovieControlModelTest()
    {
        LiveDefine::createWithObject(
            json::parse(uR"({
            "seminarUserId": "me", "movieFmsAddress": "host", "movieApplicationName": "movies", "movieInstanceName": "1"
        })"_s));
        center->connect(server.uri("center"));
        EXPECT_TRUE(waitFor([this] { return center->isConnected(); }));
        heard.listenTo(*model, {Status::DID_START_MOVIE, Status::DID_PAUSE_MOVIE, Status::DID_FINISH_MOVIE,
                                Status::DID_TERMINATE_MOVIE, Status::DID_SUCCESS_GET_STATUS,
                                Connection::SUCCESS_CONNECT, Connection::ILLEGAL_CLOSE, Connection::ERROR_CONNECT});
    }

    // The list is positional: movie, status, offset, presenter flag. Swapping two entries would
    // still compile, because Value takes mixed types.
    void set(int status, double offset = 0, bool withPresenter = false)
    {
        model->setCurrentMovieData(
            MoviePlayData::createDataByLiveArray(Value::list({"movie", status, offset, withPresenter})));
    }

    // Looks without emptying the record, so a take() that follows still returns the awaited event
    // together with those before it.
    bool hears(const QString& type)
    {
        return waitFor([&] { return heard.contains(type); });
    }

    // Members are initialized in the order of their declaration: the server has to come first
    // because the hosts need its port and both applications are references into it.
    service::RtmpServer server;
    service::PlayedHosts hosts{server.port()};
    service::RtmpApplication& movies = server.application("movies");
    service::RtmpApplication& called = server.application("center");
    std::shared_ptr<LiveServerConnectionManager> center = LiveServerConnectionManager::center();
    std::shared_ptr<LiveServerConnectionManager> connection = LiveServerConnectionManager::movie();
    std::shared_ptr<LiveMovieControlModel> model = LiveMovieControlModel::getInstance();
    testing::Heard heard;
};

TEST_F(LiveMovieControlModelTest, connectsAndTellsWhileThereIsAMovie)
{
    set(MoviePlayData::PAUSED);
    set(MoviePlayData::PLAYING);
    EXPECT_EQ(heard.take(), QStringList()) << "nobody plays movies yet";
    // The states set earlier were stored silently. Now the last of them, PLAYING, is told, while
    // the PAUSED before it never is.
    model->init();
    ASSERT_TRUE(hears(Connection::SUCCESS_CONNECT));
    EXPECT_EQ(heard.take(), QStringList({Status::DID_START_MOVIE, Connection::SUCCESS_CONNECT}));
    set(MoviePlayData::PLAYING, 0, true);
    // Only the presenter flag differs from the previous data, and that alone raises none of the
    // events listened to.
    EXPECT_EQ(heard.take(), QStringList()) << "nothing new";
    set(MoviePlayData::PAUSED, 500);
    // The connection is already up, yet a status change tells SUCCESS_CONNECT once more, here
    // ahead of the pause.
    EXPECT_EQ(heard.take(), QStringList({Connection::SUCCESS_CONNECT, Status::DID_PAUSE_MOVIE}));
    set(7);
    EXPECT_EQ(heard.take(), QStringList());
    set(MoviePlayData::FINISHED);
    // A finished movie keeps its connection; only NEUTRAL, one step later, closes it.
    EXPECT_TRUE(connection->isConnected());
    set(MoviePlayData::NEUTRAL);
    EXPECT_EQ(heard.take(), QStringList({Status::DID_FINISH_MOVIE, Status::DID_TERMINATE_MOVIE}));
    EXPECT_FALSE(connection->isConnected());
}

TEST_F(LiveMovieControlModelTest, connectsNothingForAMovieThatHasGone)
{
    model->init();
    set(MoviePlayData::PLAYING);
    set(MoviePlayData::NEUTRAL);
    // An absence can't be awaited, so time passes first to let a connection attempt left over from
    // PLAYING show itself.
    letPass(20'000);
    EXPECT_EQ(movies.connectedClients(), 0);
    EXPECT_FALSE(heard.contains(Connection::SUCCESS_CONNECT));
}

TEST_F(LiveMovieControlModelTest, playsNothingThatEndsBeforeItsServerIsConnected)
{
    const auto seat = LiveMovieVideoComponentModel::getInstance();
    const testing::Heard seen(*seat, {VideoComponentModelEvent::DID_PLAY_COMPLETE});
    set(MoviePlayData::PLAYING);
    set(MoviePlayData::FINISHED);
    // The seat reports completion although no stream ever existed, so whoever waits for the end of
    // the movie isn't left hanging.
    EXPECT_TRUE(waitFor([&] { return !seen.isEmpty(); }));
    EXPECT_FALSE(seat->ns() || connection->isConnected());
    // The center has to count this viewer too, with exactly one call.
    EXPECT_TRUE(waitFor([this] { return called.calls("noticeFinishPlayingMovie").size() == 1; }));
}

TEST_F(LiveMovieControlModelTest, triesNothingMoreOnceTheLeaveHasBegun)
{
    hosts.unreachable = {"host"};
    model->init();
    set(MoviePlayData::PLAYING);
    // Proves that an attempt was made at all; otherwise the empty list at the end would mean
    // nothing.
    ASSERT_FALSE(hosts.asked.empty());
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(
        SeminarSDKNotificationNames::nWillDisconnectSeminar, {});
    // Forgets the attempts made before the leave, so that only later ones can fail the test.
    hosts.asked.clear();
    set(MoviePlayData::PLAYING, 1000);
    // A second way for movie data to come in, besides set(): the answer to a status request must
    // not start an attempt either.
    LiveRemoteEventDispatcher::getInstance()->dispatchEvent(
        make<RemoteEvent>(RemoteEvent::SUCCESS_GET_CURRENT_MOVIE_STATUS, Value::list({"movie", 16, 1000})));
    letPass(10'000);
    EXPECT_EQ(hosts.asked, QStringList());
}

TEST_F(LiveMovieControlModelTest, takesCommandsFromHostsOnly)
{
    // Each row holds a command, its expected arguments as JSON, the server's successive answers
    // and the events these lead to. Some answers lead to none of the listed events: playMovie gets
    // four answers but tells three.
    const struct {
        QString method;
        std::function<void()> command;
        QString sent;
        std::vector<int> answers;
        QStringList told;
    } commands[] = {
        {"playMovie",
         [this] { model->playMovie("m", 9000, true, 500); },
         R"([["m",9000,true,500]])",
         {7, -6, -1, 1},
         {Result::PLAY_ERROR_NOT_PUBLISHING, Result::PLAY_ERROR_INVALID_HASH, Result::PLAY_SUCCESS}},
        {"startSeminarAndMovie",
         [this] { model->startSeminarAndMovie("m", 9000, false, 0, true, false); },
         R"([["m",9000,false,0],true,false])",
         {-9, -3},
         {Result::PLAY_ERROR_INVALID_DURATION}},
        {"pauseMovie",
         [this] { model->pauseMovie(700); },
         "[[700]]",
         {-9, -1, 1},
         {Result::PAUSE_ERROR_NOT_PLAYING, Result::PAUSE_SUCCESS}},
        {"stopMovie",
         [this] { model->stopMovie(); },
         "[]",
         {-1, 1},
         {Result::STOP_ERROR_ALREADY_STOPPED, Result::STOP_SUCCESS}},
    };
    const auto me = MyUserData::getInstance();
    for (const auto& [method, command, sent, answers, told] : commands) {
        // This first command is given as a speaker and must not reach the server. If it did, the
        // count below would be one too high, for instance 5 instead of 4 for playMovie.
        me->role.set(UserData::ROLE_SPEAKER);
        command();
        me->role.set(UserData::ROLE_ASSISTANT);
        testing::Heard results(*model, told);
        auto answer = answers.begin();
        // Every call takes the next answer, so the order of the answers fixes the order of the
        // results.
        called.setMethod(method, [&](auto&, const auto&) { return *answer++; });
        for (std::size_t i = 0; i < answers.size(); ++i)
            command();
        EXPECT_TRUE(waitFor([&] { return results == told; })) << qPrintable(method);
        ASSERT_EQ(called.calls(method).size(), answers.size()) << "one of the audience has commanded, too";
        EXPECT_EQ(json::write(Value::list(called.calls(method).front())), sent);
    }
}

TEST_F(LiveMovieControlModelTest, countsWhoHasSeenIt)
{
    int finished = 0;
    int total = 0;
    model->addEventListener(LiveMovieAudienceFinishEvent::NOTICE_FINISH_PLAYING_MOVIE,
                            [&](const LiveMovieAudienceFinishEvent& event) {
                                finished = event.finishAudienceCount;
                                total = event.totalAudienceCount;
                            });
    // A list that is too short and a null value come first and must do no harm. The complete list
    // comes last and decides the outcome: 3 finished out of 20.
    for (const Value& counts : {Value::list({4}), Value(), Value::list({3, 20, 1})})
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(
            make<RemoteEvent>(RemoteEvent::NOTICE_FINISH_PLAYING_MOVIE, counts));
    EXPECT_EQ(finished, 3);
    EXPECT_EQ(total, 20);
}

}  // namespace
}  // namespace aulivo
