#include <gtest/gtest.h>

#include "runtime/display/Stage.h"
#include "runtime/kit/RadioButton.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

std::shared_ptr<Node> shape(double width, double height)
{
    const auto node = make<Node>();
    node->graphics().beginFill(0x336699);
    node->graphics().drawRect(0, 0, width, height);
    return node;
}

class TestSkin : public Skin {
public:
    explicit TestSkin(QStringList states, QSizeF size = {60, 40}) : _states(std::move(states)), _size(size) {}

protected:
    void createStates() override
    {
        for (const QString& state : _states)
            setStateNode(state, shape(_size.width(), _size.height()));
    }

private:
    QStringList _states;
    QSizeF _size;
};

/// Reports a smaller size than it draws.
class FramedSkin : public TestSkin {
public:
    FramedSkin() : TestSkin({"up"})
    {
        // The offsets are what is drawn beyond the reported size: the node of 60 by 40 counts as
        // 50 by 38.
        widthOffset = 10;
        heightOffset = 2;
    }
    [[nodiscard]] QRectF layoutRect() const override { return {2, 2, drawnWidth() - 10, drawnHeight() - 2}; }
};

TEST(Skin, showsAStandInForStatesWithoutNode)
{
    // A combined state such as down_selected falls back to one of its halves, and selected goes
    // before down or disabled, so the selection stays visible. What finds no match ends at up.
    const struct {
        QStringList states;
        QString state;
        QString shown;
    } cases[] = {
        {{"up", "down"}, "down", "down"},
        {{"up"}, "down", "up"},
        {{"up"}, "focus", "up"},
        {{"up", "down", "selected"}, "down_selected", "selected"},
        {{"up", "selected", "disabled"}, "disabled_selected", "selected"},
        {{"up", "disabled"}, "disabled_selected", "disabled"},
        {{"up", "down"}, "selected", "up"},
    };
    for (const auto& [states, state, shown] : cases) {
        const auto skin = make<TestSkin>(states);
        skin->setState(state);
        // Exactly one child means that the other state nodes are off the display list, not just
        // hidden.
        EXPECT_EQ(skin->childCount(), 1);
        EXPECT_EQ(skin->childAt(0), skin->stateNode(shown)) << qPrintable(state);
    }
}

TEST(Skin, isDrawnLargerByItsOffsets)
{
    const auto skin = make<FramedSkin>();
    EXPECT_EQ(skin->width(), 50) << "from its node, at once";
    skin->setSize(286, 40);
    EXPECT_EQ(skin->width(), 286);
    // The offsets are added back for the drawing: 286 + 10 is 296 and 40 + 2 is 42. The layout
    // rectangle takes them off again.
    EXPECT_EQ(skin->stateNode("up")->width(), 296);
    EXPECT_EQ(skin->stateNode("up")->height(), 42);
    EXPECT_EQ(skin->layoutRect(), QRectF(2, 2, 286, 40));
}

class ButtonsTest : public ::testing::Test {
protected:
    template <class T>
    std::shared_ptr<T> add(double x)
    {
        const auto button = make<T>();
        // Has no node for combined states, though the state itself can still be set and read. At
        // 60 pixels wide, buttons placed 100 apart do not overlap.
        button->setSkin(make<TestSkin>(QStringList{"up", "down", "disabled", "selected"}));
        button->setX(x);
        stage->addChild(button);
        return button;
    }
    void tap(const Node& node)
    {
        // The buttons are direct children of the stage, so their position is already in stage
        // coordinates; 5 pixels further in lies on the skin.
        stage->pointerPressed(node.position() + QPointF(5, 5));
        stage->pointerReleased(node.position() + QPointF(5, 5));
    }

    std::shared_ptr<Stage> stage = make<Stage>(800, 600);
};

TEST_F(ButtonsTest, takeTheSizeOfTheirSkinUntilTheyHaveTheirOwn)
{
    const auto button = make<PushButton>();
    button->setSkin(make<TestSkin>(QStringList{"up"}, QSizeF(60, 40)));
    EXPECT_EQ(button->width(), 60);
    // The same size as before does not count as a size of its own, so the next skin still decides
    // and the width becomes 80.
    button->setSize(60, 40);  // as a layout does
    button->setSkin(make<TestSkin>(QStringList{"up"}, QSizeF(80, 50)));
    EXPECT_EQ(button->width(), 80);
    // This differs from 80 and is kept from now on. The height was never set to another value, so
    // it goes on following the skin, to 44.
    button->setWidth(200);
    button->setSkin(make<TestSkin>(QStringList{"up"}, QSizeF(60, 44)));
    EXPECT_EQ(button->width(), 200);
    EXPECT_EQ(button->height(), 44);
    EXPECT_EQ(button->skin()->stateNode("up")->width(), 200);
}

