/*
 * Hands pointer and key input directly to a stage, without a window, and checks which nodes hear
 * of it and in what order. The boxes write their letter and the event's name into one shared list,
 * so "aover" followed by "apress" shows the order across nodes as well. Further tests follow
 * dragged nodes, the small drift of a pressed pointer, a node that is removed while it handles an
 * event, and the focus.
 */
#include <gtest/gtest.h>

#include "runtime/display/Stage.h"
#include "runtime/input/FocusEvent.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/input/PointerEvent.h"
#include "support/Heard.h"

namespace aulivo {
namespace {

class StageInputTest : public ::testing::Test {
protected:
    /// A box that writes its letter and the event into `heard`.
    std::shared_ptr<Node> box(QChar letter, double x, double width, Node* parent)
    {
        auto node = make<Node>();
        node->graphics().beginFill(0xFF0000);
        node->graphics().drawRect(0, 0, width, 50);
        node->setX(x);
        parent->addChild(node);
        const std::pair<QString, QString> types[] = {
            {PointerEvent::press, "press"},   {PointerEvent::release, "release"}, {PointerEvent::click, "click"},
            {PointerEvent::rollOver, "over"}, {PointerEvent::rollOut, "out"},
        };
        for (const auto& [type, name] : types)
            heard.listenTo(*node, {type}, [text = QString(letter + name)](const Event&) { return text; });
        return node;
    }

