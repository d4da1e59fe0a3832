/*
 * Sends Qt's events to a StageWindow and checks what arrives at the stage and what gets painted.
 * For the tests on PaintedWindow a counter listens to the window's paint events, which shows
 * whether a change was painted or the window rested. The others make their own stage and window
 * and look at scaling, the picture's edges, fingers and mice, keys, the wheel and the questions of
 * input methods. Whether somebody is there is set through the shared Presence, which the window
 * heeds too.
 */
#include "runtime/display/StageWindow.h"

#include <gtest/gtest.h>

#include <QBackingStore>
#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QKeyEvent>
#include <QMetaEnum>
#include <QMouseEvent>
#include <QPointingDevice>
#include <QStyleHints>
#include <map>
#include <random>

#include "runtime/input/KeyEvent.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/platform/Presence.h"
#include "runtime/text/TextField.h"
#include "support/PlayedScale.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

// Counts the paint events of the window it is installed on. The filter returns false, so the
// window still gets them and paints.
class PaintCounter final : public QObject {
public:
    bool eventFilter(QObject* /*watched*/, QEvent* event) override
    {
        paintings += event->type() == QEvent::Paint;
        return false;
    }
    int paintings = 0;
};

/// One that has been painted, with a red square.
class PaintedWindow : public ::testing::Test {
protected:
    PaintedWindow()
    {
        square->graphics().beginFill(0xFF0000);
        square->graphics().drawRect(0, 0, 20, 20);
        stage->addChild(square);
        // Installed before the window is shown, so that its first painting is counted. The wait at
        // the end lets the paintings that come with showing run out; otherwise one of them could
        // pass for the answer to a test's first change.
        window.installEventFilter(&counter);
        window.show();
        EXPECT_TRUE(testing::waitFor([&] { return counter.paintings > 0; }));
        testing::letPass(50);
    }
    // Moves the square and tells whether a painting follows before the wait runs out. The tests
    // pass another x than the last one, so that there is something to paint.
    [[nodiscard]] bool paintsTheSquareAt(double x)
    {
        const int before = counter.paintings;
        square->setX(x);
        return testing::waitFor([&] { return counter.paintings > before; }, 1000);
    }

    // The window takes the stage and so comes after it. As the last member it also goes first,
    // while its event filter still exists.
    const std::shared_ptr<Stage> stage = make<Stage>(100, 100);
    const std::shared_ptr<Node> square = make<Node>();
    PaintCounter counter;
    StageWindow window{stage};
};

TEST_F(PaintedWindow, showsTheChangesOfAStageThatWasFilledBefore)
{
    EXPECT_TRUE(paintsTheSquareAt(20));
}

TEST_F(PaintedWindow, restsWhileNobodySeesItAndIsRightAtOnceAfterwards)
{
    const auto presence = Presence::getInstance();
    const auto lock = [&](bool isLocked) { presence->set(Presence::Sign::Locked, isLocked); };
    // Each function takes true to send the window out of sight and false to bring it back.
    const std::pair<const char*, std::function<void(bool)>> absences[] = {
        {"locked", lock},
        {"hidden", [&](bool isHidden) { window.setVisible(!isHidden); }},
        {"minimised", [&](bool isMinimised) { isMinimised ? window.showMinimized() : window.showNormal(); }},
    };
    for (const auto& [name, happens] : absences) {
        SCOPED_TRACE(name);
        happens(true);
        testing::letPass(50);
        // Taken after a pause, so that a painting set off by the going itself isn't counted.
        const int before = counter.paintings;
        // The square does move to 60, only unpainted. That is the change which has to be on the
        // screen right after the window comes back.
        EXPECT_FALSE(paintsTheSquareAt(60));
        EXPECT_FALSE(presence->isWindowSeen());
        happens(false);
        testing::letPass(0);
        EXPECT_GT(counter.paintings, before) << "at once";
        testing::letPass(50);
        // Puts the square back to 0, which makes 60 a change again in the next round.
        EXPECT_TRUE(paintsTheSquareAt(0)) << "and from now on";
    }
}

