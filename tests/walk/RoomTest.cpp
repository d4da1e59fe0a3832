/*
 * Walks a client through a seminar room and checks which view is in front while movies, desktops,
 * layouts and speakers come and go, while the device is turned, and when rooms are entered and
 * left many times. Room prepares the seminar before anybody enters. WatchingRoom plays an optional
 * script, enters, and from then on compares the visible views with a Seen value; HeldRoom does the
 * same under a protected layout. Scripts change the seminar, and the tests read the outcome from
 * what the shown screen holds.
 */
#include <gtest/gtest.h>

#include "components/chat/LiveTextChatComponent.h"
#include "components/video/LiveMovieSeatComponent.h"
#include "components/video/LivePresenterSeatComponent.h"
#include "components/video/LiveSharingSeatComponent.h"
#include "components/video/UserVideo.h"
#include "components/whiteboard/LiveWhiteboardComponent.h"
#include "foundation/users/MyUserData.h"
#include "mobile/controls.h"
#include "screens/LiveFinishScreen.h"
#include "screens/LiveScreen.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "ui/QZMobileApplication.h"
#include "walk/Guest.h"

namespace aulivo::testing {
namespace {

class Room : public ::testing::Test {
protected:
    Room()
    {
        client.seminar.settings().set("audienceRemarksOption", "0");
        client.play("Anna presents");
    }

    // A view can be found and still have no width, so it takes both to count as seen.
    template <class View>
    [[nodiscard]] static bool isSeen()
    {
        const auto view = findVisible<View>(Client::shown());
        return view && view->width() > 0;
    }

    Guest client;
};

/// On phones a page each, on tablets a layout: the people alone, the board alone or everything.
enum class Seen { People, Board, Desktop, Movie, Chat };

class WatchingRoom : public Room {
protected:
    // The script runs before the room is entered, so that a subclass has its settings in place by
    // then.
    explicit WatchingRoom(const QString& before = {})
    {
        client.play(before);
        client.enterRoom();
    }

