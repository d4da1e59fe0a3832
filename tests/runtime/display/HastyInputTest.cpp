/*
 * Plays hasty users against a stage whose windows come and go, and notes which node gets each
 * click. Two rules meet here: what appears or is uncovered by itself takes no tap up to 500 ms,
 * and a second tap near the first within 400 ms belongs to whatever the first has hit. Each
 * further tap in vain prolongs the wait, but only up to a limit. The tests let time pass between
 * taps, and a pause of 1000 ms makes the stage forget what was before.
 */
#include <gtest/gtest.h>

#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/input/PointerEvent.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

constexpr QPointF here(10, 10);
constexpr QPointF there(110, 10);

/// A room that is as large as the stage, and boxes above it that open here or there.
class HastyInputTest : public ::testing::Test {
protected:
    HastyInputTest() { room = add("room", {0, 0, 200, 100}); }

    // The shape is drawn at its place while the node itself stays at 0, 0. Later nodes lie above
    // earlier ones, so a new box covers the room.
    std::shared_ptr<Node> add(const QString& name, QRectF place)
    {
        auto node = make<Node>();
        node->graphics().beginFill(0xFF0000);
        node->graphics().drawRect(place.x(), place.y(), place.width(), place.height());
        stage->addChild(node);
        clicked.listenTo(*node, {PointerEvent::click}, [name](const Event&) { return name; });
        return node;
    }
    std::shared_ptr<Node> open(const QString& name, double x = 0)
    {
        auto window = add(name, {x, 0, 50, 50});
        // Being added isn't enough to count as a window that opens; the stage has to be told.
        Stage::windowOpened(window);
        return window;
    }
    void close(const std::shared_ptr<Node>& window) const
    {
        // The stage is told first, while the window is still its child and its place can be known.
        Stage::windowCloses(*window);
        stage->removeChild(window.get());
    }
    QStringList tap(QPointF place)
    {
        stage->pointerPressed(place);
        stage->pointerReleased(place);
        // Taking the clicks also empties the list, so each tap answers for itself alone.
        return clicked.take();
    }

    // The stage and the list of clicks come before the constructor's body runs, which needs both
    // to add the room.
    std::shared_ptr<Stage> stage = make<Stage>(200, 100);
    testing::Heard clicked;
    std::shared_ptr<Node> room;
};

TEST_F(HastyInputTest, whatOpensByItselfTakesNoTapForHalfASecond)
{
    // The limit itself still refuses: 500 ms give nothing, 540 ms give the offer. The tap beside
    // it comes first and must not be held up by the new window.
    for (const double ms : {0, 100, 200, 350, 500, 540}) {
        const auto offer = open("offer");
        letPass(ms);
        EXPECT_EQ(tap(there), QStringList("room")) << "beside it";
        EXPECT_EQ(tap(here), ms <= 500 ? QStringList() : QStringList("offer")) << ms;
        stage->removeChild(offer.get());
        // Keeps the taps of this round from counting as the first of two quick ones in the next.
        letPass(1000);
    }
}

TEST_F(HastyInputTest, whatTheUserOpensIsThereAtOnce)
{
    // The menu opens at the other place, so the next tap there can't be taken for a second one on
    // the room.
    room->addEventListener(PointerEvent::click, [this] { open("menu", 100); });
    tap(here);
    EXPECT_EQ(tap(there), QStringList("menu"));
}

TEST_F(HastyInputTest, whatIsUncoveredByItselfTakesNoTapForHalfASecond)
{
    for (const double ms : {100, 350, 500, 540}) {
        const auto poll = open("poll");
        // The poll has long been there when it closes, so only the uncovering can be what holds up
        // the room.
        letPass(1000);
        close(poll);
        letPass(ms);
        EXPECT_EQ(tap(there), QStringList("room")) << "it wasn't covered";
        EXPECT_EQ(tap(here), ms <= 500 ? QStringList() : QStringList("room")) << ms;
        letPass(1000);
    }
}

TEST_F(HastyInputTest, whatATapHasClosedByWayOfAServerIsNoSurprise)
{
    // The dialog comes by add() and covers the whole stage. Its closing 100 ms after the tap is
    // put down to that tap, so the uncovered room needn't wait half a second; only the spot just
    // tapped is still taken for a second tap.
    const auto dialog = add("dialog", {0, 0, 200, 100});
    tap(here);
    letPass(100);
    close(dialog);
    letPass(100);
    EXPECT_EQ(tap(here), QStringList()) << "a second tap was still for the dialog";
    EXPECT_EQ(tap(there), QStringList("room"));
}