    std::shared_ptr<Stage> stage = make<Stage>(200, 100);
    testing::Heard heard;
};

TEST_F(StageInputTest, clicksWherePressAndReleaseMeet)
{
    const auto a = box(u'a', 0, 50, stage.get());
    const auto b = box(u'b', 100, 50, stage.get());
    stage->pointerPressed({10, 10});
    stage->pointerReleased({10, 10});
    // The press alone brings the pointer onto the box, so it rolls over first although no move was
    // sent.
    EXPECT_EQ(heard.take(), QStringList({"aover", "apress", "arelease", "aclick"}));
    stage->pointerPressed({10, 10});
    stage->pointerReleased({110, 10});
    // No second "aover", as the pointer has stayed there. The box at 100 hears the release but no
    // click, because the press was on the other one.
    EXPECT_EQ(heard.take(), QStringList({"apress", "aout", "bover", "brelease"}));
}

TEST_F(StageInputTest, aPressedPointerStandsStillUntilItHasGoneABit)
{
    using Kind = SteadyPointer::Kind;
    const auto a = box(u'a', 0, 50, stage.get());
    const struct {
        Kind kind;
        double drift;  // pixels, of which 5.7 are 1.5 mm
        bool isTap;
    } cases[] = {{Kind::Finger, 5, true}, {Kind::Finger, 6, false}, {Kind::Mouse, 2, true}, {Kind::Mouse, 3, false}};
    for (const auto& [kind, drift, isTap] : cases) {
        // One pixel inside the box's right edge at 50, so a drift that counts leaves the box. A
        // finger at 54 is still taken to be at 49 and clicks; at 55 it has gone too far, and the
        // box hears "aout" and no click.
        stage->pointerPressed({49, 10}, kind);
        (void)heard.take();
        stage->pointerMoved({49 + drift, 10});
        EXPECT_EQ(stage->pointer().x(), isTap ? 49 : 49 + drift);
        stage->pointerReleased({49 + drift, 10});
        EXPECT_EQ(heard.take(), isTap ? QStringList({"arelease", "aclick"}) : QStringList("aout")) << drift;
    }
    stage->pointerPressed({10, 10});
    // The jump to 90 sets the pointer free. Afterwards 12, 10 and 11 are taken as they are, though
    // they are close to the press at 10.
    for (const double x : {90, 12, 10, 11}) {
        stage->pointerMoved({x, 10});
        EXPECT_EQ(stage->pointer().x(), x) << "once it has moved, it is where it is";
    }
}

TEST_F(StageInputTest, whatIsDraggedSetsOffWithoutAJump)
{
    const auto a = box(u'a', 0, 50, stage.get());
    stage->pointerPressed({10, 10});
    a->startDrag();
    double before = a->x();
    // The pointer goes one pixel at a time and is held back at first, so the node falls behind. It
    // may make this up by 2 a step at most, and has done so when the pointer has gone 30.
    for (int way = 1; way <= 30; ++way) {
        stage->pointerMoved({10.0 + way, 10});
        EXPECT_LE(a->x() - before, 2);
        before = a->x();
    }
    EXPECT_EQ(a->x(), 30) << "it has caught up";
    stage->pointerMoved({12, 10});
    // The pointer is 2 to the right of the press, and the node follows at once.
    EXPECT_EQ(a->x(), 2);
}

TEST_F(StageInputTest, rollsOverANodeWithAllItsChildren)
{
    const auto outer = box(u'o', 0, 100, stage.get());
    const auto inner = box(u'i', 50, 50, outer.get());
    // The inner box covers 50 to 100 of the outer one. Going onto it and back gives no "oout";
    // that comes when the pointer leaves the stage.
    stage->pointerMoved({10, 10});
    stage->pointerMoved({60, 10});
    stage->pointerMoved({10, 10});
    stage->pointerLeft();
    EXPECT_EQ(heard.take(), QStringList({"oover", "iover", "iout", "oout"}));
}

TEST_F(StageInputTest, dragsInsideBoundsAndStillClicks)
{
    const auto a = box(u'a', 0, 50, stage.get());
    // A height of 0 holds y at 0, while x may go from 0 to 100. The pointer's way of 60, 30
    // therefore moves the node to 60, 0, and a way of 160 stops at 100.
    a->addEventListener(PointerEvent::press, [&] { a->startDrag(QRectF(0, 0, 100, 0)); });
    a->addEventListener(PointerEvent::release, [&] { a->stopDrag(); });
    stage->pointerPressed({10, 10});
    stage->pointerMoved({70, 40});
    EXPECT_EQ(a->position(), QPointF(60, 0));
    stage->pointerMoved({170, 10});
    EXPECT_EQ(a->x(), 100);
    stage->pointerReleased({120, 10});
    // The release at 120 still meets the box, which now covers 100 to 150.
    EXPECT_EQ(heard.last(), u"aclick"_s);
    stage->pointerMoved({10, 10});
    EXPECT_EQ(a->x(), 100);
}

TEST_F(StageInputTest, survivesNodesThatGoInTheirOwnHandlers)
{
    auto a = box(u'a', 0, 50, stage.get());
    a->addEventListener(PointerEvent::press, [&] {
        // Stage and test both give up the node while its press is being handled. Whatever sends
        // the event has to keep it alive until the handlers are through, and neither release nor
        // click may follow.
        stage->removeChild(a.get());
        a.reset();
    });
    stage->pointerPressed({10, 10});
    stage->pointerReleased({10, 10});
    EXPECT_EQ(heard.take(), QStringList({"aover", "apress"}));
}

TEST_F(StageInputTest, sendsKeysToTheFocusAndUp)
{
    const auto field = box(u'f', 0, 50, stage.get());
    QStringList keys;
    field->addEventListener(KeyEvent::down, [&](KeyEvent& event) {
        keys.append("field" + QString::number(event.code()));
        event.preventDefault();
    });
    stage->addEventListener(KeyEvent::down, [&] { keys.append("stage"); });
    // Without a focus the stage itself gets the key. The result is true because no handler has
    // prevented the default.
    EXPECT_TRUE(stage->keyPressed(KeyEvent::Back));
    stage->setFocus(field);
    // preventDefault() in the field makes this false, yet the event still goes up to the stage, as
    // the list shows.
    EXPECT_FALSE(stage->keyPressed(KeyEvent::Enter));
    EXPECT_EQ(keys, QStringList({"stage", "field13", "stage"}));

    int losses = 0;
    field->addEventListener(FocusEvent::focusOut, [&] { ++losses; });
    stage->removeChild(field.get());
    EXPECT_EQ(stage->focus(), nullptr);
    // A field that is taken off the stage loses the focus without a focusOut; one that is hidden
    // gets it, as the next test shows.
    EXPECT_EQ(losses, 0);
}

TEST_F(StageInputTest, takesTheFocusFromWhatIsHidden)
{
    const auto page = box(u'p', 0, 50, stage.get());
    const auto field = box(u'f', 0, 50, page.get());
    const auto other = box(u'o', 60, 50, stage.get());
    int losses = 0;
    field->addEventListener(FocusEvent::focusOut, [&] { ++losses; });
    stage->setFocus(field);
    // Hiding a neighbour changes nothing; hiding the page around the field takes the focus.
    other->setVisible(false);
    EXPECT_EQ(stage->focus(), field);
    page->setVisible(false);
    EXPECT_EQ(stage->focus(), nullptr);
    EXPECT_EQ(losses, 1);
}

}  // namespace
}  // namespace aulivo
