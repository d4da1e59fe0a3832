/*
 * Drives one VideoComponentModel by hand and compares the events it tells and the commands its
 * stream sends with what is expected. The stream talks to a scripted channel, so a test plays the
 * server by passing status codes in and reads what was sent from the channel's commands. The
 * events of the model and the status codes land in one shared record, which shows their order
 * across both kinds. Tests that need a user and a stream call takeSeat() first. The last two reach
 * the model through the play mode managers, whose presenter and speaker places are static.
 */
#include "business/video/VideoComponentModel.h"

#include <gtest/gtest.h>

#include "business/video/VideoPlayModeManager.h"
#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/media/streams/ScriptedChannel.h"
#include "runtime/rtmp/StatusEvent.h"
#include "support/Heard.h"

namespace aulivo {
namespace {

using Told = VideoComponentModelEvent;

/// As the layout of a room narrows the switches down.
class LayoutSwitches final : public Singleton<LayoutSwitches, VideoPlayModeManager> {
public:
    using Singleton::Singleton;
    // Both have to agree: a layout that shows users gets no picture while the application's own
    // switch is off, and the reverse.
    [[nodiscard]] bool staticReceiveUserVideo() const override { return showsUsers && appReceiveVideo(); }
    void show(bool users)
    {
        // The flag has to change before the update, which looks at staticReceiveUserVideo() to
        // find out what the model should receive now.
        showsUsers = users;
        updateStaticReceiveVideo();
    }
    bool showsUsers = true;
};

// The model starts without user and stream, so a test can also look at what happens before there
// is anything to play.
class VideoComponentModelTest : public ::testing::Test {
protected:
    void SetUp() override
    {
        // The pid is the name under which the stream is played, so it turns up in the play command
        // as "play(anna".
        user->pid = u"anna"_s;
        // The rows with audible sound expect exactly this volume back from the stream.
        user->audioVolume.set(0.5);
        heard.listenTo(
            *model,
            {Told::WILL_UPDATE_NET_STREAM, Told::DID_UPDATE_NET_STREAM, Told::WILL_UPDATE_USER_DATA,
             Told::DID_UPDATE_USER_DATA, Told::WILL_PLAY_STREAM, Told::DID_PLAY_STREAM, Told::WILL_STOP_STREAM,
             Told::DID_STOP_STREAM, Told::DID_ERROR_PLAY_STREAM, Told::DID_RECEIVE_VIDEO, Told::DID_UNRECEIVE_VIDEO,
             Told::DID_ERROR_INVALID_ARGUMENTS_TO_PLAY_STREAM, Told::DID_ERROR_INVALID_ARGUMENTS_TO_STOP_STREAM});
        // Status events are recorded by their code, between the model's own events and in the
        // order of arrival.
        heard.listenTo<StatusEvent>(*model, {StatusEvent::netStatus}, &StatusEvent::code);
    }

    // Both setters tell events of their own. They are cleared here, so that a test finds only what
    // it has caused itself.
    void takeSeat()
    {
        model->setUserData(user);
        model->setNs(stream);
        heard.clear();
    }

    /// What the server was told last about sound or picture.
    [[nodiscard]] bool wants(const QString& what) const
    {
        // Picks the commands containing "receiveAudio" or "receiveVideo" and looks at the newest.
        // At least one must have been sent before, as last() needs a list that is not empty.
        return channel->commands.filter(u"receive"_s + what).last().contains("true");
    }