TEST_F(HastyInputTest, whatGoesBelowAQuestionDoesNotHoldUpItsAnswer)
{
    const auto poll = open("poll");
    open("question");
    letPass(1000);
    // The question lies above the poll at the same place. Nothing new comes to light there, so no
    // wait may begin.
    close(poll);
    EXPECT_EQ(tap(here), QStringList("question"));
}

TEST_F(HastyInputTest, aTapThatAWindowDividesHitsNeither)
{
    // Press and release must meet the same node to make a click. First the room gets the press and
    // the offer the release, then the other way round.
    stage->pointerPressed(here);
    const auto offer = open("offer");
    stage->pointerReleased(here);
    EXPECT_EQ(clicked.take(), QStringList());
    letPass(1000);
    stage->pointerPressed(here);
    close(offer);
    stage->pointerReleased(here);
    EXPECT_EQ(clicked.take(), QStringList());
}

TEST_F(HastyInputTest, theSecondOfTwoQuickTapsBelongsToWhatTheFirstHasHit)
{
    // A tap is a second one if it comes before 400 ms and near the first: 399 ms and 10 pixels
    // aside still count, 400 ms or 100 pixels aside don't.
    const struct {
        double ms;
        QPointF second;
        QStringList hit;
    } cases[] = {
        {100, here, {}},       {350, here, {}},        {399, here + QPointF(10, 0), {}},
        {400, here, {"room"}}, {100, there, {"room"}},
    };
    for (const auto& [ms, second, hit] : cases) {
        const auto window = open("window");
        window->addEventListener(PointerEvent::click, [&] { close(window); });
        letPass(1000);
        EXPECT_EQ(tap(here), QStringList("window"));
        letPass(ms);
        EXPECT_EQ(tap(second), hit) << ms;
        letPass(1000);
    }
    // Nothing changes beneath these taps, so the rule takes none of them away, however quick they
    // are.
    for (int i = 0; i < 5; ++i) {
        EXPECT_EQ(tap(here), QStringList("room")) << "a stepper counts each";
        letPass(50);
    }
}

TEST_F(HastyInputTest, whoeverKeepsTappingHitsNothingElse)
{
    const auto window = open("window");
    window->addEventListener(PointerEvent::click, [&] { close(window); });
    letPass(1000);
    tap(here);
    // Each tap follows the last after 300 ms and so begins the 400 ms again. The fifth comes 1500
    // ms after the window closed and still hits nothing; only a pause frees the room.
    for (int i = 0; i < 5; ++i) {
        letPass(300);
        EXPECT_EQ(tap(here), QStringList());
    }
    letPass(500);
    EXPECT_EQ(tap(here), QStringList("room"));
}

/// The first taps were for what lay there before. But nobody taps in vain for long, however hastily.
TEST_F(HastyInputTest, whoeverKeepsTappingHitsWhatHasComeAfterAWhile)
{
    std::shared_ptr<Node> window;
    const auto come = [&] { window = open("window"); };
    stage->setFocus(room);
    room->addEventListener(KeyEvent::down, come);
    // Both bounds are counted in ms from the window's coming, the first exclusive, the second
    // inclusive. With a tap each 390 ms they fall at 390, 780 and 1170, so for a latest of 1200
    // the third has to hit. After a tap that opened the window, only those at 1560 and 1950 lie
    // between the bounds.
    const struct {
        const char* how;
        std::function<void()> comes;
        double soonest;
        double latest;
    } cases[] = {
        {"by a key", [&] { stage->keyPressed(KeyEvent::Enter); }, 500, 1200},
        {"by itself", come, 500, 1200},
        {"by itself, under a finger that taps",
         [&] {
             tap(here);
             come();
         },
         500, 1200},
        {"by a tap",
         [&] {
             // The listener is tied to this object, which is gone when the function ends. If it
             // stayed, each later tap that reached the room would open another window.
             const auto tapped = make<Object>();
             room->addEventListener(PointerEvent::click, {tapped.get(), come});
             tap(here);
         },
         1500, 2000},
    };
    for (const auto& [how, comes, soonest, latest] : cases) {
        for (const double pause : {100, 200, 300, 390}) {
            comes();
            double ms = 0;
            QStringList hit;
            // The second condition ends the loop if no tap ever hits, so the test fails instead of
            // hanging.
            while (hit.isEmpty() && ms < 5000) {
                letPass(pause);
                ms += pause;
                hit = tap(here);
            }
            EXPECT_EQ(hit, QStringList("window")) << how;
            EXPECT_GT(ms, soonest) << how << ", a tap each " << pause;
            EXPECT_LE(ms, latest) << how << ", a tap each " << pause;
            stage->removeChild(window.get());
            letPass(1000);
        }
    }
}

