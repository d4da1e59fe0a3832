/*
 * Checks which streams the presenter's, speaker's and desktop's seats play, under what name, from
 * which connection and with how much buffer. The fixture connects the relay to a test RTMP server
 * and opens the room; helpers then imitate the remote events by which users are announced and take
 * their turns. A seat can hold a second, ready stream beside the one it shows, so tests look at
 * both sides: ns() tells what the seat uses, plays() what the server really sends. The singletons
 * are shared by all seats of a test, so settings, roles and connections have to be in place before
 * the event that makes a seat act on them.
 */
#include <gtest/gtest.h>

#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/sharing/LiveDesktopSharingVideoComponentModel.h"
#include "business/video/LiveMovieControlModel.h"
#include "business/video/LivePresenterVideoComponentModel.h"
#include "business/video/LiveSpeakerVideoComponentModel.h"
#include "core/NotificationCenter.h"
#include "data/RelayServerType.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "data/video/LiveStreamConvertStatusData.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "foundation/video/LiveStreamObserverManager.h"
#include "net/LiveServerConnectionManager.h"
#include "net/video/DynamicStreamEvent.h"
#include "net/video/IDynamicStream.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/capture/CaptureDevices.h"
#include "runtime/media/streams/PlayStream.h"
#include "service/rtmp/RtmpServer.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;
using Told = VideoComponentModelEvent;
using Notices = SeminarSDKNotificationNames;

// The two buffer times add up to the 2 seconds that tests expect for a mere viewer: 0.5 + 1.5. The
// names under akamaiConfig count only when the relay type is AKAMAI; with QUAZEL, streams are
// named after the users.
Value settings(std::uint32_t relay = RelayServerType::QUAZEL)
{
    return Value::record({{"defaultBufferTime", 0.5},
                          {"additionalBufferTime", 1.5},
                          {"fmleStreamPrefix", "encoder"},
                          {"relayServers", Value::list({Value::record({{"type", relay}})})},
                          {"akamaiConfig", Value::record({{"chairmanStreamName", "presenter"},
                                                          {"highBitrateStreamName", "presenterHigh"},
                                                          {"speakerStreamName", "speaker"},
                                                          {"sharingStreamName", "sharing"},
                                                          {"transcoderStreamName", Value::list({"transcoded"})}})}});
}

// Both ids get the same value, so a test can use one name for the user and for the stream.
Value status(const QString& name)
{
    return Value::record({{"uid", name}, {"pid", name}, {"publishing", true}});
}

/// The seats of one who watches a seminar over its relay.
class LiveSeatsTest : public ::testing::Test {
protected:
    void SetUp() override
    {
        // The settings come before the core is fetched and before a test makes its seats.
        LiveDefine::createWithObject(settings());
        // From here on status("me") describes the user of this client, whose own stream the seats
        // must not request.
        me->uid = me->pid = u"me"_s;
        core = LiveCore::getInstance();
        const auto relay = LiveServerConnectionManager::relay();
        relay->connect(server.uri("room"));
        ASSERT_TRUE(waitFor([&] { return relay->isConnected(); }));
        // With either of these off a seat is silent or paused, so tests start with both on and
        // switch them off on purpose.
        room->receiving.set(true);
        room->publishing.set(true);
    }

    static void tell(const QString& type, const Value& value)
    {
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(make<RemoteEvent>(type, value));
    }
    // Only announces: the present speaker keeps the turn, while a seat may get the next stream
    // ready.
    static void announceSpeaker(const QString& name)
    {
        tell(RemoteEvent::READY_SPEAKER, RemoteUserStatusData::create(status(name)));
    }
    // A complete change of turn. Tests that look at the state between the two events send them one
    // by one instead.
    static void speak(const QString& name)
    {
        tell(RemoteEvent::WILL_UPDATE_SPEAKER, RemoteUserStatusData::create(status(name)));
        tell(RemoteEvent::UPDATE_SPEAKER, RemoteUserStatusData::create(status(name)));
    }
    static void announcePresenter(const QString& name)
    {
        tell(RemoteEvent::ACCEPT_COMPLETE_READY_CHANGE_PRESENTER_VIDEO_SOURCE,
             LiveStreamConvertStatusData::create(Value::list({status(name), false})));
    }
    // Sets the presenter directly in the user list, without the WILL_UPDATE_PRESENTER and
    // UPDATE_PRESENTER events, so a seat gets no notice ahead.
    static void present(const Value& who) { UserList::getInstance()->setPresenter(RemoteUserStatusData::create(who)); }

