/*
 * Plays through how a user asks for the floor, is offered it, takes or declines it and gives it
 * back. A test opens the room, lets the seminar play sentences and taps buttons that are found by
 * their skins. It then checks which of them are shown and how often a request such as startRemark
 * was called. Time moves on through letPass and waitFor, so what must not happen is checked after
 * a pause long enough for it to have happened. Later tests lock the screen, swap the capture
 * devices and mix all of this at random.
 */
#include <random>

#include "business/speaking/LiveAudienceRemarkRequestModel.h"
#include "business/video/LiveMovieControlModel.h"
#include "components/LiveRoomTest.h"
#include "components/room/LiveRoomWindows.h"
#include "components/room/LiveSettingsPanelComponent.h"
#include "components/speaking/CamMicSettingsContent.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/users/MyUserData.h"
#include "media/LocalMobileCameraManager.h"
#include "media/PlayedDevices.h"
#include "runtime/media/cameras/CameraDevice.h"
#include "runtime/media/pictures/PictureConverter.h"
#include "runtime/media/pictures/VideoDisplay.h"
#include "runtime/platform/Presence.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// A room with the button to ask for the floor and the one to leave it.
class SpeakingWindowsTest : public testing::LiveRoomTest {
protected:
    // A test that ended before open() made the panel has nothing to take down. Otherwise the
    // windows go before the panel, and after both no popup may be left over from the test,
    // whatever it did.
    ~SpeakingWindowsTest() override
    {
        if (!panel)
            return;
        windows->destroy();
        panel->destroy();
        EXPECT_FALSE(mobile.app->popupView());
        EXPECT_TRUE(testing::Member::leave());
    }

    // Call this first in a test, for the other helpers expect the room to be there. It comes back
    // once the button to ask for the floor is shown. A failed assertion in here leaves only this
    // method, and the test itself goes on.
    void open()
    {
        enter();
        panel = make<LiveSettingsPanelComponent>(false);
        mobile.app->mainContainer()->addChild(panel);
        windows = make<LiveRoomWindows>();
        LiveMovieControlModel::getInstance()->init();  // as who has a place for movies does
        ASSERT_TRUE(waitFor([this] { return isShown(request); }));
    }
    // Gives work that is already due a turn before it looks, whereas isShown alone tells how
    // things stand at this very moment.
    bool opens(const SkinClassSet& skin)
    {
        letPass(0);
        return isShown(skin);
    }
    static std::shared_ptr<LiveAudienceRemarkRequestModel> state()
    {
        return LiveAudienceRemarkRequestModel::getInstance();
    }

    const SkinClassSet request = SkinConst::AudienceRemarkRequestButtonSkin();
    const SkinClassSet withdraw = SkinConst::AudienceRemarkRequestCancelButtonSkin();
    const SkinClassSet participate = SkinConst::DialogParticipateButtonSkin();
    const SkinClassSet reject = SkinConst::DialogRejectButtonSkin();
    const SkinClassSet countdown = SkinConst::CountdownSkin();
    const SkinClassSet stop = SkinConst::EndParticipationButtonSkin();
    std::shared_ptr<LiveSettingsPanelComponent> panel;
    std::shared_ptr<LiveRoomWindows> windows;
};

TEST_F(SpeakingWindowsTest, leadToTheFloorAndBack)
{
    open();
    click(request);
    answer();
    ASSERT_TRUE(opens(withdraw));
    EXPECT_FALSE(isShown(request));

    seminar.play("Me is offered the floor");
    ASSERT_TRUE(opens(participate));
    EXPECT_FALSE(isShown(withdraw));
    click(participate);
    ASSERT_TRUE(isShown(countdown));
    EXPECT_FALSE(isShown(participate));
    // The countdown lasts 3000 ms: at 2900 nothing may have been started, and the last 100 bring
    // exactly one start.
    letPass(2900);
    EXPECT_EQ(calls("startRemark"), 0);
    letPass(100);
    EXPECT_FALSE(isShown(countdown));
    ASSERT_TRUE(opens(stop));
    EXPECT_EQ(calls("startRemark"), 1);

    click(stop);
    answer();
    EXPECT_TRUE(waitFor([&] { return !isShown(stop) && isShown(request); }));
}

