/*
 * Checks how the application stacks screens, modal views, popups and popovers on a stage of 800 by
 * 600, and what it tells the views on the way. Screens add their name and the call they got to one
 * shared list, which a test takes and compares in order. Tests move time on with letPass() and
 * letSlidesEnd(), so they can stop in the middle of a slide and look. What is expected before
 * either of them runs has to happen within the call itself.
 */
#include <gtest/gtest.h>

#include "mobile/MobileStage.h"
#include "runtime/time/Schedule.h"
#include "runtime/tween/Tween.h"
#include "support/Heard.h"
#include "support/waitFor.h"
#include "ui/QZApplicationEvent.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::MobileStage;
using testing::ToldScreen;

// Keeps its content as child 0, which is where content() looks; so setContent() has to take the
// old one out before it adds the new one.
class Frame final : public IQZPopoverSkin {
public:
    std::shared_ptr<QZContainer> content() const override { return std::dynamic_pointer_cast<QZContainer>(childAt(0)); }
    void setContent(const std::shared_ptr<QZContainer>& content) override
    {
        removeChildAt(0);
        addChild(content);
    }
};

class ApplicationTest : public ::testing::Test {
protected:
    std::shared_ptr<ToldScreen> screen(const char* name) { return make<ToldScreen>(name, told); }
    QStringList take() { return std::exchange(told, {}); }

    // Stands before the stage, since members go in reverse order: screens that the stage still
    // holds write into a list that outlives them.
    QStringList told;
    MobileStage mobile;
    std::shared_ptr<QZMobileApplication> app = mobile.app;
};

TEST_F(ApplicationTest, replacesAScreenWithinOneHandler)
{
    const auto a = screen("a");
    const auto b = screen("b");
    app->pushView(a);
    EXPECT_EQ(take(), QStringList({"awillPush", "adidPush"}));
    EXPECT_EQ(a->width(), 800);
    // Without a slide, willPop comes at once but didPop only a frame later. b arrives in between,
    // and a must be gone all the same.
    app->popView();
    app->pushView(b);
    EXPECT_EQ(take(), QStringList({"awillPop", "bwillPush", "bdidPush"}));
    letPass(Schedule::frameMs);
    EXPECT_EQ(take(), QStringList({"adidPop"}));
    EXPECT_EQ(app->mainContainer()->childIndex(a.get()), -1);
    EXPECT_EQ(app->currentScreen(), b);
}

TEST_F(ApplicationTest, slidesScreensInAndOut)
{
    const auto a = screen("a");
    const auto b = screen("b");
    app->pushView(a);
    app->pushView(b, true);
    EXPECT_EQ(b->x(), 800);
    EXPECT_EQ(app->currentScreen(), b);
    mobile.letSlidesEnd();
    EXPECT_EQ(b->x(), 0);
    // Once covered, a leaves the tree; popping b has to bring it back and tell it to resume.
    EXPECT_EQ(a->parent(), nullptr);
    take();
    app->popView(true);
    mobile.letSlidesEnd();
    EXPECT_EQ(take(), QStringList({"bwillPop", "bdidPop", "aresume"}));
    EXPECT_EQ(a->x(), 0);
    EXPECT_EQ(b->parent(), nullptr);
}

TEST_F(ApplicationTest, slidesOnFromWhereAScreenIs)
{
    const auto a = screen("a");
    app->pushView(a, true);
    letPass(150);
    // Turning round starts from this place, not from 0 or 800. didPush is missing from the list
    // below, as the slide in never reached its end.
    const double onItsWay = a->x();
    EXPECT_GT(onItsWay, 0);
    app->popView(true);
    EXPECT_EQ(a->x(), onItsWay);
    mobile.letSlidesEnd();
    EXPECT_EQ(take(), QStringList({"awillPush", "awillPop", "adidPop"}));
}