TEST_F(HastyInputTest, theSecondOfTwoQuickTapsIsAsHastyAsTheFirst)
{
    open("offer");
    // The first tap comes at 450 ms, too early. The second, at 650 ms, would be late enough by
    // itself but follows within 400 ms and shares the fate of the first. The third comes 400 ms
    // after that and counts.
    letPass(450);
    EXPECT_EQ(tap(here), QStringList());
    letPass(200);
    EXPECT_EQ(tap(here), QStringList());
    letPass(400);
    EXPECT_EQ(tap(here), QStringList("offer"));
}

TEST_F(HastyInputTest, aDragMayFollowATapAtOnce)
{
    const auto window = open("window");
    window->addEventListener(PointerEvent::click, [&] { close(window); });
    letPass(1000);
    tap(here);
    QStringList heard;
    room->addEventListener(PointerEvent::press, [&] { heard += "press"; });
    room->addEventListener(PointerEvent::release, [&] { heard += "release"; });
    stage->pointerPressed(here);
    // The press is held back, as it may yet become a second tap. Only the move by 30 pixels proves
    // a drag; then the press is handed on late, and going back to the start doesn't undo it.
    EXPECT_EQ(heard, QStringList());
    stage->pointerMoved(here + QPointF(30, 0));
    stage->pointerMoved(here);
    stage->pointerReleased(here);
    EXPECT_EQ(heard, QStringList({"press", "release"}));
    EXPECT_EQ(clicked.take(), QStringList());
}

/// It comes down a little beside the first one and drifts, but not as far as a drag.
TEST_F(HastyInputTest, anUnsteadySecondTapIsNoDrag)
{
    const auto window = open("window");
    window->addEventListener(PointerEvent::click, [&] { close(window); });
    letPass(1000);
    tap(here);
    const testing::Heard heard(*room, {PointerEvent::press, PointerEvent::release});
    // It lands 15 pixels from the first tap and moves 10 more. The drag is measured from its own
    // press, so the 25 pixels in all don't make one.
    stage->pointerPressed(here + QPointF(15, 0));
    stage->pointerMoved(here + QPointF(25, 0));
    stage->pointerReleased(here + QPointF(25, 0));
    EXPECT_EQ(heard, QStringList());
}

/// The system may keep it, for a window of its own.
TEST_F(HastyInputTest, aReleaseThatNeverCameSpoilsNoLaterTap)
{
    const auto offer = open("offer");
    // This press gets no release. The next one has to start afresh instead of being taken for part
    // of it.
    stage->pointerPressed(here);
    letPass(1000);
    EXPECT_EQ(tap(here), QStringList("offer"));
}

TEST_F(HastyInputTest, whatOpensByItselfTakesNoKeyThatIsTypedAllTheWhile)
{
    const auto question = open("question");
    stage->setFocus(question);
    const testing::Heard heard(*question, {KeyEvent::down});
    // Ten keys at 150 ms reach well beyond half a second, and still none gets through, since each
    // one prolongs the wait. Back is let through even so; Enter needs 400 ms of quiet first.
    for (int i = 0; i < 10; ++i) {
        EXPECT_FALSE(stage->keyPressed(KeyEvent::Enter));
        letPass(150);
    }
    EXPECT_EQ(heard, QStringList());
    EXPECT_TRUE(stage->keyPressed(KeyEvent::Back)) << "refuses at once";
    letPass(400);
    EXPECT_TRUE(stage->keyPressed(KeyEvent::Enter));
    EXPECT_EQ(heard.size(), 2);
}

/// Who has just closed the keyboard still aims at what lay there before; who has gone back expects to be asked.
TEST_F(HastyInputTest, whatAKeyOpensTakesTapsAtOnceOnlyAfterBack)
{
    room->addEventListener(KeyEvent::down, [this] { open("question"); });
    stage->setFocus(room);
    // Only the key differs between the rounds. After 300 ms the question takes a tap if Back has
    // opened it, but not yet if Enter has.
    for (const int key : {KeyEvent::Back, KeyEvent::Enter}) {
        stage->keyPressed(key);
        letPass(300);
        EXPECT_EQ(tap(here), key == KeyEvent::Back ? QStringList("question") : QStringList());
        letPass(1000);
    }
}

TEST_F(HastyInputTest, keysReachWhatKeepsTheFocus)
{
    stage->setFocus(room);
    open("notice");
    // The notice has opened just now but hasn't taken the focus, so it has no say in keys meant
    // for the room.
    EXPECT_TRUE(stage->keyPressed(Qt::Key_A));
}

}  // namespace
}  // namespace aulivo