TEST_F(PaintedWindow, isSeenByWhoUsesItWhateverTheDesktopSays)
{
    Presence::getInstance()->set(Presence::Sign::Locked, true);
    testing::letPass(50);
    EXPECT_FALSE(paintsTheSquareAt(60));
    // The sign stays at locked. The key press alone has to make the window paint again.
    QKeyEvent press(QEvent::KeyPress, Qt::Key_A, Qt::NoModifier);
    QCoreApplication::sendEvent(&window, &press);
    EXPECT_TRUE(paintsTheSquareAt(20));
}

/// As where a recording comes back from the background.
TEST_F(PaintedWindow, isUsedBySomebodyWhoMeansWhatIsSeen)
{
    const auto presence = Presence::getInstance();
    const auto cover = make<Node>();
    cover->graphics().beginFill(0x000000);
    cover->graphics().drawRect(0, 0, 100, 100);
    stage->addChild(cover);
    // The cover lies over the whole stage, the square included, and goes as soon as somebody is
    // there.
    presence->addEventListener(Presence::changed, [&] { cover->setVisible(!presence->isSomebodyThere()); });
    int taps = 0;
    square->addEventListener(PointerEvent::press, [&] { ++taps; });
    presence->set(Presence::Sign::Locked, true);
    testing::letPass(5000);
    // The first press brings somebody back and so removes the cover, but it was meant for what was
    // seen until then and must not reach the square. The second finds the square uncovered and
    // counts.
    for (const int expected : {0, 1}) {
        QMouseEvent press(QEvent::MouseButtonPress, {10, 10}, {10, 10}, Qt::LeftButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(&window, &press);
        EXPECT_TRUE(presence->isSomebodyThere());
        EXPECT_EQ(taps, expected);
        testing::letPass(5000);
    }
}

/// As on a desktop that leaves less room than the stage needs.
TEST(StageWindow, showsTheWholeStageHoweverSmallItIs)
{
    const auto stage = make<Stage>(600, 600);
    const auto corner = make<Node>();
    corner->graphics().beginFill(0xFF0000);
    corner->graphics().drawRect(0, 0, 100, 100);
    corner->setPosition(500, 500);
    stage->addChild(corner);
    int taps = 0;
    corner->addEventListener(PointerEvent::click, [&] { ++taps; });
    StageWindow window(stage);
    window.setLeastStage({600, 600});
    window.show();
    struct Case {
        QSize window;
        QSizeF stage;
    };
    // The first window has more room than the least stage, so a unit is a pixel. The second shows
    // 600 units on 300 pixels, a scale of 0.5. In the third the height decides on 0.5 again, and
    // the width grows to 600 / 0.5 = 1200 units.
    for (const Case& c : {Case{{900, 700}, {900, 700}}, {{300, 300}, {600, 600}}, {{600, 300}, {1200, 600}}}) {
        window.resize(c.window);
        ASSERT_TRUE(testing::waitFor([&] { return QSizeF(stage->width(), stage->height()) == c.stage; }));
        const double scale = c.window.height() / c.stage.height();
        // The middle of the red corner, which reaches from 500 to 600, in pixels of the window:
        // 275, 275 at a scale of 0.5. The click there has to be turned back into units to hit it.
        const QPointF middle = QPointF(550, 550) * scale;
        EXPECT_EQ(window.grab().toImage().pixelColor(middle.toPoint()), QColor(Qt::red));
        const int before = taps;
        for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
            QMouseEvent event(type, middle, window.mapToGlobal(middle), Qt::LeftButton, Qt::LeftButton, {});
            QCoreApplication::sendEvent(&window, &event);
        }
        EXPECT_EQ(taps, before + 1);
    }
}