    // People and Board don't count while the chat is visible, and Board doesn't during a movie
    // either. Desktop and Movie ask for their own view alone, so the inner call for Movie goes no
    // deeper.
    [[nodiscard]] static bool sees(Seen what)
    {
        const bool seesChat = isSeen<LiveTextChatComponent>();
        switch (what) {
        case Seen::People: return isSeen<LivePresenterSeatComponent>() && !seesChat;
        case Seen::Board: return isSeen<LiveWhiteboardComponent>() && !sees(Seen::Movie) && !seesChat;
        case Seen::Desktop: return isSeen<LiveSharingSeatComponent>();
        case Seen::Movie: return isSeen<LiveMovieSeatComponent>();
        case Seen::Chat: return seesChat;
        }
        return false;
    }
    // A failed ASSERT leaves only this helper; the test that called it goes on.
    void turnTo(Seen what)
    {
        client.turnTo([&] { return sees(what); });
        ASSERT_TRUE(sees(what));
    }
    // Looks twice: the wait ends as soon as the view is there, and the second look catches one
    // that is pushed away again within 700 ms. Where the expected view was in front all along,
    // only the second look tells anything.
    void play(const QString& script, Seen expected)
    {
        client.play(script);
        EXPECT_TRUE(waitFor([&] { return sees(expected); })) << qPrintable(script);
        letPass(700);  // nothing else slides in
        EXPECT_TRUE(sees(expected)) << qPrintable(script);
    }
};

/// What is brought into view while it plays, and where the user is again afterwards.
TEST_F(WatchingRoom, moviesAndDesktopsComeIntoViewAndGoAgain)
{
    for (const Seen begin : {Seen::People, Seen::Board}) {
        SCOPED_TRACE(static_cast<int>(begin));
        turnTo(begin);
        play(u"the movie plays"_s, Seen::Movie);
        play(u"the movie ends\nthe movie stops"_s, begin);
        play(u"Anna shares a desktop"_s, Seen::Desktop);
        // Sharing again while a desktop is in view must leave it there, and a single closing must
        // still lead back to where the user began.
        play(u"Anna shares a desktop"_s, Seen::Desktop);
        play(u"the desktop closes"_s, begin);
    }
}

/// On tablets a desktop lies over the movie.
TEST_F(WatchingRoom, whatEndsGivesWayToWhatStillPlays)
{
    // On phones the movie wins whichever of the two started last: first it joins the desktop, then
    // the desktop joins it.
    const Seen both = Client::isPhone() ? Seen::Movie : Seen::Desktop;
    turnTo(Seen::People);
    play(u"Anna shares a desktop"_s, Seen::Desktop);
    play(u"the movie plays"_s, both);
    play(u"the desktop closes"_s, Seen::Movie);
    play(u"Anna shares a desktop"_s, both);
    play(u"the movie stops"_s, Seen::Desktop);
    play(u"the desktop closes"_s, Seen::People);
}

TEST_F(WatchingRoom, whatTheUserChoseMeanwhileStays)
{
    turnTo(Seen::People);
    play(u"Anna shares a desktop"_s, Seen::Desktop);
    // Turning away by hand gives up the way back to the people, so the closing desktop must leave
    // the chat in front.
    turnTo(Seen::Chat);
    play(u"the desktop closes"_s, Seen::Chat);
}

TEST_F(WatchingRoom, whatThePresenterDoesMovesNobody)
{
    const Seen chosen = Client::isPhone() ? Seen::Chat : Seen::People;
    // The first eight events come in pairs of which the second undoes the first, so the script can
    // be played again during the movie.
    const QString news =
        u"Anna mutes\nAnna unmutes\nAnna goes away\nAnna comes back\nAnna hides\nAnna appears\nthe chat is off\n"
        "the chat is on\nthe avatar is {\"type\": 2, \"image\": \"\"}\nthe avatar is {\"type\": 1, \"image\": \"\"}"_s;
    turnTo(chosen);
    play(news, chosen);
    play(u"the movie plays"_s, Seen::Movie);
    // The movie has taken the view, so the choice has to be made once more before the news is
    // repeated.
    turnTo(chosen);
    play(news, chosen);
}

TEST_F(WatchingRoom, hostsCanInsistOnALayoutDuringAMovie)
{
    play(u"the layout is 10"_s, Seen::People);
    play(u"the movie plays"_s, Seen::Movie);
    // The same number as before the movie: being told again has to count although the value hasn't
    // changed.
    play(u"the layout is 10"_s, Seen::People);
}

/// Nobody can turn elsewhere.
class HeldRoom : public WatchingRoom {
protected:
    // The first setting replaces the "0" that Room has set. Under layout 12 the tests expect the
    // board.
    HeldRoom()
        : WatchingRoom(
              uR"(
              the setting audienceRemarksOption is "1"
              the setting isLayoutProtect is "1"
              the layout is 12
          )"_s)
    {
    }
};

TEST_F(HeldRoom, whoHasSpokenIsBackWhereHostsHoldEverybody)
{
    // Waits for the role first and then gives the view 700 ms to follow it.
    const auto speak = [this] {
        client.play("Maria is called to the floor");
        Client::await("the floor", [] { return MyUserData::getInstance()->isSpeaker(); });
        letPass(700);
        EXPECT_TRUE(isSeen<LivePresenterSeatComponent>());
    };
    EXPECT_TRUE(sees(Seen::Board));
    speak();
    play(u"the speaker stops"_s, Seen::Board);

    // A call that ends in a refusal must lead back to the board just like a speech that was held.
    client.play("Maria is called to the floor");
    letPass(1000);
    play(u"Maria is refused the floor"_s, Seen::Board);

    speak();
    play(u"the movie plays"_s, Seen::Movie);
    // The board has to return here, not the presenter who was in view before the movie.
    play(u"the movie stops\nthe speaker stops"_s, Seen::Board);
}

/// A container that lays its children out twice costs seconds where the tree is deep.
TEST_F(Room, turningTheDeviceLaysEachContainerOutAFewTimes)
{
    client.enterRoom();
    letPass(1000);
    // Counts the node itself and everything below it. It is held in a std::function because the
    // lambda calls itself by name.
    const std::function<int(const Node&)> containersIn = [&](const Node& node) {
        int count = dynamic_cast<const QZContainerBase*>(&node) ? 1 : 0;
        for (int i = 0; i < node.childCount(); ++i)
            count += containersIn(*node.childAt(i));
        return count;
    };
    // The counter is shared by all containers and keeps running, so only the difference around a
    // step says anything. With 40 containers, turning the device may cost up to 80 layouts.
    const auto layoutsOf = [](const std::function<void()>& step) {
        const auto before = QZContainerBase::layoutCount;
        step();
        return QZContainerBase::layoutCount - before;
    };
    const int containers = containersIn(*client.stage);
    EXPECT_LE(layoutsOf([&] {
                  client.stage->resize(client.stage->height(), client.stage->width());
                  letPass(100);
              }),
              2 * containers);
    // Nothing has changed since the last layout, hence a small fixed bound instead of one that
    // grows with the number of containers.
    EXPECT_LE(layoutsOf([] { QZMobileApplication::getInstance()->currentScreen()->layout(); }), 10);
}

/// Turning the device keeps what is shown.
TEST_F(Room, keepsItsLayoutAndWindowsWhenTheDeviceIsTurned)
{
    client.enterRoom();
    client.pressBack();
    Client::await("the question", Client::asks);
    letPass(500);
    const QSize size(static_cast<int>(client.stage->height()), static_cast<int>(client.stage->width()));
    client.resize(size);
    letPass(300);
    ASSERT_TRUE(Client::asks());
    // This answer stays in the room, whereas answer() without a number leaves it in the other
    // tests.
    client.answer(1);
    letPass(500);
    EXPECT_TRUE(client.isAt<LiveScreen>());
    EXPECT_TRUE(isSeen<LivePresenterSeatComponent>());
}

TEST_F(Room, showsNobodyElseUnderTheNameOfAPresenterWithoutACamera)
{
    client.enterRoom();
    client.showPeople();
    const auto hasPicture = [] {
        const auto seat = findVisible<LivePresenterSeatComponent>(Client::shown());
        return seat && !findVisible<UserVideo>(*seat)->videoSize().isEmpty();
    };
    ASSERT_TRUE(waitFor(hasPicture));
    client.play("Ben presents");
    // No change is expected, so a passing run waits the full six seconds.
    EXPECT_FALSE(waitFor([&] { return !hasPicture(); }, 6000)) << "Anna stays until Ben is seen";
    // Carl has no picture that could be waited for, so Anna's must go instead of standing under
    // his name.
    client.play("Carl has no camera\nCarl presents");
    EXPECT_TRUE(waitFor([&] { return !hasPicture(); }, 6000));
    client.play("Ben presents");
    EXPECT_TRUE(waitFor(hasPicture));
}

TEST_F(Room, manyOfThemLeaveNothingBehind)
{
    client.expectNothingLeftBy([&](int visit) {
        client.enterRoom();
        // Visits 5, 15, 25 and so on also go to the background and back, so that what this path
        // might leave behind is counted too.
        if (visit % 10 == 5) {
            Client::toBackground();
            Client::toForeground();
            Client::await("the room", [&] { return client.isAt<LiveScreen>(); });
            letPass(300);
        }
        client.pressBack();
        client.answer();
        Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
    });
}

}  // namespace
}  // namespace aulivo::testing
