/*
 * Checks where containers put their children, and how often they lay them out. A table of cases
 * sets flow, alignment, margins, padding and layout sizes and compares the resulting rectangles;
 * the tests of QZContainer, which has a background of its own as child 0, go on to nested trees.
 * One of them counts layouts through a counter that all containers share, another compares what a
 * layout from the outside reaches with what the innermost container makes of itself.
 */
#include <gtest/gtest.h>

#include "mobile/MobileStage.h"
#include "runtime/kit/Spacer.h"
#include "runtime/object/Error.h"
#include "ui/QZContainer.h"

namespace aulivo {
namespace {

using Flow = QZContainerBase::Flow;
using Align = QZContainerBase::Align;

// A size of 0 leaves the part at its width and height; another one lets the container set its
// extent along the flow, and across it too unless the mode is FlowOnly.
std::shared_ptr<Component> child(double width, double height, double size = 0, SizeUnit unit = SizeUnit::Percent,
                                 SizeMode mode = SizeMode::Both)
{
    auto component = make<Component>();
    component->setSize(width, height);
    component->layoutSize = size;
    component->sizeUnit = unit;
    component->sizeMode = mode;
    return component;
}

QRectF placeOf(const Component& component)
{
    return {component.x(), component.y(), component.width(), component.height()};
}

TEST(QZContainerBase, laysItsChildrenOut)
{
    // Margins go left, top, right, bottom; padding is the gap between neighbours. `places` holds
    // the rectangle expected of the child with the same index.
    struct Case {
        const char* what;
        Flow flow;
        Align align;
        QSizeF size;
        std::vector<double> margins;
        double padding;
        std::vector<std::shared_ptr<Component>> children;
        std::vector<QRectF> places;
    };
    // In the first case (100 - 21) / 2 = 39.5 is rounded to 40, and the tops are 0, 40 + 10 = 50
    // and 50 + 50 + 10 = 110. Two shares of 25 take 100 each out of 400, while two of 100 are
    // scaled down to 200 each. Margins of 10 and 20 leave 200 - 30 = 170. Aligned far, a width of
    // 50 starts at 200 - 20 - 50 = 130.
    const Case cases[] = {
        {"unsized children follow each other",
         Flow::Vertical,
         Align::Mid,
         {100, 300},
         {0, 0, 0, 0},
         10,
         {child(20, 40), child(21, 50), child(20, 60)},
         {{40, 0, 20, 40}, {40, 50, 21, 50}, {40, 110, 20, 60}}},
        {"shares below a hundred leave room",
         Flow::Horizontal,
         Align::Mid,
         {400, 50},
         {0, 0, 0, 0},
         0,
         {child(0, 0, 25), child(0, 0, 25)},
         {{0, 0, 100, 50}, {100, 0, 100, 50}}},
        {"shares above a hundred share",
         Flow::Horizontal,
         Align::Mid,
         {400, 50},
         {0, 0, 0, 0},
         0,
         {child(0, 0, 100), child(0, 0, 100)},
         {{0, 0, 200, 50}, {200, 0, 200, 50}}},
        {"sized children stretch between the margins",
         Flow::Vertical,
         Align::Near,
         {200, 100},
         {10, 0, 20, 0},
         0,
         {child(5, 5, 30, SizeUnit::Pixels)},
         {{10, 0, 170, 30}}},
        {"in the flow only they keep their width",
         Flow::Vertical,
         Align::Far,
         {200, 100},
         {10, 5, 20, 5},
         0,
         {child(50, 5, 100, SizeUnit::Percent, SizeMode::FlowOnly)},
         {{130, 5, 50, 90}}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        const auto container = make<QZContainerBase>();
        container->flow = c.flow;
        container->align = c.align;
        container->setMargins(c.margins);
        container->setPadding(c.padding);
        for (const auto& part : c.children)
            container->addChild(part);
        // Comes last and has to bring about the layout by itself, as nothing calls layout() here.
        container->setSize(c.size.width(), c.size.height());
        for (std::size_t i = 0; i < c.places.size(); ++i)
            EXPECT_EQ(placeOf(*c.children[i]), c.places[i]) << i;
    }
}

TEST(QZContainerBase, takesTheSizeOfItsChildrenOnce)
{
    const auto container = make<QZContainerBase>();
    container->setMargins({5, 6, 7, 8});
    container->layout();
    // Without children the margins make the size: 5 + 7 = 12 and 6 + 8 = 14.
    EXPECT_EQ(container->width(), 12);
    EXPECT_EQ(container->height(), 14);

    const auto filled = make<QZContainerBase>();
    filled->setMargins({5, 6, 7, 8});
    filled->setPadding(2.5);
    filled->addChild(child(30, 10));
    filled->addChild(child(20, 10));
    filled->layout();
    // 2.5 is rounded up to 3. The widest child gives 5 + 30 + 7 = 42, and the heights add up to 6
    // + 10 + 3 + 10 + 8 = 37.
    EXPECT_EQ(filled->padding(), 3);
    EXPECT_EQ(filled->width(), 42);
    EXPECT_EQ(filled->height(), 37);
    filled->addChild(child(90, 10));
    filled->layout();
    // The size was taken at the first layout; a wider child no longer changes it.
    EXPECT_EQ(filled->width(), 42);
    EXPECT_THROW(filled->setMargins({1, 2, 3}), Error);
}

TEST(QZContainerBase, leavesOutWhatIsHiddenOrUncontained)
{
    const auto container = make<QZContainerBase>();
    const auto hidden = child(10, 10);
    hidden->setVisible(false);
    const auto free = child(10, 10);
    free->containment = Containment::Uncontained;
    free->setPosition(3, 4);
    const auto background = child(1, 1);
    background->containment = Containment::Background;
    const auto last = child(10, 10);
    for (const auto& part : {hidden, free, background, last})
        container->addChild(part);
    container->setMargins({5, 5, 5, 5});
    container->setSize(100, 100);
    // Only this one takes part in the flow: (100 - 10) / 2 = 45 across, and 5 down for the margin,
    // as if it were the first child. The background gets the whole size, margins included.
    EXPECT_EQ(placeOf(*last), QRectF(45, 5, 10, 10));
    EXPECT_EQ(placeOf(*free), QRectF(3, 4, 10, 10));
    EXPECT_EQ(placeOf(*background), QRectF(0, 0, 100, 100));
}

/// Fills itself with what it holds, as screens do, and moves what that holds.
class Frame final : public QZContainer {
public:
    void layout() override
    {
        QZContainer::layout();
        // Child 0 is the background, here and in the children, so both loops start at 1.
        for (int i = 1; i < childCount(); ++i) {
            const auto child = std::dynamic_pointer_cast<Component>(childAt(i));
            if (child->containment != Containment::Uncontained)
                continue;
            child->setSize(width(), height());
            for (int k = 1; k < child->childCount(); ++k)
                child->childAt(k)->setPosition(k, k);
        }
    }
};

TEST(QZContainer, deepTreesAreLaidOutAFewTimesOnly)
{
    struct Case {
        const char* what;
        double size;
        double otherSize;  // of every second one
        double margin;
        bool isEmpty;
        Containment containment;
    };
    constexpr int levels = 16;
    for (const Case& c : {Case{"wrapped", 0, 0, 1, false, Containment::Contained},
                          {"sized", 100, 100, 1, false, Containment::Contained},
                          {"empty", 0, 100, 0, true, Containment::Contained},
                          {"filled by their parents", 0, 0, 0, false, Containment::Uncontained},
                          {"empty and filled", 0, 0, 0, true, Containment::Uncontained}}) {
        SCOPED_TRACE(c.what);
        testing::MobileStage mobile;
        const auto screen = make<QZScreen>();
        std::shared_ptr<QZContainer> innermost = screen;
        for (int i = 0; i < levels; ++i) {
            const auto inner = make<Frame>();
            // Only in the case "empty" do the two differ: there, unsized containers and such of
            // 100 percent take turns.
            inner->layoutSize = i % 2 ? c.otherSize : c.size;
            inner->setMargins({c.margin, c.margin, c.margin, c.margin});
            inner->containment = c.containment;
            innermost->addChild(inner);
            innermost = inner;
        }
        if (!c.isEmpty)
            innermost->addChild(child(20, 10));
        const auto layoutsOf = [](const std::function<void()>& step) {
            const auto before = QZContainerBase::layoutCount;
            step();
            return QZContainerBase::layoutCount - before;
        };
        // The bounds grow with the depth: 96 layouts for 16 levels, then 48. If each level laid
        // its child out twice, the innermost one alone would come to 2^16 = 65536.
        EXPECT_LE(layoutsOf([&] { mobile.app->pushView(screen); }), 6 * levels);
        EXPECT_LE(layoutsOf([&] { mobile.stage->resize(700, 500); }), 3 * levels);
        // Nothing has changed, so the screen lays out itself and skips the levels below.
        EXPECT_EQ(layoutsOf([&] { screen->layout(); }), 1);
    }
}

TEST(QZContainer, aLayoutReachesWhateverHasChangedBelow)
{
    const auto outer = make<QZContainer>();
    const auto middle = make<QZContainer>();
    const auto inner = make<QZContainer>();
    const auto first = child(20, 10);
    const auto drawn = make<Node>();
    const auto last = child(30, 10);
    // Both fill their parent, so changes inside them don't show in their size; the outer layout
    // has to find out otherwise.
    middle->layoutSize = 100;
    inner->layoutSize = 100;
    outer->addChild(middle);
    middle->addChild(inner);
    for (const auto& part : std::initializer_list<std::shared_ptr<Node>>{first, drawn, last})
        inner->addChild(part);
    outer->setSize(200, 100);

    const std::pair<const char*, std::function<void()>> changes[] = {
        {"size", [&] { first->setSize(40, 15); }},
        {"layout size", [&] { first->layoutSize = 20; }},
        {"unit", [&] { first->sizeUnit = SizeUnit::Pixels; }},
        {"mode", [&] { first->sizeMode = SizeMode::FlowOnly; }},
        {"drawing",
         [&] {
             drawn->graphics().beginFill(0);
             drawn->graphics().drawRect(0, 0, 12, 12);
         }},
        {"padding", [&] { inner->setPadding(3); }},
        {"margins", [&] { inner->setMargins({5, 6, 7, 8}); }},
        {"align", [&] { inner->align = Align::Far; }},
        {"flow", [&] { inner->flow = Flow::Horizontal; }},
        {"place", [&] { last->setPosition(0, 0); }},
        {"sight", [&] { first->setVisible(false); }},
        {"containment", [&] { drawn->setVisible(false), last->containment = Containment::Background; }},
        {"new child", [&] { inner->addChildAt(child(9, 9), 1), last->containment = Containment::Contained; }},
        {"lost child", [&] { inner->removeChildAt(1); }},
    };
    // The changes add up. If the outer layout missed one that matters, the inner container's own
    // layout would still move a part, and the places would differ.
    for (const auto& [what, change] : changes) {
        change();
        outer->layout();
        const auto places = [&] { return std::array{placeOf(*first), placeOf(*last)}; };
        const auto reached = places();
        inner->layout();
        EXPECT_EQ(reached, places()) << what;
    }
}

TEST(QZContainer, keepsItsBackgroundAndClips)
{
    const auto container = make<QZContainer>();
    container->addChild(child(10, 10));
    container->removeAllChildren();
    EXPECT_EQ(container->childCount(), 1);
    container->setBackground(0x00FF00);
    container->setUseClippping(true);
    // Clipping was switched on before this size was set, so the clip has to follow the size.
    container->setSize(20, 20);
    EXPECT_EQ(container->clipRect(), QRectF(0, 0, 20, 20));
    EXPECT_EQ(drawToPicture(*container, {20, 20}).pixelColor(10, 10), QColor(Qt::green));
}

TEST(QZContainer, hearsNothingAnyMoreOnceItIsDestroyed)
{
    const auto container = make<QZContainer>();
    const auto model = make<EventSource>();
    bool heard = false;
    model->addEventListener("news", {container.get(), [&] { heard = true; }});
    container->destroy();
    // A second time must do no harm. The model lives on and still dispatches, but the listener was
    // bound to the container and ends with it.
    container->destroy();
    model->dispatchEvent("news");
    EXPECT_FALSE(heard);
}

}  // namespace
}  // namespace aulivo