TEST_F(SpeakingWindowsTest, beginAnewAfterAStartThatTheServerRefuses)
{
    open();
    seminar.play("Me mutes");
    click(request);
    answer();
    ASSERT_TRUE(opens(withdraw));
    // The second round shows that a failed start leaves nothing behind. Each time the countdown
    // runs out, the notice is read and the button to ask is back, and the next offer must open its
    // window just as the first did.
    for (int round = 1; round <= 2; ++round) {
        seminar.play("Me is offered the floor");
        ASSERT_TRUE(opens(participate)) << "round " << round;
        click(participate);
        EXPECT_FALSE(isShown(request));
        letPass(3000);
        EXPECT_TRUE(opens(request));
        EXPECT_TRUE(reads("NOTICE_CANCELED_AUDIENCE_REMARK"));
    }
}

TEST_F(SpeakingWindowsTest, offerNoWayToTheFloorToWhoHasIt)
{
    open();
    click(request);
    // The question that the tap has opened is still unanswered here. Getting the floor has to
    // close it, or the user would be asked about something already settled.
    seminar.play("Me speaks");
    ASSERT_TRUE(opens(stop));
    EXPECT_FALSE(isShown(request)) << "though nobody had offered it";
    mobile.letSlidesEnd();
    EXPECT_FALSE(mobile.app->modalView()) << "nor asks whether to ask for it";
    seminar.play("Me is refused the floor");
    // An absence cannot be waited for, so a late refusal gets 50 ms in which it could wrongly
    // bring the button back.
    letPass(50);
    EXPECT_FALSE(isShown(request));
    seminar.play("the speaker stops");
    EXPECT_TRUE(opens(request));
    EXPECT_FALSE(isShown(stop));
}

TEST_F(SpeakingWindowsTest, closeWhenTheFloorIsNotToBeHad)
{
    open();
    // The rows build on each other and keep their order: the third closes the desktop that the
    // second has opened, and the fourth stops the movie of the third. A line break parts two
    // sentences that are played together.
    const struct {
        const char* sentence;
        std::size_t refusals;  // of the user
    } happenings[] = {
        {"Me is refused the floor", 0},
        {"Anna shares a desktop", 1},
        {"the desktop closes\nthe movie plays", 1},
        {"the movie stops\nAnna stops presenting", 1},
    };
    for (const auto& [sentence, refusals] : happenings) {
        // The calls add up over the rows, so each row is measured against the count before it. The
        // totals run 0, 1, 2, 3, as being refused from outside needs no answer from the user.
        const auto before = calls("disagreeRemark");
        seminar.play("Me is called to the floor");
        ASSERT_TRUE(opens(countdown)) << sentence;
        seminar.play(sentence);
        letPass(0);
        EXPECT_FALSE(isShown(countdown)) << sentence;
        EXPECT_EQ(calls("disagreeRemark"), before + refusals) << sentence;
        EXPECT_TRUE(state()->isNutral());
    }
    // This outlasts a countdown of 3000 ms. A timer that survived its closed window would show up
    // as a start.
    letPass(5000);
    EXPECT_EQ(calls("startRemark"), 0);
}

TEST_F(SpeakingWindowsTest, takeEachOthersPlace)
{
    open();
    seminar.play("Me is offered the floor");
    ASSERT_TRUE(opens(participate));
    seminar.play("Me is called to the floor");
    ASSERT_TRUE(opens(countdown));
    EXPECT_TRUE(mobile.app->popupViewStack().empty()) << "the first question is gone";
    seminar.play("Me is offered the floor");
    ASSERT_TRUE(opens(reject));
    // The countdown that the second offer has replaced would have run out by now. The wait proves
    // that it was stopped and not merely hidden.
    letPass(5000);
    EXPECT_EQ(calls("startRemark"), 0);
    click(reject);
    EXPECT_TRUE(waitFor([&] { return calls("disagreeRemark") == 1; }));
    EXPECT_FALSE(mobile.app->popupView());
}