/// Where it is shown smaller, the last column or row holds a part of a unit only. At a desktop's scale of 125 %, say,
/// the window's last pixel reaches further than the window itself.
TEST(StageWindow, leavesNoLineOfAnotherColourAtItsEdge)
{
    // Has the default seed, so each run tries the same sizes, between 250 and 849.
    std::mt19937 random;
    const auto length = [&] { return static_cast<int>(250 + random() % 600); };
    for (int percent = 100; percent <= 300; percent += 25) {
        const testing::PlayedScale scale(percent / 100.0);
        const auto stage = make<Stage>(720, 600);
        const auto ground = make<Node>();
        stage->addChild(ground);
        StageWindow window(stage);
        window.setLeastStage({720, 600});
        window.show();
        // At 500 x 373 the height decides: 373 / 600 is about 0.622, and 500 pixels then hold
        // about 804.3 units, which isn't a whole number. At 373 x 500 it is the height that
        // doesn't come out even.
        std::vector<QSize> sizes{{500, 373}, {373, 500}};
        std::generate_n(std::back_inserter(sizes), 30, [&] { return QSize(length(), length()); });
        for (const QSize size : sizes) {
            window.resize(size);
            SCOPED_TRACE(qPrintable(u"%1 %, %2 x %3"_s.arg(percent).arg(size.width()).arg(size.height())));
            // A white line at the edge doesn't show beside white, nor a black one beside black, so
            // both grounds are tried.
            for (const int grey : {255, 0}) {
                // Drawn anew each time, as the stage's size has changed with the window's and the
                // ground must fill it to the edge.
                ground->graphics().clear();
                ground->graphics().beginFill(qRgb(grey, grey, grey));
                ground->graphics().drawRect(0, 0, stage->width(), stage->height());
                testing::letPass(20);
                // Read from the backing store, in the screen's own pixels, where the last column
                // and row are found at odd scales too. The cast throws if the platform doesn't
                // paint into a QImage.
                const auto& screen = dynamic_cast<const QImage&>(*window.backingStore()->paintDevice());
                constexpr int unseen = 8;
                EXPECT_NEAR(qGray(screen.pixel(screen.width() - 1, 10)), grey, unseen);
                EXPECT_NEAR(qGray(screen.pixel(10, screen.height() - 1)), grey, unseen);
            }
        }
    }
}

TEST(StageWindow, knowsAFingerFromAMouse)
{
    const auto stage = make<Stage>(100, 100);
    StageWindow window(stage);
    const QPointingDevice screen(u"screen"_s, 1, QInputDevice::DeviceType::TouchScreen,
                                 QPointingDevice::PointerType::Finger, QInputDevice::Capability::Position, 1, 0);
    // Its pointer type is Finger like that of the touch screen, so the device type has to decide,
    // and this one counts as a mouse.
    const QPointingDevice mouseOfWayland(u"touchpad"_s, 2, QInputDevice::DeviceType::TouchPad,
                                         QPointingDevice::PointerType::Finger, QInputDevice::Capability::Position, 1,
                                         0);
    // Each moves by 4 pixels while pressed. For a finger that is still a tap and the pointer stays
    // at 10; for a mouse it is a move to 14.
    const struct {
        const QPointingDevice* device;
        double place;
    } cases[] = {{&screen, 10}, {QPointingDevice::primaryPointingDevice(), 14}, {&mouseOfWayland, 14}};
    for (const auto& [device, place] : cases) {
        const auto send = [&, used = device](QEvent::Type type, QPointF at) {
            QMouseEvent event(type, at, at, Qt::LeftButton, Qt::LeftButton, Qt::NoModifier, used);
            QCoreApplication::sendEvent(&window, &event);
        };
        send(QEvent::MouseButtonPress, {10, 10});
        send(QEvent::MouseMove, {14, 10});
        EXPECT_EQ(stage->pointer().x(), place);
        send(QEvent::MouseButtonRelease, {14, 10});
    }
}

/// Some of Qt's numbers for other keys are those by which the client knows its own.
TEST(StageWindow, takesNoOtherKeyForOneOfTheClientsOwn)
{
    const std::map<int, int> own{{Qt::Key_Escape, KeyEvent::Back},  {Qt::Key_Back, KeyEvent::Back},
                                 {Qt::Key_Menu, KeyEvent::Menu},    {Qt::Key_Search, KeyEvent::Search},
                                 {Qt::Key_Return, KeyEvent::Enter}, {Qt::Key_Enter, KeyEvent::Enter}};
    const QList<int> ownCodes{KeyEvent::Back, KeyEvent::Menu, KeyEvent::Search, KeyEvent::Enter};
    const auto stage = make<Stage>(100, 100);
    StageWindow window(stage);
    std::optional<int> heard;
    stage->addEventListener(KeyEvent::down, [&](const KeyEvent& event) { heard = event.code(); });
    const auto keys = QMetaEnum::fromType<Qt::Key>();
    // Goes through the whole of Qt::Key. The keys in the map must arrive as their own code, where
    // Escape and Back share one, as do Return and Enter. The others must arrive under a code that
    // is none of these four.
    for (int i = 0; i < keys.keyCount(); ++i) {
        QKeyEvent press(QEvent::KeyPress, keys.value(i), Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &press);
        const auto expected = own.find(keys.value(i));
        ASSERT_TRUE(heard) << keys.key(i);
        if (expected != own.end())
            EXPECT_EQ(*heard, expected->second) << keys.key(i);
        else
            EXPECT_FALSE(ownCodes.contains(*heard)) << keys.key(i);
    }
}

