/*
 * Sends input method and key events to a window and checks what its text fields and listeners make
 * of them. A word that is being composed already counts as text of its field. The tests interrupt
 * the composing, by focus, tap or a change to the field, and then hand the word over late, to see
 * that it counts once and in the right field. The same word after a pause counts as a new one.
 */
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QKeyEvent>

#include "runtime/display/StageWindow.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/text/TextField.h"
#include "support/inputMethod.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

/// Two fields, and an input method that talks to their window as Qt has it.
struct Form {
    Form()
    {
        for (const auto& field : {first, second}) {
            field->setEditable(true);
            field->setHeight(30);
            stage->addChild(field);
        }
        second->setY(50);
        stage->setFocus(first);
    }

    void compose(const QString& word) { testing::compose(window, word); }
    void handOver(const QString& word)
    {
        compose({});  // as ibus does
        testing::enterWord(window, word);
    }
    void tap(QPointF place) const
    {
        stage->pointerPressed(place);
        stage->pointerReleased(place);
    }

    // The window is declared last because it takes the stage, and so it is also the first to be
    // destroyed.
    std::shared_ptr<Stage> stage = make<Stage>(300, 100);
    std::shared_ptr<TextField> first = make<TextField>();
    std::shared_ptr<TextField> second = make<TextField>();
    StageWindow window{stage};
};

TEST(ComposedWord, countsOnceWhereItWasBegun)
{
    // The first tap lands in the second field, which reaches from 50 to 80; the other one lands at
    // the left edge of the first field.
    const std::function<void(Form&)> waysToTurnAway[] = {
        [](Form& form) { form.tap({50, 65}); },
        [](Form& form) { form.tap({1, 15}); },
        [](Form& form) { form.stage->setFocus(nullptr); },
        [](Form& form) { form.first->setVisible(false); },
        [](Form& form) { form.stage->removeChild(form.first.get()); },
        [](Form& form) { form.first->setMultiline(true); },
    };
    for (const bool isHandedOverAgain : {false, true}) {
        for (std::size_t way = 0; way < std::size(waysToTurnAway); ++way) {
            SCOPED_TRACE(way);
            Form form;
            form.handOver(u"안"_s);
            form.compose(u"녕"_s);
            EXPECT_EQ(form.first->text(), u"안녕"_s);
            waysToTurnAway[way](form);
            // An input method may still hand over a word that the field has kept by itself; this
            // late copy has to be dropped.
            if (isHandedOverAgain)
                form.handOver(u"녕"_s);
            form.stage->setFocus(form.second);
            EXPECT_EQ(form.first->text(), u"안녕"_s);
            EXPECT_EQ(form.second->text(), QString());
        }
    }
}

TEST(ComposedWord, isNotTakenForTheNextOneThatLooksTheSame)
{
    Form form;
    form.compose(u"a"_s);
    form.stage->setFocus(form.second);
    // The same letter as the first field has just kept, but composed anew, so it belongs to the
    // second.
    form.compose(u"a"_s);
    form.handOver(u"a"_s);
    EXPECT_EQ(form.second->text(), u"a"_s);

    form.compose(u"b"_s);
    form.stage->setFocus(form.first);
    // Long enough that the next b no longer passes for a late copy of the one left in the second
    // field.
    testing::letPass(1000);
    form.handOver(u"b"_s);  // as of a password, which nobody composes
    EXPECT_EQ(form.first->text(), u"ab"_s);
}

TEST(ComposedWord, isReplacedWithTheTextAroundIt)
{
    // Text set by the program ends the composing, even if it equals what is shown, as 1234 does,
    // or leaves room for the late word.
    for (const QString& next : {u""_s, u"next"_s, u"1234"_s}) {
        Form form;
        form.first->setMaxChars(4);
        form.handOver(u"12"_s);
        form.compose(u"3456"_s);
        EXPECT_EQ(form.first->text(), u"1234"_s);
        form.first->setText(next);
        form.handOver(u"3456"_s);
        EXPECT_EQ(form.first->text(), next);
    }
}

TEST(ComposedWord, isToldAsItGrowsAndNotOnceMoreAtItsEnd)
{
    for (const bool isPage : {false, true}) {
        Form form;
        form.first->setMultiline(isPage);
        QStringList told;
        form.first->addEventListener(TextField::change, [&] { told += form.first->text(); });
        form.handOver(u"[]"_s);
        // Puts the caret between the brackets, so that the word is composed with text on both
        // sides.
        QKeyEvent left(QEvent::KeyPress, Qt::Key_Left, Qt::NoModifier);
        QCoreApplication::sendEvent(&form.window, &left);
        form.compose(u"に"_s);
        form.compose(u"にほ"_s);
        form.stage->setFocus(nullptr);
        // Leaving the field adds no fourth entry, since its text is already as it was last told.
        EXPECT_EQ(told, (QStringList{u"[]"_s, u"[に]"_s, u"[にほ]"_s}));
    }
}

/// The Enter that confirms a conversion, for example.
TEST(StageWindow, tellsNoReleaseOfAKeyThatAnInputMethodHasTaken)
{
    Form form;
    std::vector<int> heard;
    form.stage->addEventListener(KeyEvent::up, [&](const KeyEvent& event) { heard.push_back(event.code()); });
    const auto press = [&](Qt::Key key) {
        QKeyEvent event(QEvent::KeyPress, key, Qt::NoModifier);
        QCoreApplication::sendEvent(&form.window, &event);
    };
    press(Qt::Key_Shift);
    // The press of this key never came to the window, so its release is not told; Shift and the
    // later Return have had theirs.
    testing::releaseKey(form.window, Qt::Key_Return);
    testing::releaseKey(form.window, Qt::Key_Shift);
    press(Qt::Key_Return);
    testing::releaseKey(form.window, Qt::Key_Return);
    EXPECT_EQ(heard, (std::vector<int>{Qt::Key_Shift, KeyEvent::Enter}));
}

}  // namespace
}  // namespace aulivo