    /// Whether the relay sends these streams to the client, and no others.
    bool plays(const QStringList& names)
    {
        // Gives pending work a turn before the players are counted.
        letPass(0);
        QStringList played;
        // A name is added once for each of its players, so two players of anna give {"anna",
        // "anna"}. Expected lists must follow the order of these names, and a stream that isn't
        // among them goes unnoticed.
        for (const char* name : {"anna", "ben", "carla", "speaker"}) {
            for (std::size_t i = relayed.stream(name).players().size(); i > 0; --i)
                played.append(name);
        }
        return played == names;
    }

    service::RtmpServer server;
    // Tests connect the streaming connection to this same application, so plays() counts players
    // from both connections.
    service::RtmpApplication& relayed = server.application("room");
    std::shared_ptr<LiveRoomDataManager> room = LiveRoomDataManager::getInstance();
    std::shared_ptr<MyUserData> me = MyUserData::getInstance();
    std::shared_ptr<LiveCore> core;
};

TEST_F(LiveSeatsTest, playWhileSomebodyIsThere)
{
    speak("anna");
    // The seat is made after the turn began, so it must start from the current speaker and not
    // wait for an event.
    const auto seat = make<LiveSpeakerVideoComponentModel>();
    EXPECT_TRUE(plays({"anna"})) << "from the beginning";
    speak("ben");
    EXPECT_TRUE(plays({"ben"}));
    EXPECT_EQ(seat->userData()->pid, u"ben"_s);
    // The presenter going off air mutes the stream but doesn't remove it.
    room->publishing.set(false);
    EXPECT_EQ(seat->ns()->volume(), 0);
    room->publishing.set(true);
    EXPECT_GT(seat->ns()->volume(), 0);

    // A refresh must replace the stream, not just restart the old one.
    auto stream = seat->ns();
    core->dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS));
    EXPECT_TRUE(seat->ns() && seat->ns() != stream);
    // The stream goes when the change is about to happen and returns only after it is done; ben is
    // still the speaker then.
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(Notices::nWillChangeRelayServer, {});
    EXPECT_FALSE(seat->ns());
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(Notices::nDidChangeRelayServer, {});
    EXPECT_TRUE(plays({"ben"}));

    // This event carries just the name, not a whole user record.
    tell(RemoteEvent::REMOVE_SPEAKER, "ben");
    EXPECT_FALSE(seat->ns());
    speak("me");
    EXPECT_FALSE(seat->ns()) << "the own camera is shown directly";
    EXPECT_TRUE(plays({}));
}

TEST_F(LiveSeatsTest, showTheSpeakerWhoBeganWhileThePresenterWasOffAir)
{
    // Covers both orders: a seat that sees the speaker begin, and one made only afterwards. Either
    // way the room is off air at that moment, so only the later switch can turn picture and sound
    // on.
    for (const bool isSeatThere : {true, false}) {
        room->publishing.set(false);
        // Takes anna's turn from the previous round, so that speak("anna") is a real change again.
        tell(RemoteEvent::REMOVE_SPEAKER, "anna");
        std::shared_ptr<VideoComponentModel> seat;
        if (isSeatThere)
            seat = make<LiveSpeakerVideoComponentModel>();
        speak("anna");
        if (!isSeatThere)
            seat = make<LiveSpeakerVideoComponentModel>();
        room->publishing.set(true);
        EXPECT_TRUE(seat->receiveVideo() && seat->receiveAudio()) << isSeatThere;
        // The seat of the first round must not react to the events of the second.
        seat->destroy();
    }
}

