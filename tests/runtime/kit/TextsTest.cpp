/*
 * Checks the sizes that labels and text inputs take from their text, and how an input gets, keeps
 * or refuses the focus under the pointer. The label tests need no stage, as sizes can be read
 * right after a setter. The input tests send pointer and key events through a stage and look at
 * its focus, the skin's state and the text.
 */
#include <gtest/gtest.h>

#include <QKeyEvent>

#include "runtime/display/Stage.h"
#include "runtime/kit/Label.h"
#include "runtime/kit/ScrollPane.h"
#include "runtime/kit/TextInput.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

TEST(Label, isAsLargeAsItsTextUnlessToldOtherwise)
{
    const auto label = make<Label>();
    label->setText("short");
    const double narrow = label->width();
    EXPECT_EQ(narrow, label->textWidth() + 2 * TextField::margin);
    label->setText("a much longer text");
    EXPECT_GT(label->width(), narrow);
    const double oneLine = label->height();
    // A larger font must change the height at once, without a new text.
    label->setFormat({.size = 30});
    EXPECT_GT(label->height(), oneLine);

    // From here on the size that was set holds, for the label as for the field inside it, however
    // long the text is.
    label->setAutoSize(TextField::AutoSize::None);
    label->setSize(50, 20);
    label->setText("another long text");
    EXPECT_EQ(label->width(), 50);
    EXPECT_EQ(label->textField()->height(), 20);
}

TEST(Label, wrapsAtItsWidth)
{
    const auto label = make<Label>();
    label->setMultiline(true);
    label->setWordWrap(true);
    label->setText("some words that do not fit into a narrow column");
    // Only the width is set, so the height still follows the number of lines. Setting both, as
    // further down, fixes the height too.
    label->setWidth(400);
    const double wide = label->height();
    label->setWidth(100);
    EXPECT_EQ(label->width(), 100);
    EXPECT_GT(label->height(), 2 * wide);
    label->setSize(100, 25);
    EXPECT_EQ(label->height(), 25) << "a longer text is cut";
}

TEST(TextInput, isAsHighEmptyAsFilled)
{
    const auto input = make<TextInput>();
    input->setFormat({.size = 24});
    // Measured before there is any text, so the height has to come from the font alone. The bold
    // text later may differ by a pixel.
    const double empty = input->height();
    const double emptyField = input->textField()->height();
    input->setText("text");
    input->setFormat({.size = 24, .bold = true});
    // Makes sure that the empty field has a real line height; two collapsed fields would also be
    // equally high.
    EXPECT_GT(emptyField, 24);
    EXPECT_NEAR(input->height(), empty, 1);
    EXPECT_NEAR(input->textField()->height(), emptyField, 1);
}

TEST(TextInput, takesTheFocusWhereverItIsTapped)
{
    const auto stage = make<Stage>(400, 400);
    const auto input = make<TextInput>();
    input->setSize(200, 60);
    stage->addChild(input);
    int focused = 0;
    input->addEventListener("focusIn", [&] { ++focused; });
    // This point is near the upper right corner, beside the text. The input passes the focus on to
    // its field but reports `focusIn` itself, and just once.
    stage->pointerPressed({190, 3});
    stage->pointerReleased({190, 3});
    EXPECT_EQ(stage->focus(), input->textField());
    EXPECT_EQ(focused, 1);
    EXPECT_EQ(input->skin()->state(), u"focus"_s);
    stage->setFocus(nullptr);
    EXPECT_EQ(input->skin()->state(), u"up"_s);
}

TEST(TextInput, takesWhatIsTypedAfterASelectionThatEndsOutside)
{
    const auto stage = make<Stage>(400, 400);
    const auto input = make<TextInput>();
    input->setSize(200, 60);
    input->setText(u"wrong"_s);
    stage->addChild(input);
    // The pointer has to hit the line of text, wherever the input places its field.
    const double middle = input->textField()->y() + input->textField()->height() / 2;
    stage->pointerPressed({190, middle});
    // Going from the right of the text to its left edge selects the whole word. Leaving the input
    // and lifting outside must cost neither the selection nor the focus, or the key would not
    // replace "wrong" by "r".
    stage->pointerMoved({input->textField()->x(), middle});
    stage->pointerMoved({50, 300});
    stage->pointerReleased({50, 300});
    QKeyEvent key(QEvent::KeyPress, Qt::Key_R, Qt::NoModifier, u"r"_s);
    stage->inputGiven(key);
    EXPECT_EQ(input->text(), u"r"_s);
}

TEST(TextInput, isLeftAloneByTheFingerThatScrolls)
{
    const auto stage = make<Stage>(400, 400);
    const auto pane = make<ScrollPane>();
    const auto input = make<TextInput>();
    const auto form = make<Component>();
    input->setSize(200, 60);
    form->setSize(400, 2000);
    form->addChild(input);
    pane->setSize(400, 400);
    pane->setContent(form);
    stage->addChild(pane);
    for (const QPointF start : {QPointF(100, 30), QPointF(190, 3)}) {  // on its text and beside it
        stage->pointerPressed(start);
        // Fifty pixels upwards are a scroll of the pane, so the press before it must not have
        // given the input the focus.
        stage->pointerMoved(start - QPointF(0, 50));
        stage->pointerReleased(start - QPointF(0, 50));
        EXPECT_EQ(stage->focus(), nullptr);
        // Puts the form back and lets movement run out, so that the second start hits the input
        // where it is meant to.
        pane->setScrollPosition(0);
        letPass(2000);
    }
}

}  // namespace
}  // namespace aulivo
