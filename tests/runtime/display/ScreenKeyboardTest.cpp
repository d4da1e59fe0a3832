/*
 * Plays taps, mouse clicks and a screen keyboard to a window with two text fields, and checks when
 * the keyboard is up, which field has the focus and which FocusEvents are sent. The fixture turns
 * each keyboard event into a short text such as "name above 600", and the tests compare whole
 * lists of them, so an event too many fails as well as a missing one. Where something may happen
 * late, letPass() runs before the check. One test listens on a played bus for the orders to a
 * phone's keyboard.
 */
#include <gtest/gtest.h>

#include <QGuiApplication>
#include <QMouseEvent>
#include <QWindow>

#include "runtime/display/StageWindow.h"
#include "runtime/input/FocusEvent.h"
#include "runtime/kit/TextInput.h"
#include "support/Heard.h"
#include "support/PlayedBus.h"
#include "support/PlayedKeyboard.h"
#include "support/TouchScreen.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

/// A form of two fields on an upright tablet.
class ScreenKeyboardTest : public ::testing::Test {
protected:
    ScreenKeyboardTest()
    {
        // Away from the screen's corner, places on the screen and in the stage differ. A keyboard
        // at below(600) starts at 650 on the screen if the window has no frame, and the event
        // still has to say 600.
        window.move(100, 50);
        window.show();
        letPass(0);
        heard.listenTo<FocusEvent>(
            *stage, {FocusEvent::keyboardActivate, FocusEvent::keyboardDeactivate}, [this](const FocusEvent& event) {
                // The event comes from the text field inside the TextInput, so that is what the
                // target is compared with.
                const QString field = event.target() == name->textField() ? u"name"_s : u"password"_s;
                return event.type() == FocusEvent::keyboardActivate
                           ? u"%1 above %2"_s.arg(field).arg(event.keyboardArea().top())
                           : field + u" done"_s;
            });
    }

    std::shared_ptr<TextInput> addField(double y)
    {
        auto field = make<TextInput>();
        field->setSize(400, 100);
        field->setPosition(100, y);
        stage->addChild(field);
        return field;
    }
    // Near the corner of the component: for the name, which stands at 100, 500, this is 110, 510
    // of the stage.
    static QPointF edgeOf(const Component& field) { return field.toStage({10, 10}); }
    // Press and release go straight to the window at one place, so both have been handled when
    // this returns.
    void clickWithMouse(QPointF place)
    {
        for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
            QMouseEvent event(type, place, window.mapToGlobal(place), Qt::LeftButton, Qt::LeftButton, {});
            QCoreApplication::sendEvent(&window, &event);
        }
    }

    /// On the screen, from this height of the window on.
    [[nodiscard]] QRectF below(double y) const { return {0, window.mapToGlobal(QPointF(0, y)).y(), 1280, 400}; }

    // To the right of both fields, which end at 500, and above the first, which begins at 500.
    static constexpr QPointF beside{700, 20};

    // The order counts: addField() puts its field on the stage, which must exist by then, and the
    // window and the touch screen each take something declared before them.
    std::shared_ptr<Stage> stage = make<Stage>(768, 1024);
    std::shared_ptr<TextInput> name = addField(500);
    std::shared_ptr<TextInput> password = addField(800);
    StageWindow window{stage};
    testing::TouchScreen screen{window};
    testing::Heard heard;
};

TEST_F(ScreenKeyboardTest, comesForATapAnywhereInAFieldAndStaysForTheNext)
{
    // The keyboard begins just where the name ends, 500 + 100, and lies over the password at 800.
    const testing::PlayedKeyboard keyboard(below(600));
    screen.tap(edgeOf(*name));
    EXPECT_TRUE(keyboard.isUp());
    EXPECT_EQ(heard.take(), QStringList("name above 600"));
    screen.tap(edgeOf(*password));
    letPass(1000);
    EXPECT_TRUE(keyboard.isUp());
    // The first field is done before the second begins. The wait before this would bring out a
    // late lowering left over from the change of fields.
    EXPECT_EQ(heard.take(), QStringList({"name done", "password above 600"}));
    EXPECT_EQ(stage->focus(), password->textField());
}