/// Who has the floor gets the streams without the CDN's detour, and under other names.
TEST_F(LiveSeatsTest, changeServersWithTheOwnTurn)
{
    LiveDefine::createWithObject(settings(RelayServerType::AKAMAI));
    const auto presenter = make<LivePresenterVideoComponentModel>();
    const auto desktop = LiveDesktopSharingVideoComponentModel::getInstance();
    core->dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_INITIALIZE_SEMINAR));
    // Lists the stream names of the presenter's and the desktop's seat, in this order, with
    // "nothing" for a seat whose stream is missing or comes from a connection other than the given
    // one.
    const auto arePlayed = [&](std::uint32_t connection, const QStringList& names) {
        const auto manager = LiveStreamManager::getInstance();
        QStringList played;
        for (const VideoComponentModel* seat :
             {static_cast<VideoComponentModel*>(presenter.get()), static_cast<VideoComponentModel*>(desktop.get())}) {
            const auto server = manager->getServerConnectionByNetStream(seat->ns());
            played.append(server && server->id() == connection ? seat->streamName() : u"nothing"_s);
        }
        EXPECT_EQ(played, names);
    };
    const auto reload = [&] { core->dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS)); };

    present(status("anna"));
    speak("me");
    // It is the user's turn, but the streaming connection isn't up yet, so the presenter still
    // comes from the relay under the CDN's name.
    arePlayed(ConnectionType::RELAY, {"presenter", "nothing"});
    const auto streaming = LiveServerConnectionManager::streaming();
    streaming->connect(server.uri("room"));
    ASSERT_TRUE(waitFor([&] { return streaming->isConnected(); }));
    LiveDesktopSharingStatusDataManager::getInstance()->setStatusData(
        DesktopSharingStatusData::create(Value::record({{"activation", true}, {"sharingKey", "desktop"}})));
    // Over the streaming connection the streams go by the presenter's own name and the sharing
    // key, not by the names from akamaiConfig.
    arePlayed(ConnectionType::STREAMING, {"anna", "desktop"});
    // A refresh during the turn must not fall back to the relay.
    reload();
    arePlayed(ConnectionType::STREAMING, {"anna", "desktop"});
    // The encoder's stream name is the prefix followed by fmleLength: "encoder" and 1 give
    // "encoder1".
    auto withEncoder = status("ben");
    withEncoder.set("isFmle", true);
    withEncoder.set("fmleLength", 1);
    present(withEncoder);
    EXPECT_EQ(presenter->streamName(), u"encoder1"_s);

    // With the turn over and its connection closed, both seats have to return to the relay. The
    // presenter now uses an encoder, hence "presenterHigh" instead of "presenter".
    tell(RemoteEvent::REMOVE_SPEAKER, "me");
    streaming->close();
    arePlayed(ConnectionType::RELAY, {"presenterHigh", "sharing"});
}

TEST_F(LiveSeatsTest, playAnewAfterNothingCouldCome)
{
    const auto seat = make<LiveSpeakerVideoComponentModel>();
    speak("anna");
    const auto stream = seat->ns();
    room->receiving.set(false);
    // Pausing keeps the stream object; only the return of reception replaces it, as the next
    // checks show.
    EXPECT_TRUE(seat->pausing());
    EXPECT_EQ(seat->ns(), stream);
    room->receiving.set(true);
    EXPECT_FALSE(seat->pausing());
    EXPECT_NE(seat->ns(), stream);
    EXPECT_TRUE(plays({"anna"}));

    // The order matters: the room is off air before reception stops, so there is no playback that
    // could count as pausing.
    room->publishing.set(false);
    room->receiving.set(false);
    EXPECT_FALSE(seat->pausing()) << "there is nothing to see anyway";
}

