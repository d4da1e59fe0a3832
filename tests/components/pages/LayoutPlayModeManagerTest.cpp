/*
 * Switches through the layouts by number and checks what follows from it: first which events are
 * announced, then which video models receive pictures. The managers are single instances that keep
 * their layout from one step, and one test, to the next.
 */
#include "components/pages/LayoutPlayModeManager.h"

#include <gtest/gtest.h>

#include "business/video/VideoComponentModel.h"
#include "components/pages/LayoutPlayModeManagerEvent.h"
#include "components/video/MobileVideoPlayModeManager.h"
#include "support/Heard.h"

namespace aulivo {
namespace {

using Layouts = LayoutPlayModeManager;
using Told = LayoutPlayModeManagerEvent;

TEST(LayoutPlayModeManagerTest, announcesEachLayoutByItsName)
{
    const auto layouts = Layouts::getInstance();
    testing::Heard heard;
    heard.listenTo<Told>(*layouts,
                         {Told::DID_UPDATE_LAYOUT, Told::DONT_UPDATE_LAYOUT, Told::DID_UPDATE_LAYOUT_DEFAULT,
                          Told::DID_UPDATE_LAYOUT_MAX_CHAT, Told::DID_UPDATE_LAYOUT_MAX_SHARING},
                         [](const Told& event) { return event.type() + QString::number(event.layoutIndex()); });
    // The order matters, since each step starts from the layout before it. The second 7 changes
    // nothing and is answered with the other event, while 9 and 0 are no layouts and stay silent.
    // Where a layout has an event of its own, that comes before the general one.
    const struct {
        int layout = 0;
        QStringList news;
    } steps[] = {
        {7, {"didUpdateLayoutMaxSharing7", "didUpdateLayout7"}},
        {7, {"dontUpdateLayout7"}},
        {9, {}},
        {0, {}},
        {5, {"didChangeLayoutMaxChat5", "didUpdateLayout5"}},
        {1, {"didUpdateLayoutDeafult1", "didUpdateLayout1"}},
    };
    for (const auto& [layout, news] : steps) {
        layouts->setCurrentLayout(layout);
        EXPECT_EQ(heard.take(), news) << layout;
    }
    // Moves away from layout 1, so that init() has something to reset. The news of this move is
    // dropped, because only init() itself has to be silent.
    layouts->setCurrentLayout(3);
    heard.clear();
    layouts->init();
    EXPECT_EQ(layouts->currentLayout(), 1);
    EXPECT_TRUE(heard.isEmpty());
}

TEST(MobileVideoPlayModeManagerTest, receivesWhatTheLayoutHasAPlaceFor)
{
    const auto switches = MobileVideoPlayModeManager::getInstance();
    const auto presenter = make<VideoComponentModel>();
    const auto sharing = make<VideoComponentModel>();
    const auto movie = make<VideoComponentModel>();
    VideoPlayModeManager::setPresenterVideoModel(presenter);
    VideoPlayModeManager::setSharingVideoModel(sharing);
    VideoPlayModeManager::setMovieVideoModel(movie);
    // Writes one letter for each model that receives video, in the fixed order p, s, m, so two
    // answers can be compared as text.
    const auto received = [&] {
        QString kinds;
        for (const auto& [kind, model] : {std::pair(u'p', presenter), {u's', sharing}, {u'm', movie}}) {
            if (model->staticReceiveVideo())
                kinds += kind;
        }
        return kinds;
    };
    const QStringList expected = {"p", "sm", "m", "", "", "s", "", "psm"};
    for (int i = 0; i < expected.size(); ++i) {
        // The first seven entries belong to layouts 2 to 8 and the last one to layout 1. Entry 1,
        // "sm", is thus layout 3.
        const int layout = i < 7 ? i + 2 : 1;
        Layouts::getInstance()->setCurrentLayout(layout);
        EXPECT_EQ(received(), expected[i]) << layout;
    }
    // The switch for the whole app outweighs the layout. Turning it on again restores what the
    // current layout allows without the layout being set anew.
    switches->setAppReceiveVideo(false);
    Layouts::getInstance()->setCurrentLayout(Layouts::MAX_SHARING_LAYOUT);
    EXPECT_EQ(received(), QString());
    switches->setAppReceiveVideo(true);
    EXPECT_EQ(received(), u"s"_s);
    EXPECT_TRUE(presenter->staticReceiveAudio()) << "everybody is heard in every layout";
}

}  // namespace
}  // namespace aulivo
