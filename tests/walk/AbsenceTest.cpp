/*
 * Checks what the client gives up and what it keeps while nobody is in front of it. One test locks
 * the screen for a minute and looks for losses; the other plays a random story of up to 250 steps.
 * There each event changes both the real client and a small model of the rules. settle() then
 * draws the consequences in the model, and difference() is asked until the two agree or the time
 * is up. Whoever changes the rules must change the model with them.
 */
#include <gtest/gtest.h>

#include <random>

#include "app/MainModelLocator.h"
#include "business/speaking/LiveAudienceRemarkRequestModel.h"
#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "components/questionnaires/FormEnqueteTextArea.h"
#include "components/speaking/AudienceRemarkCountdownContent.h"
#include "components/speaking/AudienceRemarkStartContent.h"
#include "components/speaking/CamMicSettingsContent.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/users/MyUserData.h"
#include "mobile/controls.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "runtime/media/cameras/CameraDevice.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/platform/Presence.h"
#include "screens/LiveFinishScreen.h"
#include "screens/LiveScreen.h"
#include "screens/contents/OndemandScreen.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "walk/Viewer.h"

namespace aulivo::testing {
namespace {

using Sign = Presence::Sign;

/// Nobody is in front of the client for a while. Tablets stand for desktops, as both have the same client.
class Absence : public ::testing::Test {
protected:
    Absence() { client.play("Anna presents"); }

    static void set(Sign sign, bool isThere) { Presence::getInstance()->set(sign, isThere); }
    [[nodiscard]] std::size_t calls(const char* method)
    {
        return client.seminar.server().application("center").calls(method).size();
    }
    static std::shared_ptr<LiveAudienceRemarkRequestModel> floor()
    {
        return LiveAudienceRemarkRequestModel::getInstance();
    }