TEST_F(ScreenKeyboardTest, endsTheTypingOnceWhoeverLowersIt)
{
    testing::PlayedKeyboard keyboard(below(600));
    const struct {
        const char* who;
        std::function<void()> lower;
    } cases[] = {
        {"its own key", [&] { keyboard.lower(); }},
        {"a tap beside the field", [&] { screen.tap(beside); }},
        {"a mouse", [&] { clickWithMouse(beside); }},
    };
    for (const auto& [who, lower] : cases) {
        screen.tap(edgeOf(*name));
        (void)heard.take();
        // With its own key the keyboard goes first and the focus has to follow; with a tap or a
        // click beside the field it is the other way round. Either way "name done" may come just
        // once.
        lower();
        letPass(1000);
        EXPECT_FALSE(keyboard.isUp()) << who;
        EXPECT_EQ(stage->focus(), nullptr) << who;
        EXPECT_EQ(heard.take(), QStringList("name done")) << who;
    }
}

TEST_F(ScreenKeyboardTest, isBackForWhoComesBackFromAnotherWindow)
{
    testing::PlayedKeyboard keyboard(below(600));
    screen.tap(edgeOf(*name));
    (void)heard.take();
    QWidget other;
    // The keyboard goes down while the window is still active, which looks like the end of the
    // typing. That the other window then takes over has to keep the focus and hold the event back.
    keyboard.lower();
    other.show();
    other.activateWindow();
    letPass(1000);
    ASSERT_FALSE(window.isActiveWindow());
    EXPECT_EQ(heard.take(), QStringList());
    window.activateWindow();
    letPass(1000);
    EXPECT_TRUE(keyboard.isUp());
    EXPECT_EQ(stage->focus(), name->textField());
    EXPECT_EQ(heard.take(), QStringList());
}

/// Input methods show the words to choose from as if they were a keyboard somewhere on the screen.
TEST_F(ScreenKeyboardTest, isNoListOfWordsForWhoTypesOnRealKeys)
{
    // The empty area is that of a keyboard that doesn't tell its place. After a mouse click its
    // going down leaves the focus alone; after the tap further down it ends the typing.
    testing::PlayedKeyboard keyboard({});
    clickWithMouse(edgeOf(*name));
    ASSERT_TRUE(keyboard.isUp());
    keyboard.lower();
    letPass(1000);
    EXPECT_EQ(stage->focus(), name->textField());
    EXPECT_EQ(heard.take(), QStringList());

    screen.tap(edgeOf(*name));
    keyboard.lower();
    letPass(1000);
    EXPECT_EQ(stage->focus(), nullptr) << "a keyboard that doesn't tell its place";
}

TEST_F(ScreenKeyboardTest, isNoListOfWordsForWhoTypesOnRealKeysAfterATap)
{
    const auto send = [this](QEvent::Type type, int key) {
        QKeyEvent event(type, key, Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &event);
    };
    // In the first case the window sees just the release of a key, while the list is up. In the
    // second it sees the press before the list comes and the release while it is up.
    const struct {
        const char* what;
        std::function<void()> before, during;
    } cases[] = {
        {"the input method takes the key", [] {}, [&] { send(QEvent::KeyRelease, Qt::Key_Y); }},
        {"it is turned on by a combination", [&] { send(QEvent::KeyPress, Qt::Key_Control); },
         [&] { send(QEvent::KeyRelease, Qt::Key_Control); }},
    };
    for (const auto& [what, before, during] : cases) {
        screen.tap(edgeOf(*name));
        {
            // Lives in this block, so the list is gone before the tap beside the fields ends the
            // round.
            testing::PlayedKeyboard words({});
            before();
            QGuiApplication::inputMethod()->show();
            during();
            words.lower();
            letPass(1000);
            EXPECT_EQ(stage->focus(), name->textField()) << what;

            // The second field is tapped while the list is still up; when the list goes, the focus
            // has to stay in that field.
            QGuiApplication::inputMethod()->show();
            screen.tap(edgeOf(*password));
            words.lower();
            letPass(1000);
            EXPECT_EQ(stage->focus(), password->textField()) << what << ", and another field is tapped meanwhile";
        }
        screen.tap(beside);
    }
}