TEST_F(LiveSeatsTest, goOverToTheReadyStreamOfTheNextUserOnly)
{
    const auto seat = make<LiveSpeakerVideoComponentModel>();
    speak("anna");
    announceSpeaker("ben");
    announceSpeaker("carla");
    // Names carla as next, so the ready stream of ben has to be dropped although he was announced
    // first.
    tell(RemoteEvent::WILL_UPDATE_SPEAKER, RemoteUserStatusData::create(status("carla")));
    EXPECT_TRUE(plays({"anna", "carla"})) << "not ben's any more";
    // Neither a refresh nor a change of video mode may bring the ready stream forward; only
    // UPDATE_SPEAKER does that.
    core->dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS));
    tell(RemoteEvent::UPDATE_VIDEO_OFF_MODE, {});
    EXPECT_TRUE(plays({"anna", "carla"})) << "still anna's turn";
    EXPECT_GT(seat->ns()->volume(), 0);

    // Listens only from here on, so that the events of the preparations don't mix with those of
    // the change.
    testing::Heard heard(*seat, {Told::WILL_PLAY_STREAM, Told::DID_USE_READY_STREAM, Told::DID_PLAY_STREAM});
    tell(RemoteEvent::UPDATE_SPEAKER, RemoteUserStatusData::create(status("carla")));
    EXPECT_EQ(heard.take(), QStringList({Told::WILL_PLAY_STREAM, Told::DID_USE_READY_STREAM, Told::DID_PLAY_STREAM}));
    EXPECT_TRUE(plays({"carla"}));
    EXPECT_GT(seat->ns()->volume(), 0);
    // The stream taken over has the same buffer as one started normally: 0.5 + 1.5 = 2, with a
    // maximum 0.5 above that.
    EXPECT_EQ(seat->ns()->bufferTime(), 2);
    EXPECT_EQ(seat->ns()->maxBufferTime(), 2.5);

    announceSpeaker("ben");
    speak("anna");
    // An announcement for someone else must not be used up: no DID_USE_READY_STREAM is told, and
    // ben's stream is gone afterwards.
    EXPECT_EQ(heard.take(), QStringList(Told::WILL_PLAY_STREAM)) << "ben was announced";
    EXPECT_TRUE(plays({"anna"}));
}

TEST_F(LiveSeatsTest, keepTheStreamThatCarriesAllSpeakersOfACdn)
{
    LiveDefine::createWithObject(settings(RelayServerType::AKAMAI));
    const auto seat = make<LiveSpeakerVideoComponentModel>();
    speak("anna");
    const auto stream = seat->ns();
    // Here the stream is called "speaker" whoever speaks, so a change of turn needs no new stream.
    EXPECT_TRUE(plays({"speaker"}));
    announceSpeaker("ben");
    speak("ben");
    // Only the user data moves on to ben; replacing the stream would interrupt the sound without
    // need.
    EXPECT_EQ(seat->ns(), stream);
    EXPECT_EQ(seat->userData()->pid, u"ben"_s);

    announceSpeaker("carla");
    speak("me");
    // The shared stream would carry the user's own voice, so it has to go, and carla's
    // announcement must leave no player behind either.
    EXPECT_FALSE(seat->ns()) << "nobody wants to hear their own echo";
    EXPECT_TRUE(plays({}));
}

TEST_F(LiveSeatsTest, prepareThePictureOfACameraThatGoesOn)
{
    const auto seat = make<LivePresenterVideoComponentModel>();
    present(status("anna"));
    const auto stream = seat->ns();
    const auto presenter = UserList::getInstance()->presenter();
    // Switching the camera off stops the picture only; the stream stays, as the comparison below
    // confirms.
    presenter->isVideoOffMode.set(true);
    EXPECT_FALSE(seat->receiveVideo());
    presenter->isVideoOffMode.set(false);
    // Two players of the same stream: the one in use and a second one that is made ready for the
    // returning picture.
    EXPECT_TRUE(plays({"anna", "anna"}));
    EXPECT_EQ(seat->ns(), stream);
    // This event brings the second stream forward. The first is closed, so one player of anna
    // remains.
    tell(RemoteEvent::UPDATE_AUDIO_SEMINAR_MODE, {});
    EXPECT_NE(seat->ns(), stream);
    EXPECT_TRUE(seat->receiveVideo());
    EXPECT_TRUE(plays({"anna"}));
}

TEST_F(LiveSeatsTest, askNobodyForTheOwnPicture)
{
    const auto seat = make<LiveSpeakerVideoComponentModel>();
    speak("me");
    // For another user, the end of the off mode would make a stream ready; for the user's own
    // camera that must not happen.
    for (const bool isOff : {true, false})
        UserList::getInstance()->speaker()->isVideoOffMode.set(isOff);
    // Waits for something that must not come, so running into the time limit is the success.
    // plays() would be no help here, since it doesn't look at "me".
    EXPECT_FALSE(waitFor([this] { return !relayed.stream("me").players().empty(); }, 200));
}