    // Stands before the stream, which is built on it: members are initialized in the order of
    // their declaration.
    std::shared_ptr<testing::ScriptedChannel> channel = make<testing::ScriptedChannel>();
    std::shared_ptr<PlayStream> stream = make<PlayStream>(channel);
    std::shared_ptr<UserData> user = make<UserData>();
    std::shared_ptr<VideoComponentModel> model = make<VideoComponentModel>();
    testing::Heard heard;
};

TEST_F(VideoComponentModelTest, tellsEachStepFromPlayToStop)
{
    // With neither user nor stream set, both calls are answered by an error event alone, without
    // any WILL or DID around it.
    model->play();
    model->clear();
    EXPECT_EQ(heard.take(), QStringList({Told::DID_ERROR_INVALID_ARGUMENTS_TO_PLAY_STREAM,
                                         Told::DID_ERROR_INVALID_ARGUMENTS_TO_STOP_STREAM}));
    takeSeat();
    // Setting the same stream and the same user again is no change, so not even the WILL events
    // may come.
    model->setNs(stream);
    model->setUserData(user);
    EXPECT_EQ(heard.take(), QStringList()) << "nothing new";

    model->play();
    EXPECT_TRUE(channel->commands.last().startsWith("play(anna"));
    channel->status("NetStream.Play.Start");
    channel->status("NetStream.Play.StreamNotFound");
    EXPECT_EQ(heard.take(), QStringList({Told::WILL_PLAY_STREAM, Told::DID_PLAY_STREAM, u"NetStream.Play.Start"_s,
                                         u"NetStream.Play.StreamNotFound"_s}))
        << "it had started";
    // This time no start comes between play and the missing stream, so the same code counts as a
    // failure to play. Above, after the start, it was merely passed on.
    model->play();
    channel->status("NetStream.Play.StreamNotFound");
    EXPECT_EQ(heard.take().count(Told::DID_ERROR_PLAY_STREAM), 1);

    // The end of the seminar takes user and stream from the model without a call to it.
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(
        SeminarSDKNotificationNames::nWillDisconnectSeminar, {});
    EXPECT_FALSE(model->ns() || model->userData());
    channel->status("NetStream.Play.Stop");
    // The code of the stop is not in the list: the model no longer passes on the status of a
    // stream it has let go. DID_STOP_STREAM still comes, after the change of the stream.
    EXPECT_EQ(heard.take(),
              QStringList({Told::WILL_UPDATE_USER_DATA, Told::DID_UPDATE_USER_DATA, Told::WILL_STOP_STREAM,
                           Told::WILL_UPDATE_NET_STREAM, Told::DID_UPDATE_NET_STREAM, Told::DID_STOP_STREAM}));
}

// There are two ways to silence. A user who is away or muted gets volume 0 while the sound is
// still received: row 3 expects 0 and true. The switch of the model stops the receiving as well:
// row 5 expects 0 and false. For the picture, a user away or hidden and the switch all stop the
// receiving.
TEST_F(VideoComponentModelTest, receivesWhatUserAndSwitchesAllow)
{
    const struct {
        bool isAway, isMuted, isHidden, wantsSound, wantsPicture;
        double volume;
        bool getsSound, getsPicture;
    } cases[] = {
        {false, false, false, true, true, 0.5, true, true}, {true, false, false, true, true, 0, true, false},
        {false, true, false, true, true, 0, true, true},    {false, false, true, true, true, 0.5, true, false},
        {false, false, false, false, true, 0, false, true}, {false, false, false, true, false, 0.5, true, false},
    };
    takeSeat();
    int number = 0;
    // The rows run on the same model and stream, so each one sets all five inputs anew and leaves
    // nothing over from the row before.
    for (const auto& [isAway, isMuted, isHidden, wantsSound, wantsPicture, volume, getsSound, getsPicture] : cases) {
        user->isAVOffMode.set(isAway);
        user->isAudioOffMode.set(isMuted);
        user->isVideoOffMode.set(isHidden);
        model->setStaticReceiveAudio(wantsSound);
        model->setStaticReceiveVideo(wantsPicture);
        ++number;
        EXPECT_EQ(stream->volume(), volume) << number;
        EXPECT_EQ(wants("Audio"), getsSound) << number;
        EXPECT_EQ(wants("Video"), getsPicture) << number;
    }
    model->setStaticReceiveVideo(true);
    // Without a user there is no volume to follow, and the stream gets the default of UserData.
    model->setUserData(nullptr);
    model->setReceiveAudio(true);
    EXPECT_EQ(stream->volume(), UserData::DEFAULT_AUDIO_VOLUME);
}

TEST_F(VideoComponentModelTest, followsTheSwitchesOfEveryManager)
{
    takeSeat();
    VideoPlayModeManager::setPresenterVideoModel(model);
    // A manager of its own beside the plain VideoPlayModeManager. It reaches the model all the
    // same, because the model was set with a static call.
    const auto switches = LayoutSwitches::getInstance();
    switches->setAppReceiveAudio(false);
    EXPECT_FALSE(model->receiveAudio());
    switches->show(false);
    EXPECT_EQ(heard.take(), QStringList(Told::DID_UNRECEIVE_VIDEO));
    // The picture is off already because of the layout. Once the layout shows users again, the
    // application's switch still holds it back, so neither step is told.
    switches->setAppReceiveVideo(false);
    switches->show(true);
    EXPECT_EQ(heard.take(), QStringList());
    switches->setAppReceiveVideo(true);
    EXPECT_EQ(heard.take(), QStringList(Told::DID_RECEIVE_VIDEO));
    EXPECT_TRUE(VideoPlayModeManager::getInstance()->appReceiveAudio()) << "each manager has its own switches";

    // After init() a change of the switch no longer makes the model tell anything.
    switches->init();
    switches->setAppReceiveVideo(false);
    EXPECT_EQ(heard.take(), QStringList());
}

// A model that is destroyed may only clear the place it still holds. Otherwise the late end of the
// old model would remove the one that has already replaced it.
TEST_F(VideoComponentModelTest, leavesTheSwitchesToItsSuccessor)
{
    const auto successor = make<VideoComponentModel>();
    VideoPlayModeManager::setSpeakerVideoModel(model);
    VideoPlayModeManager::setSpeakerVideoModel(successor);
    model->destroy();
    EXPECT_EQ(VideoPlayModeManager::speakerVideoModel(), successor);
    successor->destroy();
    EXPECT_FALSE(VideoPlayModeManager::speakerVideoModel());
}

}  // namespace
}  // namespace aulivo
