/*
 * Checks when the user's camera and microphone go on air, judged by the media messages that have
 * arrived at the servers and not by what the client shows. The fixture starts with a seminar under
 * way and a client still outside; the tests bring it in, answer its questions for permission, play
 * news and tap buttons. They then wait until more messages arrive, or compare the count before and
 * after a pause. As the count goes back to the start of a test, a stop shows as an unchanged
 * count, not as an empty one.
 */
#include <gtest/gtest.h>

#include "mobile/controls.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/kit/LabelButton.h"
#include "runtime/media/capture/CaptureDevices.h"
#include "runtime/media/codecs/AudioDecoder.h"
#include "screens/LiveFinishScreen.h"
#include "screens/LiveNameInputScreen.h"
#include "screens/LiveScreen.h"
#include "service/rtmp/PeerStream.h"
#include "service/rtmp/RtmpPeer.h"
#include "service/rtmp/mediaKind.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "ui/QZSlider.h"
#include "walk/Guest.h"

namespace aulivo::testing {
namespace {

using Type = RtmpMessage::Type;

/// What servers get of the user's camera and microphone, as they count it.
class OnAir : public ::testing::Test {
protected:
    OnAir() { client.play("Anna presents"); }

    // Collects from the applications of all six names, so it makes no difference to a test which
    // of them the client sends to. The messages are in order within a stream, but not across
    // streams.
    [[nodiscard]] std::vector<RtmpMessage> sent(Type type)
    {
        std::vector<RtmpMessage> all;
        for (const char* server : {"center", "whiteboard", "relay", "cdn", "movie", "encoders"}) {
            for (const auto& peer : client.seminar.server().application(server).clients()) {
                for (const auto& stream : peer->streams())
                    std::ranges::copy_if(stream->media(), std::back_inserter(all),
                                         [&](const RtmpMessage& message) { return message.type == type; });
            }
        }
        return all;
    }
    [[nodiscard]] bool isSending(Type type)
    {
        // More than three new messages are needed, so from 10 the count must reach 14; a straggler
        // sent before doesn't pass for sending.
        const auto before = sent(type).size();
        return waitFor([&] { return sent(type).size() > before + 3; });
    }
    [[nodiscard]] bool isAudible()
    {
        // One decoder gets the messages one after the other, from the first of the test on. Sound
        // once heard therefore keeps this true, and no messages at all give false.
        AudioDecoder decoder;
        return std::ranges::any_of(sent(Type::Audio), [&](const RtmpMessage& message) {
            const auto samples = decoder.decode(AudioTag::parse(message.body).value());
            return std::ranges::any_of(samples, [](float sample) { return std::abs(sample) > 0.01; });
        });
    }
    void speak()
    {
        client.play("Maria speaks");
        // In a helper this ends just the helper: the test goes on, marked as failed.
        ASSERT_TRUE(isSending(Type::Video) && isSending(Type::Audio));
    }
    /// The server doesn't agree.
    void endTurnUnheard()
    {
        client.seminar.center().setAnswer("endRemark", [](const auto&, const auto&) { return nullptr; });
        client.tap(SkinConst::EndParticipationButtonSkin());
        client.answer();
        // What is still on its way gets half a second to arrive; after that the count must stand
        // still for a whole second.
        letPass(500);
        const auto before = sent(Type::Video).size() + sent(Type::Audio).size();
        letPass(1000);
        EXPECT_EQ(sent(Type::Video).size() + sent(Type::Audio).size(), before);
    }
    void turnVolumeDown() const
    {
        const auto slider = findVisible<QZSlider>(Client::shown());
        // The slider's left end stands for its lowest value. tapAt() takes shares of the stage, so
        // 30 on a stage 600 wide becomes 0.05. The settings must be open, or there is no slider to
        // find.
        const QPointF end = slider->toStage({0, slider->height() / 2});
        client.tapAt(end.x() / client.stage->width(), end.y() / client.stage->height());
    }