/// Those who speak get the streams from a server that they leave when their turn ends.
TEST_F(LiveSeatsTest, showWhoSpeaksAfterTheUser)
{
    const auto seat = make<LiveSpeakerVideoComponentModel>();
    const auto streaming = LiveServerConnectionManager::streaming();
    streaming->connect(server.uri("room"));
    ASSERT_TRUE(waitFor([&] { return streaming->isConnected(); }));
    speak("me");
    // ben is announced while the streaming connection is still up, so whatever was made ready
    // there can't outlive its closing below.
    announceSpeaker("ben");
    tell(RemoteEvent::REMOVE_SPEAKER, "me");
    streaming->close();
    // The seat has to play ben over the relay, and just once, whatever became of the announced
    // stream.
    speak("ben");
    EXPECT_TRUE(plays({"ben"}));
}

TEST_F(LiveSeatsTest, leaveTheObserverToTheirSuccessor)
{
    speak("anna");
    const auto seat = make<LiveSpeakerVideoComponentModel>();
    // Both seats exist at the same time, as when one view replaces another.
    const auto successor = make<LiveSpeakerVideoComponentModel>();
    const auto delay = [] { return LiveStreamObserverManager::getInstance()->speakerStreamSuspentTimeMsec(); };
    // The older seat goes first and must not stop the observation that its successor relies on;
    // only the last one ends it, which brings the delay back to 0.
    seat->destroy();
    EXPECT_GT(delay(), 0);
    successor->destroy();
    EXPECT_EQ(delay(), 0);
}

TEST_F(LiveSeatsTest, showWhoeverPresentsWithoutAGap)
{
    const auto seat = make<LivePresenterVideoComponentModel>();
    present(status("anna"));
    announcePresenter("ben");
    // For the presenter the announcement alone starts no player yet; that takes
    // WILL_UPDATE_PRESENTER.
    EXPECT_TRUE(plays({"anna"}));
    tell(RemoteEvent::WILL_UPDATE_PRESENTER, RemoteUserStatusData::create(status("ben")));
    EXPECT_TRUE(plays({"anna", "ben"}));
    testing::Heard heard(*seat, {Told::DID_USE_READY_STREAM});
    tell(RemoteEvent::UPDATE_PRESENTER, RemoteUserStatusData::create(status("ben")));
    EXPECT_EQ(heard.size(), 1);
    EXPECT_TRUE(plays({"ben"}));

    // Leaves an announcement open on purpose: destroying the seat must leave neither the current
    // stream nor a prepared one.
    announcePresenter("anna");
    seat->destroy();
    EXPECT_TRUE(plays({}));
}

TEST_F(LiveSeatsTest, nameThePresentersStreamForWhoeverWatches)
{
    const auto seat = make<LivePresenterVideoComponentModel>();
    auto converted = status("anna");
    converted.set("isH264", true);
    converted.set("transcodeSettings", Value::record({{"outputstream", "annaConverted"}}));
    auto unconverted = status("anna");
    unconverted.set("isH264", true);
    // Viewers get the converted stream if there is one: "annaConverted" by its own name, or
    // "transcoded" on AKAMAI. Without transcodeSettings, isH264 alone changes nothing. An
    // assistant gets the original "anna" on both relays.
    const struct {
        std::uint32_t relay;
        Value presenter;
        std::uint32_t role;
        const char* name;
    } cases[] = {
        {RelayServerType::QUAZEL, unconverted, UserData::ROLE_AUDIENCE, "anna"},
        {RelayServerType::QUAZEL, converted, UserData::ROLE_AUDIENCE, "annaConverted"},
        {RelayServerType::QUAZEL, converted, UserData::ROLE_ASSISTANT, "anna"},
        {RelayServerType::AKAMAI, unconverted, UserData::ROLE_AUDIENCE, "presenter"},
        {RelayServerType::AKAMAI, converted, UserData::ROLE_SPEAKER, "transcoded"},
        {RelayServerType::AKAMAI, converted, UserData::ROLE_ASSISTANT, "anna"},
    };
    // One seat lives through all rows, so its name has to follow each change of settings,
    // presenter and role. The name is read only after all three are set.
    for (const auto& [relay, presenter, role, name] : cases) {
        LiveDefine::createWithObject(settings(relay));
        present(presenter);
        me->role.set(role);
        EXPECT_EQ(seat->streamName(), QString(name)) << relay << ' ' << role;
    }
}