/// Some desktops take the room away from the window in place of telling where the keyboard is.
TEST_F(ScreenKeyboardTest, leavesTheShapeOfTheStageWhereItShrinksTheWindow)
{
    const testing::Heard resized(*stage, {Stage::resized});
    window.setMinimumSize(700, 900);
    screen.tap(edgeOf(*name));
    // QWidget::resize() keeps to the minimum size, so a height of 600 can be reached here only if
    // the window has let go of its 900 for the time of the typing. The check at the end wants the
    // 900 back.
    window.resize(768, 600);
    letPass(0);
    EXPECT_EQ(heard.take(), QStringList("name above 600"));
    window.resize(768, 1024);
    letPass(2000);
    EXPECT_EQ(heard.take(), QStringList("name done"));
    EXPECT_EQ(resized, QStringList());
    EXPECT_EQ(window.minimumHeight(), 900);

    window.setMinimumHeight(0);
    screen.tap(edgeOf(*name));
    window.resize(768, 600);
    letPass(0);
    // This time the window isn't made larger again after the keyboard has gone, so the stage has
    // to take on the height of 600.
    screen.tap(beside);
    letPass(2000);
    EXPECT_EQ(stage->height(), 600) << "it wasn't the keyboard's room";
}

/// On a small screen, or beside other windows.
TEST_F(ScreenKeyboardTest, leavesTheWindowAsSmallAsTheDesktopHasMadeIt)
{
    window.setMinimumSize(700, 900);
    // Goes to the native window as a desktop would, past QWidget::resize(), which would insist on
    // 900. Raising and lowering the keyboard must not bring the window back to that minimum.
    window.windowHandle()->resize(768, 850);
    letPass(0);
    screen.tap(edgeOf(*name));
    screen.tap(beside);
    letPass(2000);
    EXPECT_EQ(window.height(), 850);
}

TEST_F(ScreenKeyboardTest, isThatOfAPhonesDesktopWhileFingersTypeInTheWindow)
{
    testing::PlayedBus bus;
    const testing::PlayedProgram phone(bus, "sm.puri.OSK0", {{"SetVisible", {}}});
    window.followPhoneKeyboard(bus.connect());
    // No order may follow from a mouse click. One sent here would stand first in what the phone
    // has heard and spoil the comparisons below.
    clickWithMouse(edgeOf(*password));
    QWidget other;
    // The steps build on each other: "back" raises the keyboard because the finger's field still
    // had the focus when the other window came.
    const struct {
        const char* what;
        std::function<void()> act;
        bool isUp;
    } steps[] = {
        {"a finger in a field", [&] { screen.tap(edgeOf(*name)); }, true},
        {"another window", [&] { (other.show(), other.activateWindow()); }, false},
        {"back", [&] { window.activateWindow(); }, true},
        {"a finger beside the field", [&] { screen.tap(beside); }, false},
        {"a mouse, for which the desktop has raised it itself",
         [&] { (clickWithMouse(edgeOf(*name)), stage->setFocus(nullptr)); }, false},
    };
    // Grows with each step and is compared as a whole, so an order sent twice fails too.
    QStringList orders;
    for (const auto& [what, act, isUp] : steps) {
        act();
        orders.append(isUp ? "SetVisible true" : "SetVisible false");
        EXPECT_TRUE(testing::waitFor([&] { return phone.heard == orders; }))
            << what << phone.heard.join(", ").toStdString();
    }
}

TEST_F(ScreenKeyboardTest, changesNothingForMouseAndKeys)
{
    // Unlike a tap, a click beside the field leaves the focus where it is, and a smaller window
    // makes the stage smaller even while a field has the focus.
    clickWithMouse(edgeOf(*name));
    clickWithMouse(beside);
    EXPECT_EQ(stage->focus(), name->textField());
    window.resize(768, 600);
    letPass(1000);
    EXPECT_EQ(stage->height(), 600);
    EXPECT_EQ(stage->focus(), name->textField());
    EXPECT_EQ(heard.take(), QStringList());
}

}  // namespace
}  // namespace aulivo