    Viewer client;
};

TEST_F(Absence, behindTheLockedScreenOfADesktopLosesNothing)
{
    if (Client::isPhone())
        GTEST_SKIP() << "Its client goes to the background.";
    client.enterRoom();
    const auto room = client.screen();
    client.turnTo([&] { return client.shows(SkinConst::ChatInputButtonSkin()); });
    floor()->requestRemarkAsSpeaker();
    ASSERT_TRUE(waitFor([] { return floor()->requesting(); }));
    client.play("the questionnaire starts");
    client.awaitQuestionnaire();
    const auto answer = findVisible<TextField>(*findVisible<FormEnqueteTextArea>(Client::shown()));
    answer->setText(u"Kyoto"_s);

    set(Sign::Locked, true);
    client.play("Ben joins\nBen says \"Hello!\"");
    letPass(60'000);
    set(Sign::Locked, false);
    letPass(1000);
    // The same object, not just the same kind of screen: a room left and entered again would be a
    // new one. The text field is compared in the same way.
    EXPECT_EQ(client.screen(), room);
    EXPECT_TRUE(floor()->requesting());
    EXPECT_EQ(findVisible<TextField>(*findVisible<FormEnqueteTextArea>(Client::shown())), answer);
    EXPECT_EQ(answer->text(), u"Kyoto"_s);
    client.play("the questionnaire stops\nBen says \"Bye!\"");
    // One line was said behind the lock and one after it; both must turn up.
    for (const char* line : {"Hello!", "Bye!"}) {
        const auto tells = [&](const TextField& text) { return text.text().contains(QString::fromUtf8(line)); };
        EXPECT_TRUE(waitFor([&] { return findVisible<TextField>(*client.stage, tells) != nullptr; })) << line;
    }
}

/// What a user finds, beside what is written down of it.
class AbsenceAtAnyTime : public Absence {
protected:
    // Document, Room and Recording must stay the first three, as a random number below 3 is cast
    // to a place. Menu is just where the story begins.
    enum class Place { Document, Room, Recording, Menu };

    /// By the table alone, from what has happened.
    struct Expected {
        Place place = Place::Menu;
        bool isLocked = false;
        bool isAsleep = false;
        bool isInBackground = false;
        bool isSpeaking = false;
        bool isCalled = false;
        int rooms = 0;  // entered so far

        [[nodiscard]] bool isSomebodyThere() const { return !isLocked && !isAsleep; }
        // To be called after an event and before comparing. A desktop in the room that is locked
        // stays in the foreground; if it sleeps as well it goes to the background, and waking it
        // while it is still locked leaves it there until the lock goes too.
        void settle()
        {
            // Read before isSpeaking is cleared below: speaking is what sends a locked desktop to
            // the background, and being there ends the speaking.
            const bool needsUser = Client::isPhone() || isSpeaking || place == Place::Recording;
            const bool wasInBackground = isInBackground;
            isInBackground = !isSomebodyThere() && (isInBackground || isAsleep || needsUser);
            if (!isSomebodyThere())
                isCalled = false;
            if (isInBackground)
                isSpeaking = false;
            // Coming back to the room enters it anew, which counts as another visit.
            if (place == Place::Room && wasInBackground && !isInBackground)
                ++rooms;
        }
    };

    AbsenceAtAnyTime()
    {
        // Ends at the first index without a camera.
        for (int i = 0; const auto camera = CameraDevice::get(i); ++i) {
            // Starts and stops are added up, so the sum tells how many cameras run at the moment.
            camera->addEventListener(CameraDevice::activity,
                                     [this](const Event& event) { camerasRunning += event.value().truth() ? 1 : -1; });
            cameras.push_back(camera);
        }
    }

    static bool seesPresenter()
    {
        // Each link may be missing, so the next one is asked only if the one before is there.
        const auto presenter = VideoPlayModeManager::presenterVideoModel();
        return presenter && presenter->ns() && presenter->ns()->pictures()->picture();
    }

    /// Empty once all is as expected.
    [[nodiscard]] QString difference()
    {
        // Counts visits as a side effect: a LiveScreen other than the last one is a new visit. The
        // last one is remembered because waitFor asks repeatedly and must not count it twice.
        const auto room = std::dynamic_pointer_cast<LiveScreen>(client.screen());
        if (room && room != lastRoom.lock()) {
            lastRoom = room;
            ++roomsSeen;
        }
        const bool isInRoom = expected.place == Place::Room && !expected.isInBackground;
        const bool isOffered = AudienceRemarkStartContent::isOpen() || AudienceRemarkCountdownContent::isOpen();
        // Outside the room or in the background the camera must be off. In the room it runs for a
        // speaker, or for the open settings as long as somebody is there.
        const bool needsCamera =
            isInRoom && (expected.isSpeaking || (CamMicSettingsContent::isOpen() && expected.isSomebodyThere()));
        // True means that client and model agree. "playing" goes one way: in the background
        // nothing may play, while in the foreground both are allowed.
        const std::pair<const char*, bool> agreements[] = {
            {"background", MainModelLocator::getInstance()->applicationActivation != expected.isInBackground},
            {"room", (room != nullptr) == isInRoom && LiveRoomDataManager::getInstance()->logined() == isInRoom},
            {"picture", !isInRoom || Client::isPhone() || seesPresenter()},  // phones may show another page
            {"visit", roomsSeen == expected.rooms},
            {"recording", client.isAt<OndemandScreen>() == (expected.place == Place::Recording)},
            {"playing", !expected.isInBackground || !OndemandTimelineManager::getInstance()->isPlaying()},
            {"air", (isInRoom && MyUserData::getInstance()->isSpeaker()) == expected.isSpeaking},
            {"offer", isOffered == expected.isCalled && (!isInRoom || floor()->isAssigned() == expected.isCalled)},
            {"camera", camerasRunning == (needsCamera ? 1 : 0)},
        };
        QStringList wrong;
        for (const auto& [what, agrees] : agreements) {
            if (!agrees)
                wrong += QString::fromUtf8(what);
        }
        return wrong.join(u", ");
    }

    void enterPlace(Place place)
    {
        if (place == Place::Room) {
            client.open();
            client.enterName();
            // Counts the entry itself; settle() adds the returns from the background.
            ++expected.rooms;
        } else if (place == Place::Recording) {
            client.openContent(u"recording"_s);
            client.start();
        } else {
            client.openContent(u"document"_s);
            client.start();
        }
        expected.place = place;
        expected.isSpeaking = expected.isCalled = false;
    }

    /// Tells what it was; nothing if it can't happen now.
    QString happen(int what)
    {
        const bool isInRoom = client.isAt<LiveScreen>() && !expected.isInBackground;
        switch (what) {
        case 0:
        // Flips the model and hands the new value to the client in one go.
        case 1: set(Sign::Locked, expected.isLocked = !expected.isLocked); return u"lock or unlock"_s;
        case 2: set(Sign::Asleep, expected.isAsleep = !expected.isAsleep); return u"sleep or wake"_s;
        case 3:
        case 4:
            if (!isInRoom || expected.isSpeaking)
                return {};
            client.play(what == 3 ? u"Maria is offered the floor"_s : u"Maria is called to the floor"_s);
            expected.isCalled = true;
            // A call to the floor counts down, and wait() turns it into speaking; an offer just
            // stands until something else happens.
            isCountingDown = what == 4;
            return u"call"_s;
        case 5:
            if (!isInRoom)
                return {};
            client.play("Maria speaks");
            expected.isSpeaking = true;
            expected.isCalled = false;
            return u"speak"_s;
        case 6:
            if (!isInRoom || !expected.isSpeaking)
                return {};
            client.play("the speaker stops");
            expected.isSpeaking = false;
            return u"end of the turn"_s;
        case 7:
            if (!expected.isSomebodyThere())
                return {};
            enterPlace(static_cast<Place>(random() % 3));
            return u"go to place %1"_s.arg(static_cast<int>(expected.place));
        case 8:
            wait();
            Presence::getInstance()->windowIsUsed();  // the lock has broken down
            expected.isLocked = false;
            return u"wait and press"_s;
        default: wait(); return u"wait"_s;
        }
    }

    void wait()
    {
        letPass(5000);
        // The countdown is over in any case, but it leads to speaking only if the call still
        // stands. Called and then locked, settle() has already dropped the call, so nothing
        // follows.
        if (std::exchange(isCountingDown, false) && std::exchange(expected.isCalled, false))
            expected.isSpeaking = true;
    }

    Expected expected;
    bool isCountingDown = false;
    std::vector<std::shared_ptr<CameraDevice>> cameras;
    int camerasRunning = 0;
    // Weak, so that remembering the room doesn't keep it alive after the client has left it.
    std::weak_ptr<QZScreen> lastRoom;
    int roomsSeen = 0;
    // Without a seed it yields the same sequence in each run, so a failure can be repeated.
    std::minstd_rand random;
};

TEST_F(AbsenceAtAnyTime, endsWhatNeedsItsUserAndNothingElse)
{
    QStringList story;
    // Stops at the first failure, as client and model may no longer match from there on.
    for (int step = 0; step < 250 && !HasFailure(); ++step) {
        const QString event = happen(static_cast<int>(random() % 10));
        if (event.isEmpty())
            continue;
        story += event;
        expected.settle();
        EXPECT_TRUE(waitFor([&] { return difference().isEmpty(); }, 2000))
            << difference().toStdString() << " after " << story.join(u", ").toStdString();
    }
}

}  // namespace
}  // namespace aulivo::testing
