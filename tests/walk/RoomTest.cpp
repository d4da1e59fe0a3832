#include <gtest/gtest.h>

#include "components/layout/LayoutPlayModeManager.h"
#include "components/video/LiveMovieSeatComponent.h"
#include "components/video/LivePresenterSeatComponent.h"
#include "components/video/LiveSharingSeatComponent.h"
#include "mobile/controls.h"
#include "screens/LiveFinishScreen.h"
#include "screens/LiveScreen.h"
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

    template <class View>
    [[nodiscard]] static bool isSeen()
    {
        const auto view = findVisible<View>(Client::shown());
        return view && view->width() > 0;
    }

    Guest client;
};

/// What is brought into view while it plays, and where the user is again afterwards.
TEST_F(Room, moviesAndDesktopsComeIntoViewAndGoAgain)
{
    using Layouts = LayoutPlayModeManager;
    client.enterRoom();
    const int begin = Client::isPhone() ? Layouts::MAX_WB_LAYOUT : Layouts::DEFAULT_LAYOUT;
    for (const int layout : {static_cast<int>(Layouts::MAX_VIDEO_LAYOUT), begin}) {
        for (const bool isMovie : {true, false}) {
            SCOPED_TRACE(u"layout %1, %2"_s.arg(layout).arg(isMovie ? u"movie"_s : u"desktop"_s).toStdString());
            Layouts::getInstance()->setCurrentLayout(layout);
            letPass(500);
            client.play(isMovie ? u"the movie plays"_s : u"Anna shares a desktop"_s);
            EXPECT_TRUE(waitFor(
                [&] { return isMovie ? isSeen<LiveMovieSeatComponent>() : isSeen<LiveSharingSeatComponent>(); }));
            letPass(1500);
            client.play(isMovie ? u"the movie ends\nthe movie stops"_s : u"the desktop closes"_s);
            EXPECT_TRUE(waitFor([&] { return Layouts::getInstance()->currentLayout() == layout; }));
            letPass(500);
        }
    }
}

TEST_F(Room, whatTheUserChoseMeanwhileStays)
{
    using Layouts = LayoutPlayModeManager;
    client.enterRoom();
    Layouts::getInstance()->setCurrentLayout(Layouts::MAX_VIDEO_LAYOUT);
    letPass(500);
    client.play("Anna shares a desktop");
    EXPECT_TRUE(waitFor([] { return isSeen<LiveSharingSeatComponent>(); }));
    letPass(1000);
    const int chosen = Client::isPhone() ? Layouts::MAX_WB_LAYOUT : Layouts::DEFAULT_LAYOUT;
    Layouts::getInstance()->setCurrentLayout(chosen);
    letPass(500);
    client.play("the desktop closes");
    letPass(1000);
    EXPECT_EQ(Layouts::getInstance()->currentLayout(), chosen);
}

/// A container that lays its children out twice costs seconds where the tree is deep.
TEST_F(Room, turningTheDeviceLaysEachContainerOutAFewTimes)
{
    client.enterRoom();
    letPass(1000);
    const std::function<int(const Node&)> containersIn = [&](const Node& node) {
        int count = dynamic_cast<const QZContainerBase*>(&node) ? 1 : 0;
        for (int i = 0; i < node.childCount(); ++i)
            count += containersIn(*node.childAt(i));
        return count;
    };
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
    client.answer(1);
    letPass(500);
    EXPECT_TRUE(client.isAt<LiveScreen>());
    EXPECT_TRUE(isSeen<LivePresenterSeatComponent>());
}

TEST_F(Room, manyOfThemLeaveNothingBehind)
{
    client.expectNothingLeftBy([&](int visit) {
        client.enterRoom();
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