/// A machine whose microphones don't hear its loudspeakers.
class QuietDevices final : public CaptureDevices {
public:
    explicit QuietDevices(bool cancelsEcho) : _cancelsEcho(cancelsEcho) {}
    std::vector<Camera> cameras() override { return {}; }
    QStringList microphones() override { return {}; }
    std::unique_ptr<Capture> openCamera(int, const CameraMode&, PictureReceiver) override { return nullptr; }
    std::unique_ptr<Capture> openMicrophone(int, bool, SoundReceiver) override { return nullptr; }
    QString permission(Kind) override { return u"granted"_s; }
    // Answers within the call itself, so nobody has to wait for a permission.
    void askPermission(Kind, std::function<void(const QString&)> answer) override { answer(u"granted"_s); }
    bool canCancelEcho() override { return _cancelsEcho; }

private:
    bool _cancelsEcho;
};

TEST_F(LiveSeatsTest, bufferLittleForThoseWhoTalkAlong)
{
    const auto streaming = LiveServerConnectionManager::streaming();
    streaming->connect(server.uri("room"));
    ASSERT_TRUE(waitFor([&] { return streaming->isConnected(); }));
    const auto presenter = make<LivePresenterVideoComponentModel>();
    const auto speaker = make<LiveSpeakerVideoComponentModel>();
    present(status("anna"));
    speak("ben");
    // A viewer gets the full 0.5 + 1.5 = 2. An assistant gets the default 0.5, or 0 if echo can be
    // cancelled. For a speaker, echo cancelling lowers the presenter's buffer from 0.1 to 0, but
    // fmleOption "1" puts it back to 0.1. In the speaker's rows ofSpeaker isn't compared, because
    // that seat has no stream.
    const struct {
        std::uint32_t role;
        bool cancelsEcho, hasEncoders;
        double ofPresenter, ofSpeaker;
    } cases[] = {
        {UserData::ROLE_AUDIENCE, true, false, 2, 2},       {UserData::ROLE_SPEAKER, false, false, 0.1, 0},
        {UserData::ROLE_SPEAKER, true, false, 0, 0},        {UserData::ROLE_SPEAKER, true, true, 0.1, 0},
        {UserData::ROLE_ASSISTANT, false, false, 0.5, 0.5}, {UserData::ROLE_ASSISTANT, true, false, 0, 0},
    };
    int number = 0;
    for (const auto& [role, cancelsEcho, hasEncoders, ofPresenter, ofSpeaker] : cases) {
        // Devices, settings and role have to be changed before the refresh, because the streams it
        // creates are the ones measured.
        CaptureDevices::setInstance(std::make_shared<QuietDevices>(cancelsEcho));
        auto define = settings();
        define.set("fmleOption", hasEncoders ? "1" : "0");
        LiveDefine::createWithObject(define);
        me->role.set(role);
        core->dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS));
        ++number;
        EXPECT_DOUBLE_EQ(presenter->ns()->bufferTime(), ofPresenter) << number;
        // The maximum keeps a fixed distance of 0.5 to the buffer, even where the buffer is 0.
        EXPECT_DOUBLE_EQ(presenter->ns()->maxBufferTime(), ofPresenter + 0.5) << number;
        if (role == UserData::ROLE_SPEAKER)
            EXPECT_FALSE(speaker->ns()) << "that is the user";
        else
            EXPECT_DOUBLE_EQ(speaker->ns()->bufferTime(), ofSpeaker) << number;
    }
}