TEST_F(ApplicationTest, cachesOnlyWhatCanBeSeen)
{
    const auto shown = make<Component>();
    const auto hidden = make<Component>();
    const auto insideHidden = make<Component>();
    app->mainContainer()->addChild(shown);
    app->mainContainer()->addChild(hidden);
    hidden->addChild(insideHidden);
    hidden->setVisible(false);
    app->setUseCacheAsBitmap(true);
    letPass(Schedule::frameMs);
    EXPECT_TRUE(shown->cacheAsBitmap);
    // The flag has been set within a frame, and by what can be seen: a hidden parent is enough to
    // leave a child out.
    EXPECT_FALSE(insideHidden->cacheAsBitmap);

    hidden->setVisible(true);
    letPass(Schedule::frameMs);
    EXPECT_TRUE(insideHidden->cacheAsBitmap);
    // Taking a part away, or turning the cache off, clears the flag without waiting for a frame.
    app->mainContainer()->removeChild(hidden.get());
    EXPECT_FALSE(insideHidden->cacheAsBitmap);
    app->setUseCacheAsBitmap(false);
    EXPECT_FALSE(shown->cacheAsBitmap);
}

TEST_F(ApplicationTest, changesModalViewsWhileTheySlide)
{
    const auto a = screen("a");
    const auto b = screen("b");
    app->modalViewBackgroundSkinClass = [] { return make<Node>(); };
    app->presentModalView(a);
    mobile.letSlidesEnd();
    take();
    app->presentModalView(b);
    // Both slides start together: a hears that it closes before b hears that it comes, but b's
    // arrival is told first.
    EXPECT_EQ(take(), QStringList({"awillClose", "bwillModal"}));
    mobile.letSlidesEnd();
    EXPECT_EQ(take(), QStringList({"bdidModal", "adidClose"}));
    app->presentModalView(nullptr, false);
    EXPECT_EQ(take(), QStringList({"bwillClose", "bdidClose"}));
    EXPECT_EQ(app->modalContainer()->childCount(), 1);  // its own background
}

TEST_F(ApplicationTest, closingAtOnceTakesAwayWhatStillSlidesOut)
{
    const auto a = screen("a");
    const auto b = screen("b");
    app->modalViewBackgroundSkinClass = [] { return make<Node>(); };
    app->pushView(a);
    app->presentModalView(b, false);
    app->popView(true);
    app->presentModalView(nullptr);
    letPass(100);
    take();
    Tween::stopAll();  // as a new start does
    // The stopped slides can't report their end any more, so these two calls must finish what was
    // left: b and a get the calls they still lack.
    app->presentModalView(nullptr, false);
    app->popAllView(false);
    EXPECT_EQ(take(), QStringList({"bdidClose", "adidPop"}));
    EXPECT_EQ(app->modalContainer()->childCount(), 1);  // its own background
    EXPECT_EQ(app->mainContainer()->childCount(), 1);
}

TEST_F(ApplicationTest, aViewThatReturnsWhileItSlidesOutStays)
{
    const auto a = screen("a");
    app->modalViewBackgroundSkinClass = [] { return make<Node>(); };
    app->presentModalView(a, false);
    app->presentModalView(nullptr);
    letPass(100);
    // The slide out is 100 ms old. Its end must no longer take a away, nor may a second backdrop
    // stay: background, backdrop and a make 3.
    app->presentModalView(a);
    mobile.letSlidesEnd();
    EXPECT_EQ(app->modalView(), a);
    EXPECT_EQ(a->y(), 0);
    EXPECT_EQ(app->modalContainer()->childCount(), 3);  // with one backdrop
}

TEST_F(ApplicationTest, bringsCoveredPopupsBackUnlessTheyWereHidden)
{
    const auto a = screen("a");
    const auto b = screen("b");
    const auto c = screen("c");
    app->showPopupView(a);
    app->showPopupView(b);
    // Shown again while on top, b changes nothing: a isn't told a second time.
    app->showPopupView(b);
    EXPECT_EQ(take(), QStringList({"acovered"}));
    app->showPopupView(c);
    // b goes while c covers it, so hiding c must skip it and bring back a.
    app->hidePopupView(b);
    take();
    app->hidePopupView(c);
    EXPECT_EQ(take(), QStringList({"aback"}));
    EXPECT_EQ(app->popupView(), a);
    app->hidePopupView(a);
    EXPECT_EQ(app->popupView(), nullptr);
}

TEST_F(ApplicationTest, popupsThatMayNotCoverOthersWaitBelow)
{
    const auto a = screen("a");
    const auto urgent = screen("urgent");
    const auto b = screen("b");
    const auto above = screen("above");
    // Everything may cover all but `urgent`, which gives way to `above` alone. b could cover
    // `above`, which is on top, but not `urgent` beneath it; so it lands between a and `urgent`,
    // and hears at once that it is covered.
    app->mayCoverPopup = [&](const QZScreen& coming, const QZScreen& present) {
        return &present != urgent.get() || &coming == above.get();
    };
    app->showPopupView(a);
    app->showPopupView(urgent);
    app->showPopupView(above);
    take();
    app->showPopupView(b);
    EXPECT_EQ(take(), QStringList({"bcovered"}));
    for (const auto& next : {above, urgent, b, a}) {
        EXPECT_EQ(app->popupView(), next);
        app->hidePopupView(next);
    }
}