    Guest client;
};

struct Attack {
    const char* setting;  ///< of a seminar that the client enters by itself, as its "userName" came with them
    const char* news;
};

class HostileLink : public OnAir, public ::testing::WithParamInterface<Attack> {
protected:
    void enter(bool isAllowed)
    {
        client.play(u"the setting userName is \"Maria\"\n"_s + GetParam().setting);
        client.open();
        // The question comes twice, and each one must be there before it is answered: answer 0
        // allows, 1 refuses.
        for (int question = 0; question < 2; ++question) {
            Client::await("the question for permission", Client::asksForPermission);
            client.answer(isAllowed ? 0 : 1);
        }
        Client::await("the room", [this] { return client.isAt<LiveScreen>(); });
        letPass(600);
        client.closeWindows();
        client.play(GetParam().news);
    }
};

TEST_P(HostileLink, sendsNothingOfWhoSaysNo)
{
    constexpr bool isAllowed = false;
    enter(isAllowed);
    letPass(5000);  // the countdown takes three seconds
    // Counted from the start of the test, so nothing may have gone out before or during the
    // countdown either.
    EXPECT_EQ(sent(Type::Video).size() + sent(Type::Audio).size(), 0);
}

// The counterpart with the same cases: it shows that the news does put the user on air, so that
// the silence above comes from the refusal.
TEST_P(HostileLink, sendsWhoSaysYes)
{
    constexpr bool isAllowed = true;
    enter(isAllowed);
    EXPECT_TRUE(isSending(Type::Video));
}

INSTANTIATE_TEST_SUITE_P(, HostileLink,
                         ::testing::Values(Attack{"the setting isAudience is \"0\"", "Maria presents"},
                                           Attack{"", "the center calls startRandomPlayPublishing"},
                                           Attack{"", "Maria speaks"}, Attack{"", "Maria is called to the floor"}));

TEST_F(OnAir, asksOnceForEachSeminarThatMayCallOnTheUser)
{
    const auto asks = [this](const char* option) {
        // The seminar before may have left a name's screen too, so a new one is told by its being
        // another object.
        const auto before = client.screen();
        client.play(option);
        client.open();
        Client::await("the name's screen",
                      [&] { return client.screen() != before && client.isAt<LiveNameInputScreen>(); });
        client.type("Maria");
        client.tap(SkinConst::EnterButtonSkin());
        return Client::asksForPermission();
    };
    EXPECT_FALSE(asks("the setting enabledMobileRemarks is \"0\""));
    EXPECT_TRUE(asks("the setting enabledMobileRemarks is \"1\""));
    EXPECT_TRUE(asks("the center refuses connect with NO")) << "the last question went with its seminar";
    client.allowDevices();
    Client::await("the refusal", Client::asks);
    client.answer();
    Client::await("the name's screen", [this] { return client.isAt<LiveNameInputScreen>(); });
    client.play("the center recovers");
    client.tap(SkinConst::EnterButtonSkin());
    EXPECT_FALSE(Client::asksForPermission()) << "it is still the same seminar";
    Client::await("the room", [this] { return client.isAt<LiveScreen>(); });
    EXPECT_TRUE(asks(""));
}

TEST_F(OnAir, isNotAllowedByWhoFillsInAFormAsALinkOpens)
{
    client.play("the setting userName is \"Maria\"");
    client.open();
    Client::await("the question for permission", Client::asksForPermission);
    for (int field = 0; field < 10; ++field) {
        client.pressKey(Qt::Key_Tab);
        client.pressKey(KeyEvent::Enter);
        letPass(100);
    }
    // By now the question has been up for about a second and has still taken no key. After half a
    // second without keys the same two keys allow.
    EXPECT_EQ(CaptureDevices::instance().permission(CaptureDevices::Kind::Camera), u"unknown"_s);
    letPass(500);
    client.pressKey(Qt::Key_Tab);
    client.pressKey(KeyEvent::Enter);
    EXPECT_EQ(CaptureDevices::instance().permission(CaptureDevices::Kind::Camera), u"granted"_s);
}

/// The Return key has brought the question to where "Enter" was.
TEST_F(OnAir, isAllowedInTheEndByWhoKeepsTappingQuickly)
{
    const auto isAllowed = [] {
        return CaptureDevices::instance().permission(CaptureDevices::Kind::Camera) == u"granted"_s;
    };
    client.open();
    Client::await("the name's screen", [this] { return client.isAt<LiveNameInputScreen>(); });
    client.type("Maria");
    client.pressKey(KeyEvent::Enter);
    ASSERT_TRUE(Client::asksForPermission());
    letPass(100);
    const auto allow = findVisible<LabelButton>(Client::shown());
    const QPointF place = allow->toStage(allow->bounds().center());
    int taps = 0;
    for (; taps < 10 && !isAllowed(); ++taps) {
        client.stage->pointerPressed(place);
        client.stage->pointerReleased(place);
        letPass(300);
    }
    // The taps fall about 100, 400, 700, 1000 and 1300 ms after the question, and the third,
    // fourth or fifth has to be the one that allows.
    EXPECT_GT(taps, 2) << "the first ones were meant for what lay there before";
    EXPECT_LT(taps, 6);
}

TEST_F(OnAir, asksInTheRoomForWhatWasPluggedInSince)
{
    client.enterRoom();
    CaptureDevices::instance().forgetPermissions();  // nobody could ask for it before
    client.tap(SkinConst::MicCameraSettingButtonSkin());
    Client::await("the question for permission", Client::asksForPermission);
    client.pressBack();
    client.answer();
    EXPECT_TRUE(client.shows(SkinConst::ToggleSwitchSkin())) << "the settings stay open below";
    EXPECT_FALSE(client.shows(SkinConst::FrontCameraButtonSkin()));
}

TEST_F(OnAir, asksNothingMoreOnceTheRoomHasClosed)
{
    client.enterRoom();
    CaptureDevices::instance().forgetPermissions();
    client.tap(SkinConst::MicCameraSettingButtonSkin());
    Client::await("the question for permission", Client::asksForPermission);
    client.play("the seminar ends");
    Client::await("the end", [this] { return client.isAt<LiveFinishScreen>(); });
    EXPECT_FALSE(Client::asksForPermission());
}

TEST_F(OnAir, sendsNoPictureWhileTheVideoIsOff)
{
    client.enterRoom();
    speak();
    client.tap(SkinConst::MicCameraSettingButtonSkin());
    client.tap(SkinConst::ToggleSwitchSkin());
    letPass(500);
    const auto before = sent(Type::Video).size();
    // The sound that goes on shows that the connection still works, so the missing pictures are
    // due to the switch.
    EXPECT_TRUE(isSending(Type::Audio));
    letPass(1000);
    EXPECT_EQ(sent(Type::Video).size(), before);
    client.tap(SkinConst::ToggleSwitchSkin());
    EXPECT_TRUE(waitFor([&] {
        const auto pictures = sent(Type::Video);
        // Begins behind the pictures counted before, as there may be key frames among those too.
        // Others can start to decode only at a key frame, so a new one must follow the switch.
        return std::any_of(pictures.begin() + static_cast<std::ptrdiff_t>(before), pictures.end(), service::isKeyFrame);
    })) << "others can't show it";
}

TEST_F(OnAir, keepsWhatIsOffUntilTheUserLeaves)
{
    client.enterRoom();
    client.tap(SkinConst::MicCameraSettingButtonSkin());
    client.tap(SkinConst::ToggleSwitchSkin());
    turnVolumeDown();
    client.closeWindows();
    Client::toBackground();
    Client::toForeground();
    Client::await("the room", [this] { return client.isAt<LiveScreen>(); });
    letPass(600);
    client.closeWindows();
    client.play("Maria speaks");
    // Silence is still sent as sound, whereas a camera that is off sends nothing. Waiting for
    // sound comes first, so that the next two checks have something to judge.
    EXPECT_TRUE(isSending(Type::Audio));
    EXPECT_FALSE(isAudible());
    EXPECT_EQ(sent(Type::Video).size(), 0);
    const auto& maria = client.seminar.center().person("Maria");
    EXPECT_TRUE(maria.isCameraOff && maria.isMuted) << "others wait for the picture";

    // Leaving must reset both: speak() asserts that pictures arrive, and as the sound was silent
    // up to here, isAudible() can become true only through what comes after.
    client.pressBack();
    client.answer();
    Client::await("the last screen", [this] { return client.isAt<LiveFinishScreen>(); });
    client.enterRoom();
    speak();
    EXPECT_TRUE(isAudible());
}

TEST_F(OnAir, endsWithTheUsersWordWhateverTheServerSays)
{
    client.enterRoom();
    speak();
    endTurnUnheard();
    EXPECT_TRUE(client.shows(SkinConst::EndParticipationButtonSkin())) << "the turn lasts until the server agrees";
    client.play("the speaker stops");
    speak();
}

/// The hosts show the audience's cameras all the while.
TEST_F(OnAir, lastsFromTurnToTurnWhereCamerasAreShownAtRandom)
{
    client.enterRoom();
    client.play("the center calls startRandomPlayPublishing");
    speak();
    // The user's word also stops the random showing, which began before the turn and hasn't ended.
    endTurnUnheard();
    client.play("Maria is called to the floor");
    EXPECT_TRUE(isSending(Type::Video)) << "the user has agreed once more";
    endTurnUnheard();
    // With the turn over, the random showing is still on, and the camera goes back to it with the
    // agreement given for the last turn.
    client.play("the speaker stops");
    EXPECT_TRUE(isSending(Type::Video));
    speak();
}

}  // namespace
}  // namespace aulivo::testing
