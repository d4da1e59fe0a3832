/*
 * Builds small trees of coloured boxes and checks what nodes and the stage make of them: sizes,
 * parents, events, hits, pixels and the region to be painted anew. Expected numbers follow from
 * the boxes' places, with each parent's scale and position applied on top. The painting tests rely
 * on takeDirtyRegion(), which hands out what has changed and forgets it, so a change that marks
 * too little leaves old pixels behind and one that marks too much is caught by the region itself.
 */
#include <gtest/gtest.h>

#include <QPainter>

#include "runtime/display/Bitmap.h"
#include "runtime/display/Stage.h"
#include "runtime/object/Error.h"
#include "support/Usage.h"

namespace aulivo {
namespace {

// The shape starts at the node's own origin and the place is set on the node, so moving a box
// never changes its drawing.
std::shared_ptr<Node> box(double x, double y, double width, double height, QRgb colour = 0xFF0000)
{
    auto node = make<Node>();
    node->graphics().beginFill(colour);
    node->graphics().drawRect(0, 0, width, height);
    node->setPosition(x, y);
    return node;
}

TEST(Node, isAsLargeAsWhatItHolds)
{
    const auto parent = make<Node>();
    EXPECT_EQ(parent->width(), 0);
    const auto child = box(10, 0, 30, 20);
    parent->addChild(child);
    // The box spans 10 to 40, and the empty space before it doesn't count. With the second box the
    // whole runs from 0 to 40, so a width of 80 makes the scale 2. The clip then leaves 0 to 20,
    // which is 40 when scaled.
    EXPECT_EQ(parent->width(), 30);
    parent->addChild(box(0, 0, 5, 5));
    EXPECT_EQ(parent->width(), 40);
    parent->setWidth(80);
    EXPECT_EQ(parent->scaleX(), 2);
    child->setClipRect(QRectF(0, 0, 10, 10));
    EXPECT_EQ(parent->width(), 40);
    EXPECT_EQ(parent->height(), 10);
}

TEST(Node, keepsOneParentAndTheOrderOfItsChildren)
{
    const auto first = make<Node>();
    const auto second = make<Node>();
    const auto a = make<Node>();
    const auto b = make<Node>();
    first->addChild(a);
    first->addChild(b);
    // Adding a child once more moves it to the end instead of holding it twice; adding it
    // elsewhere takes it from its old parent.
    first->addChild(a);
    EXPECT_EQ(first->childAt(0), b);
    second->addChild(a);
    EXPECT_EQ(first->childCount(), 1);
    EXPECT_EQ(a->parent(), second.get());
    // The second node holds a already; a circle of parents would have no end.
    EXPECT_THROW(a->addChild(second), Error);
}

TEST(Node, tellsWhenItComesOntoTheStageAndLeavesIt)
{
    const auto stage = make<Stage>(100, 100);
    const auto parent = make<Node>();
    const auto child = make<Node>();
    parent->addChild(child);
    // Each listener adds a letter, and "!" would betray a stage that isn't known at that moment.
    // The parent adds late while it is being told, so "l" comes before its own "p", then the
    // child's "+". On removal the stage hears parent, child and late in turn (".", "c", "."), with
    // the child's own "-" right behind its "c".
    QString heard;
    const auto late = make<Node>();
    late->addEventListener(Node::addedToStage, [&] { heard += u'l'; });
    parent->addEventListener(Node::addedToStage, [&] {
        parent->addChild(late);
        heard += child->stage() ? u'p' : u'!';
    });
    child->addEventListener(Node::addedToStage, [&] { heard += child->stage() ? u'+' : u'!'; });
    child->addEventListener(Node::removedFromStage, [&] { heard += child->stage() ? u'-' : u'!'; });
    // Listens while the event is on its way down, so the stage hears about nodes below it, and
    // before they do.
    stage->addEventListener(
        Node::removedFromStage, [&](const Event& event) { heard += event.target() == child ? u'c' : u'.'; }, true);
    stage->addChild(parent);
    stage->removeChild(parent.get());
    EXPECT_EQ(heard, u"lp+.c-."_s);
    // The stage is still known while the removal is told, but no longer afterwards.
    EXPECT_EQ(child->stage(), nullptr);
}

TEST(Node, convertsPoints)
{
    const auto stage = make<Stage>(100, 100);
    const auto outer = make<Node>();
    const auto inner = box(5, 5, 1, 1);
    outer->setPosition(10, 20);
    outer->setScaleX(2);
    outer->addChild(inner);
    stage->addChild(outer);
    // The inner place comes first, then the outer scale and position: (1 + 5) * 2 + 10 = 22 across
    // and 1 + 5 + 20 = 26 down.
    EXPECT_EQ(inner->toStage({1, 1}), QPointF(22, 26));
    EXPECT_EQ(inner->fromStage({22, 26}), QPointF(1, 1));
    EXPECT_EQ(inner->boundsIn(stage.get()), QRectF(20, 25, 2, 1));
}

TEST(Node, isHitByItsShape)
{
    const auto stage = make<Stage>(100, 100);
    const auto circle = make<Node>();
    circle->graphics().beginFill(0, 0);  // unseen, but there
    circle->graphics().drawCircle(50, 50, 50);
    stage->addChild(circle);
    EXPECT_TRUE(circle->hitTest({50, 50}));
    // This point lies in the square around the circle but outside its curve, so testing the bounds
    // alone would be too generous.
    EXPECT_FALSE(circle->hitTest({3, 3}));
    EXPECT_EQ(stage->nodeAt({50, 50}), circle);
    EXPECT_EQ(stage->nodeAt({3, 3}), stage);

    // What isn't shown can't be hit: the clip ends at 40 and leaves out 50, the mask begins at 60
    // and lets 70 through.
    circle->setClipRect(QRectF(0, 0, 40, 100));
    EXPECT_EQ(stage->nodeAt({50, 50}), stage);
    circle->setClipRect({});
    const auto mask = box(60, 0, 40, 100);
    stage->addChild(mask);
    circle->setMask(mask);
    EXPECT_EQ(stage->nodeAt({50, 50}), stage);
    EXPECT_EQ(stage->nodeAt({70, 50}), circle);
}

TEST(Node, handsThePointerOnAsItIsTold)
{
    const auto stage = make<Stage>(100, 100);
    const auto below = box(0, 0, 100, 100);
    const auto button = box(0, 0, 50, 50);
    const auto label = box(0, 0, 80, 50);
    stage->addChild(below);
    stage->addChild(button);
    button->addChild(label);
    // The label reaches 30 pixels beyond the button. When it takes no pointer itself, those pixels
    // fall through to what lies below; when the button's children are switched off, they count as
    // the button's own surface.
    EXPECT_EQ(stage->nodeAt({70, 10}), label);
    label->setPointerEnabled(false);
    EXPECT_EQ(stage->nodeAt({70, 10}), below);
    button->setPointerChildrenEnabled(false);
    EXPECT_EQ(stage->nodeAt({70, 10}), button);
    button->setPointerEnabled(false);
    EXPECT_EQ(stage->nodeAt({10, 10}), below);

    // The area needn't be seen to work. It takes the place of the node's shape, so the middle of
    // the box no longer catches anything.
    const auto area = box(90, 90, 10, 10);
    area->setVisible(false);
    stage->addChild(area);
    below->setHitArea(area);
    EXPECT_EQ(stage->nodeAt({95, 95}), below);
    EXPECT_EQ(stage->nodeAt({10, 10}), stage);
}

TEST(Node, paintsClipsMasksAndAlpha)
{
    const auto parent = make<Node>();
    parent->addChild(box(0, 0, 10, 10, 0x0000FF));
    const auto red = box(0, 0, 10, 10);
    red->setClipRect(QRectF(0, 0, 5, 10));
    parent->addChild(red);
    const auto green = box(0, 0, 10, 10, 0x00FF00);
    const auto mask = box(0, 5, 10, 5);
    green->setMask(mask);
    green->setAlpha(0.5);
    parent->addChild(green);
    parent->addChild(mask);

    const QImage picture = drawToPicture(*parent, {20, 20}, {.scaleX = 2, .scaleY = 2, .ground = Qt::white});
    // The scale is 2, so these are the points (1, 1), (8, 1) and (1, 8) of the nodes. The clip
    // ends the red at 5, which leaves blue at 8. Below 5 the half-transparent green mixes with the
    // red beneath, 128 each; the mask is a red box itself and must not be painted, or red would be
    // 255.
    EXPECT_EQ(picture.pixelColor(2, 2), QColor(Qt::red));
    EXPECT_EQ(picture.pixelColor(16, 2), QColor(Qt::blue));
    EXPECT_NEAR(picture.pixelColor(2, 16).green(), 128, 2);
    EXPECT_NEAR(picture.pixelColor(2, 16).red(), 128, 2);
}

TEST(Node, throwsAShadowOfItsShape)
{
    const auto parent = make<Node>();
    const auto node = box(20, 20, 20, 20);
    node->setFilters({Filter::dropShadow(10, 0, Qt::black, 4)});
    parent->addChild(node);
    const QImage picture = drawToPicture(*parent, {80, 60}, {.ground = Qt::white});
    EXPECT_EQ(picture.pixelColor(30, 30), QColor(Qt::red));
    // The box ends at 40 and its shadow, 10 to the right, at 50 with a soft edge. So 45 is dark,
    // 58 is white again, and nothing falls to the left.
    EXPECT_LT(picture.pixelColor(45, 30).red(), 20);
    EXPECT_GT(picture.pixelColor(58, 30).red(), 250);
    EXPECT_GT(picture.pixelColor(10, 30).red(), 250);
}

/// A stage with a shadowed page on it, painted as a window does it.
class ShadowTest : public ::testing::Test {
protected:
    ShadowTest()
    {
        image.fill(Qt::white);
        page->setFilters({Filter::dropShadow(20, 0, Qt::black, 4)});
        stage->addChild(page);
        (void)paint();
    }