TEST_F(ApplicationTest, ofAModalViewAndPopupsTheLatestLiesOnTop)
{
    const auto isTopmost = [&](const std::shared_ptr<QZScreen>& view) {
        const auto touched = mobile.stage->nodeAt({400, 300});
        return touched && view->contains(touched.get());
    };
    const auto popup = screen("popup");
    const auto modal = screen("modal");
    const auto next = screen("next");
    for (const auto& view : {popup, modal, next})
        view->setBackgroundVisible(true);
    app->showPopupView(popup);
    app->presentModalView(modal, false);
    EXPECT_TRUE(isTopmost(modal));
    app->showPopupView(next);
    EXPECT_TRUE(isTopmost(next));
    app->hidePopupView(next);
    // `popup` is older than `modal`, but `next` has raised the popups above it, and they stay
    // there when `next` goes.
    EXPECT_TRUE(isTopmost(popup));
    app->hidePopupView(popup);
    app->showMaskingView(next);
    EXPECT_TRUE(isTopmost(next)) << "it masks modal views as ever";
}

TEST_F(ApplicationTest, aDestroyedViewNeverComesBack)
{
    using View = std::shared_ptr<ToldScreen>;
    // Each entry brings the view into another state, some of them in the middle of a slide, so
    // that destroy() meets it there.
    const std::pair<const char*, std::function<void(const View&)>> states[] = {
        {"popup", [&](const View& view) { app->showPopupView(view); }},
        {"covered popup",
         [&](const View& view) {
             app->showPopupView(view);
             app->showPopupView(screen("above"));
         }},
        {"popup between others",
         [&](const View& view) {
             app->showPopupView(screen("below"));
             app->showPopupView(view);
             app->showPopupView(screen("above"));
         }},
        {"popover", [&](const View& view) { app->showPopoverView(view); }},
        {"popover without frame", [&](const View& view) { app->showPopoverView(view, nullptr, {}, {}, false); }},
        {"modal view that slides in",
         [&](const View& view) {
             app->presentModalView(view);
             letPass(100);
         }},
        {"modal view", [&](const View& view) { app->presentModalView(view, false); }},
        {"modal view that slides out",
         [&](const View& view) {
             app->presentModalView(view, false);
             app->presentModalView(nullptr);
             letPass(100);
         }},
        {"modal view that another one replaces",
         [&](const View& view) {
             app->presentModalView(view);
             app->presentModalView(screen("next"));
         }},
    };
    app->modalViewBackgroundSkinClass = [] { return make<Node>(); };
    app->popoverPanelSkinClass = [] { return make<Frame>(); };
    for (const auto& [state, reach] : states) {
        SCOPED_TRACE(state);
        auto view = screen("view");
        const std::weak_ptr<ToldScreen> destroyed = view;
        reach(view);
        take();
        auto& last = *view;
        view = nullptr;  // often nobody but the layer holds it
        last.destroy();
        mobile.letSlidesEnd();
        // Takes off the popups around the view; the copy of the pointer keeps each alive during
        // its own hiding.
        while (app->popupView())
            app->hidePopupView(std::shared_ptr(app->popupView()));
        app->presentModalView(nullptr, false);
        EXPECT_TRUE(destroyed.expired());
        // A slide in that went on after destroy() would end with this call.
        EXPECT_FALSE(take().contains("viewdidModal"));
        EXPECT_EQ(app->popoverView(), nullptr);
        EXPECT_FALSE(app->popoverContainer()->isVisible());
        for (const auto& layer : {app->popupContainer(), app->modalContainer(), app->popoverContainer()})
            EXPECT_EQ(layer->childCount(), 1);  // its own background
    }
}