TEST(StageWindow, endsTheTypingByTheFirstEscapeHoweverLongItIsHeld)
{
    const auto stage = make<Stage>(300, 300);
    const auto field = make<TextField>();
    field->setEditable(true);
    stage->addChild(field);
    StageWindow window(stage);
    int goneBack = 0;
    // Counts the presses that reach the stage. The Escape that ends the typing isn't one of them,
    // nor are its repetitions.
    stage->addEventListener(KeyEvent::down, [&] { ++goneBack; });
    const auto send = [&](QEvent::Type type, quint64 time, bool isRepeated = false) {
        QKeyEvent event(type, Qt::Key_Escape, Qt::NoModifier, {}, isRepeated);
        // Set by hand, because a repetition that isn't marked as one can be told by its time
        // alone.
        event.setTimestamp(time);
        QCoreApplication::sendEvent(&window, &event);
    };
    stage->setFocus(field);
    send(QEvent::KeyPress, 1000);
    EXPECT_FALSE(stage->focus());
    send(QEvent::KeyPress, 1500, true);
    send(QEvent::KeyRelease, 1540);  // some displays repeat it so
    // Has the same time as the release before it, so the key was never let go. The press at 1700
    // comes 140 after a release and is a new one.
    send(QEvent::KeyPress, 1540);
    send(QEvent::KeyRelease, 1560);
    EXPECT_EQ(goneBack, 0);
    send(QEvent::KeyPress, 1700);
    EXPECT_EQ(goneBack, 1);
}

TEST(StageWindow, scrollsAsManyLinesANotchAsTheDesktop)
{
    const auto stage = make<Stage>(100, 100);
    StageWindow window(stage);
    int lines = 0;
    stage->addEventListener(PointerEvent::wheel, [&](const PointerEvent& event) { lines += event.wheelSteps(); });
    // Qt gives 120 for a notch, so the two halves make one together and the sum is two notches. On
    // a desktop with 3 lines a notch that is -6.
    for (const int angle : {-120, -60, -60}) {  // touchpads turn by parts of a notch
        QWheelEvent event({50, 50}, {50, 50}, {}, {0, angle}, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(&window, &event);
    }
    EXPECT_EQ(lines, -2 * QGuiApplication::styleHints()->wheelScrollLines());
}

TEST(StageWindow, tellsInputMethodsWhereTheCaretIs)
{
    const auto stage = make<Stage>(300, 300);
    const auto field = make<TextField>();
    field->setEditable(true);
    field->setPosition(100, 200);
    stage->addChild(field);
    StageWindow window(stage);
    // One query is sent twice: without a focus, input methods have to stay off, and with the field
    // focused they are on and are told the caret's place.
    QInputMethodQueryEvent query(Qt::ImEnabled | Qt::ImCursorRectangle);
    QCoreApplication::sendEvent(&window, &query);
    EXPECT_FALSE(query.value(Qt::ImEnabled).toBool());

    stage->setFocus(field);
    QCoreApplication::sendEvent(&window, &query);
    EXPECT_TRUE(query.value(Qt::ImEnabled).toBool());
    const QRectF caret = query.value(Qt::ImCursorRectangle).toRectF();
    // The field stands at 100, 200 and is empty, so its caret is near its left edge. A place in
    // the field's own coordinates would be close to 0, 0 and fall outside.
    EXPECT_TRUE(QRectF(95, 200, 20, 100).contains(caret)) << caret.x() << ' ' << caret.y();
}

}  // namespace
}  // namespace aulivo
