#include <gtest/gtest.h>

#include "mobile/MobileStage.h"
#include "ui/QZApplicationEvent.h"

namespace aulivo {
namespace {

using testing::MobileStage;
using testing::ToldScreen;

class ApplicationTest : public ::testing::Test {
protected:
    std::shared_ptr<ToldScreen> screen(const char* name) { return make<ToldScreen>(name, told); }
    QStringList take() { return std::exchange(told, {}); }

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
    app->popView();
    app->pushView(b);
    EXPECT_EQ(take(), QStringList({"awillPop", "bwillPush", "bdidPush"}));
    mobile.time.nextFrame();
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
    mobile.time.advance(150);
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
    mobile.time.nextFrame();
    EXPECT_TRUE(shown->cacheAsBitmap);
    EXPECT_FALSE(insideHidden->cacheAsBitmap);

    hidden->setVisible(true);
    mobile.time.nextFrame();
    EXPECT_TRUE(insideHidden->cacheAsBitmap);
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
    EXPECT_EQ(take(), QStringList({"awillClose", "bwillModal"}));
    mobile.letSlidesEnd();
    EXPECT_EQ(take(), QStringList({"bdidModal", "adidClose"}));
    app->presentModalView(nullptr, false);
    EXPECT_EQ(take(), QStringList({"bwillClose", "bdidClose"}));
    EXPECT_EQ(app->modalContainer()->childCount(), 1);  // its own background
}

TEST_F(ApplicationTest, bringsCoveredPopupsBackButNoDestroyedOnes)
{
    const auto a = screen("a");
    const auto b = screen("b");
    const auto c = screen("c");
    app->showPopupView(a);
    app->showPopupView(b);
    app->showPopupView(b);
    EXPECT_EQ(take(), QStringList({"acovered"}));
    app->hidePopupView(a);  // it is covered, and stays
    app->showPopupView(c);
    b->destroy();
    take();
    app->hidePopupView(c);
    EXPECT_EQ(take(), QStringList({"aback"}));
    a->destroy();
    EXPECT_EQ(app->popupView(), nullptr);
    EXPECT_EQ(app->popupContainer()->childCount(), 1);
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
    mobile.stage->pointerPressed({60, 60});
    EXPECT_NE(app->popoverView(), nullptr);
    mobile.stage->pointerPressed({500, 60});
    EXPECT_EQ(app->popoverView(), nullptr);

    show();
    app->showPopupView(screen("p"));
    mobile.stage->pointerPressed({500, 60});
    EXPECT_NE(app->popoverView(), nullptr);
    mobile.stage->resize(700, 500);
    EXPECT_EQ(app->popoverView(), nullptr);
}

TEST_F(ApplicationTest, leavesTheTopMarginFree)
{
    const auto a = screen("a");
    app->setTopMargin(20);
    app->pushView(a);
    EXPECT_EQ(a->height(), 580);
    mobile.stage->resize(400, 300);
    EXPECT_EQ(a->width(), 400);
    EXPECT_EQ(a->height(), 280);
}

}  // namespace
}  // namespace aulivo