TEST_F(LiveSeatsTest, playAnEncodersPictureInTheBitrateThatIsLeft)
{
    // With fmleLength 3 the encoder offers several streams, and the seat begins with "encoder3".
    const auto withEncoder = [](const QString& name) {
        auto presenter = status(name);
        presenter.set("isFmle", true);
        presenter.set("fmleLength", 3);
        return presenter;
    };
    present(withEncoder("anna"));
    const auto seat = make<LivePresenterVideoComponentModel>();
    EXPECT_EQ(seat->streamName(), u"encoder3"_s);
    testing::Heard heard(*seat, {DynamicStreamEvent::DID_SWITCH_DOWN, Told::DID_USE_READY_STREAM});
    // The cast to a reference throws if the stream isn't a dynamic one, so it also checks that an
    // encoder's presenter gets such a stream.
    dynamic_cast<IDynamicStream&>(*seat->ns()).switchDown();
    EXPECT_EQ(heard.take(), QStringList(DynamicStreamEvent::DID_SWITCH_DOWN));
    // The new stream has to stay at the lowered step, "encoder2", rather than climb back to
    // "encoder3".
    core->dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS));
    EXPECT_EQ(seat->streamName(), u"encoder2"_s);

    present(withEncoder("ben"));
    // present() sends no announcement, and still the seat goes over by way of a ready stream.
    EXPECT_EQ(heard.take(), QStringList(Told::DID_USE_READY_STREAM)) << "encoders need no notice ahead";
    EXPECT_EQ(seat->streamName(), u"encoder1"_s);
    EXPECT_EQ(seat->ns()->maxBufferTime(), 2.5) << "or it never catches up after a stall";
}

TEST_F(LiveSeatsTest, makeRoomForMoviesAndDesktops)
{
    const auto seat = make<LivePresenterVideoComponentModel>();
    present(status("anna"));
    // Picture first, then sound.
    const auto isSeenAndHeard = [&] { return std::pair(seat->receiveVideo(), seat->receiveAudio()); };
    const std::pair both(true, true);
    const std::pair none(false, false);

    const auto movies = LiveMovieControlModel::getInstance();
    using Movie = MoviePlayData;
    // Stores the data before telling the news, so that a seat which looks at the movie while
    // handling the event finds the new status. The event is dispatched by hand, as init() isn't
    // called in this test.
    const auto setMovie = [&](Movie::Status status, bool withPresenter, const QString& news) {
        movies->setCurrentMovieData(Movie::createDataByLiveArray(
            Value::list({withPresenter ? "movie1" : "movie2", static_cast<int>(status), 0, withPresenter})));
        movies->dispatchEvent(make<LiveMovieStatusEvent>(news));
    };
    // A movie shown together with the presenter leaves the seat alone; the next one, without the
    // presenter, takes both picture and sound.
    setMovie(Movie::PLAYING, true, LiveMovieStatusEvent::DID_START_MOVIE);
    EXPECT_EQ(isSeenAndHeard(), both);
    setMovie(Movie::PLAYING, false, LiveMovieStatusEvent::DID_START_MOVIE);
    EXPECT_EQ(isSeenAndHeard(), none);
    // The stored data still says PLAYING at this point; the notice alone must bring the presenter
    // back.
    tell(RemoteEvent::WILL_CHANGE_MOVIE_STATUS, Value::list({Value::list({"movie2", 1})}));
    EXPECT_EQ(isSeenAndHeard(), both) << "before the movie has gone for the audience";
    setMovie(Movie::PAUSED, false, LiveMovieStatusEvent::DID_PAUSE_MOVIE);
    EXPECT_EQ(isSeenAndHeard(), both);
    setMovie(Movie::PLAYING, false, LiveMovieStatusEvent::DID_START_MOVIE);
    EXPECT_EQ(isSeenAndHeard(), none);
    setMovie(Movie::NEUTRAL, false, LiveMovieStatusEvent::DID_TERMINATE_MOVIE);
    EXPECT_EQ(isSeenAndHeard(), both);

    const auto desktops = LiveDesktopSharingStatusDataManager::getInstance();
    const auto share = [&](bool asCamera) {
        desktops->setStatusData(
            DesktopSharingStatusData::create(Value::record({{"activation", true}, {"useAsMultiCamera", asCamera}})));
    };
    // A shared desktop takes the place of the picture but leaves the presenter's voice. Used as a
    // further camera, it takes neither.
    share(false);
    EXPECT_EQ(isSeenAndHeard(), std::pair(false, true));
    share(true);
    EXPECT_EQ(isSeenAndHeard(), both);

    // Being off air overrides everything else, and coming back restores what the desktop allowed
    // before.
    room->publishing.set(false);
    EXPECT_EQ(isSeenAndHeard(), none);
    room->publishing.set(true);
    EXPECT_EQ(isSeenAndHeard(), both);
}

}  // namespace
}  // namespace aulivo