TEST_F(SpeakingWindowsTest, asksNoMoreOnceTheUserIsCalledOn)
{
    open();
    // The tap only opens the question whether to ask. The offer then makes the question pointless,
    // so it has to go without an answer and without a request being sent.
    click(request);
    ASSERT_TRUE(mobile.app->modalView());
    seminar.play("Me is offered the floor");
    ASSERT_TRUE(opens(participate));
    mobile.letSlidesEnd();
    EXPECT_FALSE(mobile.app->modalView());
    EXPECT_EQ(calls("requestRemark"), 0);
}

TEST_F(SpeakingWindowsTest, takeNoAnswerOnceTheQuestionIsSettled)
{
    open();
    seminar.play("Me speaks");
    ASSERT_TRUE(opens(stop));
    click(stop);
    mobile.letSlidesEnd();
    // The sheet is kept from before the speaker stops, because modalView() no longer gives it
    // afterwards, while a finger could still reach it as it slides away.
    const auto sheet = mobile.app->modalView();
    seminar.play("the speaker stops");
    ASSERT_TRUE(waitFor([this] { return !mobile.app->modalView(); }));
    answer(*sheet, 0);  // it still slides away
    letPass(50);
    EXPECT_EQ(calls("endRemark"), 0);
}

TEST_F(SpeakingWindowsTest, keepTheCameraOfWhoSpeaks)
{
    // Played devices take the place of the real ones before the room opens, so the test needs no
    // camera.
    CaptureDevices::setInstance(std::make_shared<testing::PlayedDevices>());
    open();
    CamMicSettingsContent::show();
    const SkinClassSet lock = SkinConst::DisableChangeCameraSkin();
    EXPECT_FALSE(isShown(lock));
    click(SkinConst::BackCameraButtonSkin());
    EXPECT_EQ(LocalMobileCameraManager::currentCameraPosition(), u"back");
    // The second tap hits the button that is already chosen. A plain toggle would clear the choice
    // here.
    click(SkinConst::BackCameraButtonSkin());
    EXPECT_EQ(LocalMobileCameraManager::currentCameraPosition(), u"back") << "a tap never clears the choice";

    seminar.play("Me speaks");
    ASSERT_TRUE(waitFor([] { return MyUserData::getInstance()->isSpeaker(); }));
    const auto cover = find(lock);
    ASSERT_TRUE(cover);
    // The parent is drawn, so that the list under the cover is in the picture too. A point near
    // the corner must have the same colour as one at the left edge halfway down, where the cover
    // surely lies.
    const QImage seen = drawToPicture(*cover->parent(), QSizeF(cover->width(), cover->height()).toSize());
    EXPECT_EQ(seen.pixelColor(2, 2), seen.pixelColor(2, seen.height() / 2)) << "the list shines through at its corners";
    // While the user speaks the cover takes the tap, so the choice stays with the back camera.
    click(SkinConst::FrontCameraButtonSkin());
    EXPECT_EQ(LocalMobileCameraManager::currentCameraPosition(), u"back");
    seminar.play("the speaker stops");
    EXPECT_TRUE(waitFor([&] { return !isShown(lock); }));
    CamMicSettingsContent::close();
    // Closing a second time finds nothing open and has to do no harm.
    CamMicSettingsContent::close();
    EXPECT_FALSE(mobile.app->popupView());
}