    QRegion paint()
    {
        // Only the dirty region is painted, into an image that keeps everything else. A shadow
        // that moves without marking its old and new place would stay behind and be seen.
        const QRegion region = stage->takeDirtyRegion();
        QPainter painter(&image);
        stage->paint(painter, region, Qt::white);
        return region;
    }
    // The page is red, the shadow black and the ground white, so high green means that neither of
    // them is there.
    [[nodiscard]] int brightness(int x, int y) const { return image.pixelColor(x, y).green(); }

    std::shared_ptr<Stage> stage = make<Stage>(200, 100);
    std::shared_ptr<Node> page = box(10, 10, 60, 60);
    QImage image{200, 100, QImage::Format_RGB32};
};

TEST_F(ShadowTest, followsTheShape)
{
    // The page covers 10 to 70 and its shadow 30 to 90, so 80 lies in the part of the shadow that
    // shows.
    EXPECT_LT(brightness(80, 30), 20);
    EXPECT_GT(brightness(130, 30), 250);

    // On the stage the flap covers 70 to 110, and the shadow grows with it to 130, but only as far
    // down as the flap reaches.
    const auto flap = box(60, 10, 40, 20);
    page->addChild(flap);
    paint();
    EXPECT_LT(brightness(120, 30), 20);
    EXPECT_GT(brightness(120, 50), 250);

    // The mask leaves 70 to 90 of the flap, whose shadow ends at 110. Moved by 20, it lets 90 to
    // 110 through, and the shadow reaches 130 again. Thus the shadow must follow the mask although
    // the flap itself hasn't changed.
    const auto mask = box(0, 0, 20, 20);
    flap->addChild(mask);
    flap->setMask(mask);
    paint();
    EXPECT_GT(brightness(120, 30), 250);
    mask->setX(20);
    paint();
    EXPECT_LT(brightness(120, 30), 20);

    flap->setVisible(false);
    paint();
    EXPECT_GT(brightness(120, 30), 250);

    page->setX(60);
    paint();
    EXPECT_LT(brightness(130, 30), 20);
}

TEST_F(ShadowTest, isAsLongAsTheWindowThatATextRunsBehind)
{
    // Taken before anything is built, to compare with at the end.
    const testing::Usage before;
    // A shadow made for the whole text would need a picture a million pixels wide. Only the 40
    // pixels behind the window are needed, wherever the text has got to.
    const auto text = box(110, 40, 1'000'000, 10);
    const auto window = box(110, 40, 40, 10);
    text->setFilters({Filter::dropShadow(10, 90, Qt::black, 4)});
    text->setMask(window);
    stage->addChild(text);
    stage->addChild(window);
    for (const double x : {110.0, -500'000.0}) {
        text->setX(x);
        paint();
        EXPECT_LT(brightness(130, 55), 20) << x;
        EXPECT_GT(brightness(170, 55), 250) << x;
    }
    before.expectNoGrowth(100'000);
}

TEST_F(ShadowTest, isLeftAloneByWhatHappensInside)
{
    // Stands for content that changes by itself but keeps its outline, as a film does. It says
    // that it is opaque all over, and it counts its paintings, which has to work in a const
    // method, hence the mutable field.
    class Film final : public Node {
    public:
        void showNext() { contentChanged(contentBounds()); }
        mutable int paintings = 0;

    protected:
        void paintContent(QPainter& painter) const override
        {
            ++paintings;
            painter.fillRect(contentBounds(), Qt::blue);
        }
        [[nodiscard]] QRectF contentBounds() const override { return {0, 0, 20, 20}; }
        [[nodiscard]] QRectF opaqueBounds() const override { return contentBounds(); }
    };
    const auto film = make<Film>();
    film->setPosition(10, 10);
    page->addChild(film);
    paint();
    for (int i = 0; i < 5; ++i) {
        film->paintings = 0;
        film->showNext();
        // Exactly the film's place on the stage and nothing of the shadow around the page, for the
        // outline is the same. A second painting would mean that the page was drawn once more to
        // find its shadow.
        EXPECT_EQ(paint(), QRegion(20, 20, 20, 20));
        EXPECT_EQ(film->paintings, 1);
    }
}

TEST(Stage, paintsOnlyWhatAMaskUncovers)
{
    const auto stage = make<Stage>(200, 100);
    const auto bar = box(10, 10, 50, 10);
    const auto mask = box(10, 10, 20, 10);
    stage->addChild(bar);
    stage->addChild(mask);
    bar->setMask(mask);
    (void)stage->takeDirtyRegion();
    mask->setWidth(30);
    const QRegion region = stage->takeDirtyRegion();
    // The mask grew from 20 to 30, so the strip from 30 to 40 has come to light and must be
    // painted, while the right part of the stage has nothing to do with it.
    EXPECT_TRUE(region.contains(QRect(30, 10, 10, 10)));
    EXPECT_FALSE(region.intersects(QRect(70, 0, 130, 100)));
    bar->setMask(nullptr);
    // Without the mask the whole bar shows, not just the part that was hidden.
    EXPECT_TRUE(stage->takeDirtyRegion().contains(QRect(10, 10, 50, 10)));
}

TEST(Stage, isSharpOnDensePixels)
{
    const auto stage = make<Stage>(40, 30);
    const auto disc = make<Node>();
    disc->graphics().beginFill(0xFF0000);
    disc->graphics().drawCircle(15, 15, 10);
    disc->setFilters({Filter::glow(Qt::blue, 4)});
    stage->addChild(disc);
    for (const double density : {1.0, 1.5, 2.0}) {
        const QSize size = (QSizeF(40, 30) * density).toSize();
        QImage screen(size, QImage::Format_ARGB32_Premultiplied);
        screen.setDevicePixelRatio(density);
        {
            // The painter has to be gone before the image is changed and compared, hence the block
            // around it.
            QPainter painter(&screen);
            stage->paint(painter, QRect(0, 0, 40, 30), Qt::white);
        }
        screen.setDevicePixelRatio(1);
        // Painting for a dense screen must give the same pixels as drawing at that scale. Shapes
        // or glows made at single density and then enlarged would be blurred.
        EXPECT_EQ(screen, drawToPicture(*stage, size, {.scaleX = density, .scaleY = density, .ground = Qt::white}))
            << density;
    }
}

TEST(Stage, paintsOnlyWhatChanged)
{
    const auto stage = make<Stage>(200, 100);
    const auto moving = box(10, 10, 20, 20);
    const auto still = box(100, 10, 20, 20);
    stage->addChild(moving);
    stage->addChild(still);
    static_cast<void>(stage->takeDirtyRegion());
    EXPECT_TRUE(stage->takeDirtyRegion().isEmpty());

    int notices = 0;
    stage->onDirty = [&] { ++notices; };
    moving->setX(15);
    moving->setY(12);
    const QRegion region = stage->takeDirtyRegion();
    // The second move finds the stage dirty already, so one notice does for both until the region
    // has been taken.
    EXPECT_EQ(notices, 1);
    // Both the old place and the new one: 10 to 30 and 15 to 35 across, 10 to 30 and 12 to 32
    // down, together 25 * 22.
    EXPECT_TRUE(region.contains(QRect(10, 10, 25, 22)));
    EXPECT_FALSE(region.intersects(QRect(50, 0, 100, 100)));

    stage->removeChild(still.get());
    EXPECT_TRUE(stage->takeDirtyRegion().contains(QRect(100, 10, 20, 20)));
    moving->setVisible(false);
    // Hiding the node is itself a change and has to be taken away first; only then does it show
    // that moving a hidden node marks nothing.
    static_cast<void>(stage->takeDirtyRegion());
    moving->setX(50);
    EXPECT_TRUE(stage->takeDirtyRegion().isEmpty());
}

}  // namespace
}  // namespace aulivo