TEST_F(ButtonsTest, lookPressedWhileTheFingerIsOnThem)
{
    const auto button = add<PushButton>(0);
    int clicks = 0;
    button->addEventListener("click", [&] { ++clicks; });

    stage->pointerPressed({5, 5});
    EXPECT_EQ(button->skin()->state(), u"down"_s);
    stage->pointerReleased({5, 5});
    EXPECT_EQ(button->skin()->state(), u"up"_s);
    EXPECT_EQ(clicks, 1) << "though the skin showed another node at the release";

    stage->pointerPressed({5, 5});
    // Sliding off lifts the button at once, and letting go out there is no click: the count is
    // still 1 at the end of the test.
    stage->pointerMoved({300, 300});
    EXPECT_EQ(button->skin()->state(), u"up"_s);
    stage->pointerReleased({300, 300});

    stage->pointerPressed({5, 5});
    // The new skin comes while the finger is down, yet starts at up and not at the state of the
    // old one.
    button->setSkin(make<TestSkin>(QStringList{"up", "down"}));
    EXPECT_EQ(button->skin()->state(), u"up"_s);
    button->setEnabled(false);
    tap(*button);
    EXPECT_EQ(clicks, 1);
}

/// Lets only every other click through.
class PickyButton : public PushButton {
protected:
    void initialize() override
    {
        PushButton::initialize();
        // Registered while the button sets itself up, and thus before a listener that an owner
        // adds to the finished button.
        addEventListener("click", {this, &PickyButton::pick});
    }

private:
    void pick(Event& event)
    {
        // Starts at false, so the first click is held back, the second passes and the third is
        // held back again.
        _refuses = !_refuses;
        if (_refuses)
            event.stopImmediatePropagation();
    }
    bool _refuses = false;
};

TEST_F(ButtonsTest, ownHandlersRunAheadOfTheOwnersAlsoAfterASwitchOffAndOn)
{
    const auto button = add<PickyButton>(0);
    int clicks = 0;
    button->addEventListener("click", [&] { ++clicks; });
    tap(*button);
    EXPECT_EQ(clicks, 0);
    tap(*button);
    EXPECT_EQ(clicks, 1);
    // If switching off and on put the button's own handlers at the end of the line, the owner
    // would hear the third click before it was refused, and the count would be 2.
    button->setEnabled(false);
    button->setEnabled(true);
    tap(*button);
    EXPECT_EQ(clicks, 1);
}

TEST_F(ButtonsTest, checkBoxesTurnOverWithEachTap)
{
    const auto box = add<CheckBox>(0);
    QString changes;
    // Reads the selection within the event, so it must already have its new value when the change
    // is announced.
    box->addEventListener(CheckBox::change, [&] { changes += box->isSelected() ? u'1' : u'0'; });
    tap(*box);
    tap(*box);
    box->setSelected(true);
    EXPECT_EQ(changes, u"10"_s) << "only taps are changes";
    EXPECT_EQ(box->skin()->state(), u"selected"_s);
    box->setEnabled(false);
    EXPECT_EQ(box->skin()->state(), u"disabled_selected"_s);
}

TEST_F(ButtonsTest, radioButtonsOfOneGroupExcludeEachOther)
{
    const auto first = add<RadioButton>(0);
    const auto second = add<RadioButton>(100);
    const auto stranger = add<RadioButton>(200);
    first->setGroupName("a");
    second->setGroupName("a");
    stranger->setGroupName("b");
    stranger->setSelected(true);
    tap(*first);
    tap(*second);
    // A second tap on the chosen button must leave it chosen, where a check box would turn over.
    tap(*second);
    EXPECT_FALSE(first->isSelected());
    EXPECT_TRUE(second->isSelected());
    EXPECT_TRUE(stranger->isSelected());
}

TEST_F(ButtonsTest, textsFollowTheState)
{
    const auto button = make<LabelButton>();
    // The format without a state is the general one, and the next line overrides it for down
    // alone. After the release the general one has to return.
    button->setFormat({.size = 18, .colour = 0x000000, .bold = true});
    button->setFormat({.size = 18, .colour = 0xFFFFFF, .bold = true}, "down");
    button->setLabel("Send");
    EXPECT_GE(button->width(), button->textWidth());
    EXPECT_GE(button->height(), 44);
    stage->addChild(button);
    stage->pointerPressed({10, 10});
    EXPECT_EQ(button->textField()->format().colour, 0xFFFFFFU);
    stage->pointerReleased({10, 10});
    EXPECT_EQ(button->textField()->format().colour, 0x000000U);

    const double narrow = button->width();
    // No width was set on the button, so it grows with its text.
    button->setLabel("Send all of it now");
    EXPECT_GT(button->width(), narrow);
}

}  // namespace
}  // namespace aulivo