/// Behind a locked screen the room goes on.
TEST_F(SpeakingWindowsTest, declineWhileNobodyIsThere)
{
    open();
    const auto lock = [](bool isLocked) { Presence::getInstance()->set(Presence::Sign::Locked, isLocked); };
    std::size_t refusals = 0;
    for (const char* call : {"Me is offered the floor", "Me is called to the floor"}) {
        // With true the window opens first and the screen is locked over it. With false the screen
        // is locked before the call comes, and no window may open at all. Both ways lead to one
        // refusal, so the four rounds end with four.
        for (const bool isOpenBefore : {true, false}) {
            SCOPED_TRACE(call);
            lock(!isOpenBefore);
            seminar.play(call);
            letPass(0);
            EXPECT_EQ(mobile.app->popupView() != nullptr, isOpenBefore);
            // In the rounds that began locked this sets the same state again, which must not
            // refuse a second time.
            lock(true);
            // Long enough for a countdown to run out, had it gone on behind the lock.
            letPass(5000);
            EXPECT_FALSE(mobile.app->popupView());
            EXPECT_EQ(calls("disagreeRemark"), ++refusals);
            lock(false);
            EXPECT_TRUE(opens(request));
        }
    }
    EXPECT_EQ(calls("startRemark"), 0);
}

TEST_F(SpeakingWindowsTest, openNoCameraWhileNobodyIsThere)
{
    CaptureDevices::setInstance(std::make_shared<testing::PlayedDevices>());
    open();
    LocalMobileCameraManager::prepareEnterToLive();
    bool isRunning = false;
    // The flag follows the camera's own activity events. The listener is there before the settings
    // are shown, so the first start cannot be missed.
    LocalMobileCameraManager::currentCamera()->addEventListener(
        CameraDevice::activity, [&](const Event& event) { isRunning = event.value().truth(); });
    const auto lock = [](bool isLocked) { Presence::getInstance()->set(Presence::Sign::Locked, isLocked); };
    lock(true);
    CamMicSettingsContent::show();  // as the room does once it is entered
    EXPECT_FALSE(isRunning);
    // Unlocking starts the camera, locking stops it, and unlocking starts it again. The last round
    // leaves it running, so that close() has something to stop.
    for (const bool isLocked : {false, true, false}) {
        lock(isLocked);
        EXPECT_EQ(isRunning, !isLocked);
    }
    CamMicSettingsContent::close();
    EXPECT_FALSE(isRunning);
}

TEST_F(SpeakingWindowsTest, showNobodyWhereTheChosenCameraSendsNothing)
{
    const auto devices = std::make_shared<testing::PlayedDevices>();
    // Only the camera with this index gets a picture. The other one can be chosen but sends
    // nothing.
    constexpr int front = 1;
    devices->pictures[front] =
        std::make_shared<const VideoPicture>(PictureConverter::makeFrame({320, 240}, AV_PIX_FMT_YUV420P));
    CaptureDevices::setInstance(devices);
    open();
    CamMicSettingsContent::show();
    // The display is looked up anew each time. A width of 0 means that no picture is there, so one
    // left over from the front camera would be noticed after the switch.
    const auto seesSomebody = [this] {
        return testing::findVisible<VideoDisplay>(*mobile.app->popupView())->videoWidth() > 0;
    };
    EXPECT_TRUE(seesSomebody());
    click(SkinConst::BackCameraButtonSkin());
    EXPECT_FALSE(seesSomebody());
    click(SkinConst::FrontCameraButtonSkin());
    EXPECT_TRUE(seesSomebody());
    CamMicSettingsContent::close();
}