TEST_F(ApplicationTest, placesPopoversBesideTheirTarget)
{
    const auto target = make<Component>();
    target->setSize(100, 40);
    target->setPosition(300, 200);
    app->mainContainer()->addChild(target);
    target->containment = Containment::Uncontained;
    const auto view = make<QZContainer>();
    view->setBackgroundVisible(true);
    view->setSize(200, 120);

    // The target spans 300 to 400 across and 200 to 240 down. On its left, x is 300 - 200 = 100,
    // and y centres the view: 220 - 60 = 160. On top, x is 350 - 100 = 250 and y is 200 - 120 =
    // 80. An unknown direction counts as BOTTOM.
    const std::pair<QString, QPointF> cases[] = {
        {QZPopoverDirection::LEFT, {100, 160}},
        {QZPopoverDirection::RIGHT, {400, 160}},
        {QZPopoverDirection::TOP, {250, 80}},
        {QZPopoverDirection::BOTTOM, {250, 240}},
        {"sideways", {250, 240}},
        {QZPopoverDirection::CENTER, {250, 160}},
    };
    for (const auto& [direction, place] : cases) {
        app->showPopoverView(view, target, direction);
        EXPECT_EQ(app->popoverView()->position(), place) << direction.toStdString();
    }
    // Centred on 30, the view would start at 30 - 60 = -30; it is held at the edge of the stage.
    target->setY(10);
    app->showPopoverView(view, target, QZPopoverDirection::LEFT);
    EXPECT_EQ(app->popoverView()->y(), 0);
}

TEST_F(ApplicationTest, closesPopoversOnAPressOutside)
{
    const auto view = make<QZContainer>();
    view->setBackgroundVisible(true);
    view->setSize(200, 120);
    const auto show = [&] { app->showPopoverView(view, nullptr, {}, QPointF(50, 50)); };
    show();
    // The popover covers 50 to 250 across and 50 to 170 down, so this press is inside and the next
    // one outside.
    mobile.stage->pointerPressed({60, 60});
    EXPECT_NE(app->popoverView(), nullptr);
    mobile.stage->pointerPressed({500, 60});
    EXPECT_EQ(app->popoverView(), nullptr);

    show();
    // With a popup shown, the same press outside leaves the popover open; a new stage size closes
    // it.
    app->showPopupView(screen("p"));
    mobile.stage->pointerPressed({500, 60});
    EXPECT_NE(app->popoverView(), nullptr);
    mobile.stage->resize(700, 500);
    EXPECT_EQ(app->popoverView(), nullptr);
}

TEST_F(ApplicationTest, whatWindowsShowAndUncoverByThemselvesTakesNoTapAtFirst)
{
    const auto room = screen("room");
    const auto window = screen("window");
    testing::Heard tapped;
    for (const auto& [view, name] : {std::pair(room, "room"), std::pair(window, "window")}) {
        view->setBackgroundVisible(true);
        tapped.listenTo(*view, {PointerEvent::click}, [name](const Event&) { return QString(name); });
    }
    app->pushView(room);
    window->setSize(800, 600);
    const auto tap = [&] {
        mobile.stage->pointerPressed({400, 300});
        mobile.stage->pointerReleased({400, 300});
        return tapped.take();
    };
    const std::pair<std::function<void()>, std::function<void()>> ways[] = {
        {[&] { app->showPopoverView(window); }, [&] { app->hidePopoverView(); }},
        {[&] { app->showPopupView(window); }, [&] { app->hidePopupView(window); }},
        {[&] { app->presentModalView(window); }, [&] { app->hideModalView(window); }},
    };
    for (const auto& [show, hide] : ways) {
        // Hiding has to follow showing: it uncovers the room for its turn, and the next way starts
        // with the window gone.
        for (const auto& [change, hit] : {std::pair(show, "window"), std::pair(hide, "room")}) {
            change();
            letPass(350);  // sheets have slid to their place, or out
            // 350 ms after the change no view takes the tap yet; once the slides have ended, the
            // same tap goes through.
            EXPECT_EQ(tap(), QStringList());
            mobile.letSlidesEnd();
            EXPECT_EQ(tap(), QStringList(hit));
        }
    }
}

TEST_F(ApplicationTest, leavesTheTopMarginFree)
{
    const auto a = screen("a");
    app->setTopMargin(20);
    app->pushView(a);
    // The margin comes off the height alone: 600 - 20 = 580, and after the resize 300 - 20 = 280.
    EXPECT_EQ(a->height(), 580);
    mobile.stage->resize(400, 300);
    EXPECT_EQ(a->width(), 400);
    EXPECT_EQ(a->height(), 280);
}

}  // namespace
}  // namespace aulivo