TEST_F(SpeakingWindowsTest, findDevicesThatArePluggedInLater)
{
    const auto devices = std::make_shared<testing::PlayedDevices>();
    devices->pluggedIn.clear();
    devices->pluggedInMicrophones.clear();
    // Nobody has been asked for permission yet, and both questions will be answered with yes. What
    // is missing at first is therefore the devices, not the right to use them.
    devices->permissions = {{CaptureDevices::Kind::Camera, u"unknown"_s},
                            {CaptureDevices::Kind::Microphone, u"unknown"_s}};
    devices->answers = {{CaptureDevices::Kind::Camera, u"granted"_s}, {CaptureDevices::Kind::Microphone, u"granted"_s}};
    CaptureDevices::setInstance(devices);
    open();
    CamMicSettingsContent::show();
    EXPECT_FALSE(isShown(SkinConst::FrontCameraButtonSkin())) << "there is nothing to choose";
    CamMicSettingsContent::close();

    // A fresh PlayedDevices lends its default lists, as if everything had been plugged in between
    // two openings of the settings.
    devices->pluggedIn = testing::PlayedDevices().pluggedIn;
    devices->pluggedInMicrophones = testing::PlayedDevices().pluggedInMicrophones;
    CamMicSettingsContent::show();
    EXPECT_TRUE(isShown(SkinConst::FrontCameraButtonSkin()));
    seminar.play("Me speaks");
    // There is no publisher until the user is sent. The empty text then contains neither name, so
    // waitFor simply tries again.
    const auto sent = [this] {
        const auto& publisher =
            seminar.server().application("center").stream(MyUserData::getInstance()->pid).publisher();
        return publisher ? publisher->query() : QString();
    };
    EXPECT_TRUE(waitFor([&] { return sent().contains("cameraName=Front") && sent().contains("micName=Built-in"); }));
    CamMicSettingsContent::close();
}

/// Who speaks is sent and can end it. Everybody else has an offer, or the button to ask for one.
TEST_F(SpeakingWindowsTest, agreeWithTheRoleWhateverHappens)
{
    CaptureDevices::setInstance(std::make_shared<testing::PlayedDevices>());
    open();
    LocalMobileCameraManager::prepareEnterToLive();
    const QStringList sentences = {"Me is offered the floor",
                                   "Me is called to the floor",
                                   "Me is refused the floor",
                                   "Me speaks",
                                   "Ben speaks",
                                   "the speaker stops",
                                   "Me mutes",
                                   "Me unmutes",
                                   "Anna shares a desktop",
                                   "the desktop closes"};
    // Joining stands here twice, which makes it twice as likely as declining. The code below
    // relies on that order, as indices 0 and 1 count as joining.
    const std::vector taps = {participate, participate, reject};
    // Three things have to fit the role: whether the user is sent, whether the button to stop is
    // there, and whether the button to ask is there. The last one is also hidden from a listener
    // while an offer or a countdown is open.
    const auto agree = [this] {
        const auto me = MyUserData::getInstance();
        const bool isSent = seminar.server().application("center").stream(me->pid).publisher() != nullptr;
        const bool isOffered = isShown(participate) || isShown(countdown);
        return isSent == me->isSpeaker() && isShown(stop) == me->isSpeaker() &&
               isShown(request) == (!me->isSpeaker() && !isOffered);
    };
    QStringList story;
    // Without a seed the generator gives the same numbers in every run, so a failing story can be
    // repeated.
    std::minstd_rand random;
    // The first failure ends the walk, so the story in the message stops at the step that broke
    // the rule.
    for (int step = 0; step < 120 && !HasFailure(); ++step) {
        // Of the 15 chances, 0 to 9 play a sentence, 10 to 12 are taps, and 13 and 14 wait. A 12
        // gives tap 2, which declines. If its button is not shown, it becomes a wait as well.
        const auto chance = static_cast<qsizetype>(random() % 15);
        if (chance < sentences.size()) {
            story += sentences[chance];
            seminar.play(story.back());
        } else if (const auto tap = static_cast<std::size_t>(chance - sentences.size());
                   tap < taps.size() && isShown(taps[tap])) {
            story += tap < 2 ? "join in" : "decline";
            click(taps[tap]);
        } else {
            story += "wait";
            // As long as a countdown, so one that is open runs out and starts the user's turn.
            letPass(3000);
        }
        // The news gets a moment to arrive first. Otherwise the agreement from before this step
        // could pass for the one after it.
        letPass(10);
        EXPECT_TRUE(waitFor(agree)) << story.join(", ").toStdString();
    }
}

}  // namespace
}  // namespace aulivo
