/*
 * Drives a scrolling list by pointer and by its item methods, and reads back what the rows in
 * sight show. Each row writes its item and state into a text when drawn, and the fixture collects
 * these from the display tree by their height on the stage. Rows are drawn in a frame, so one has
 * to pass between a change and a look at them. The counter of rows made is shared by all lists and
 * starts again with each test.
 */
#include <gtest/gtest.h>

#include "runtime/display/Stage.h"
#include "runtime/kit/List.h"
#include "runtime/time/Schedule.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

/// Says what it shows, and has a button at its right end.
class Row final : public CellRenderer {
public:
    static inline int made = 0;

    QString shown;

protected:
    void initialize() override
    {
        CellRenderer::initialize();
        ++made;
        _button->graphics().beginFill(0x336699);
        // Covers x from 80 to 100, so a tap at 50 meets the row and one at 90 the button.
        _button->graphics().drawRect(80, 0, 20, 20);
        _button->addEventListener(PointerEvent::click,
                                  {this, [this] { dispatchEvent(make<Event>("buttonClick", data(), true)); }});
        addChild(_button);
    }
    void draw() override
    {
        // Both up states count as plain, so that odd and even rows read alike; others are added,
        // as in "1:down".
        shown = data().toText() + (state() == ControlState::up || state() == ControlState::upOdd ? "" : ":" + state());
    }

private:
    std::shared_ptr<Node> _button = make<Node>();
};

class ListTest : public ::testing::Test {
protected:
    /// 100 rows of 20 pixels in a window of 100.
    ListTest()
    {
        // The counter is static and would otherwise still hold the rows of the test before.
        Row::made = 0;
        list->setSize(100, 100);
        for (int row = 0; row < 100; ++row)
            list->addItem(row);
        stage->addChild(list);
        list->addEventListener(List::select, [this] { selections += list->selectedItem().toText() + u' '; });
        letPass(Schedule::frameMs);
    }

    /// The rows that can be seen, from the top, each with its state.
    QString rows()
    {
        // Keyed by height, so the rows come out from top to bottom whatever their order among the
        // children, which changes as rows are reused.
        std::map<double, QString> shown;
        collect(*list, shown);
        QStringList texts;
        for (const auto& [y, text] : shown)
            texts += text;
        return texts.join(u' ');
    }
    void collect(const Node& node, std::map<double, QString>& shown)
    {
        for (int i = 0; i < node.childCount(); ++i) {
            const auto child = node.childAt(i);
            const double y = child->toStage({0, 0}).y();
            // A row 20 high is partly in sight from just above -20 to just under 100. Hidden rows
            // are left out, as they may wait for reuse with an old text.
            if (const auto row = std::dynamic_pointer_cast<Row>(child); row && row->isVisible() && y > -20 && y < 100)
                shown[y] = row->shown;
            collect(*child, shown);
        }
    }
    void drag(double from, double to)
    {
        stage->pointerPressed({50, from});
        // Moves in five steps with a frame before each, as a finger would: from 90 to 30 by way of
        // 78, 66, 54 and 42. The pointer stays down, so that the caller decides when to release
        // it.
        for (int step = 1; step <= 5; ++step) {
            letPass(Schedule::frameMs);
            stage->pointerMoved({50, from + (to - from) * step / 5});
        }
    }
    void tap(double x, double y)
    {
        stage->pointerPressed({x, y});
        stage->pointerReleased({x, y});
        letPass(Schedule::frameMs);
    }

    std::shared_ptr<Stage> stage = make<Stage>(200, 200);
    std::shared_ptr<List> list = make<List>(20, [] { return make<Row>(); });
    QString selections;
};

TEST_F(ListTest, reusesTheFewRowsInSight)
{
    EXPECT_EQ(rows(), u"0 1 2 3 4"_s);
    drag(90, 30);
    // Dragging up by 60 pixels moves three rows of 20 out of sight.
    EXPECT_EQ(rows(), u"3 4 5 6 7"_s);
    stage->pointerReleased({50, 30});
    for (int frame = 0; frame < 300; ++frame) {
        letPass(Schedule::frameMs);
        EXPECT_GE(rows().split(u' ').size(), 5) << "no gap while it glides";
    }
    // Five rows fill the window, and a sixth is needed while the first and the last are cut. More
    // would mean that rows are made anew while scrolling.
    EXPECT_LE(Row::made, 6);
}

TEST_F(ListTest, aTapSelectsADragDoesNot)
{
    // Height 30 lies in the second row, which covers 20 to 40 and shows item 1.
    stage->pointerPressed({50, 30});
    letPass(Schedule::frameMs);
    EXPECT_EQ(rows(), u"0 1:down 2 3 4"_s);
    stage->pointerReleased({50, 30});
    letPass(Schedule::frameMs);
    EXPECT_EQ(rows(), u"0 1:selected 2 3 4"_s);
    EXPECT_EQ(selections, u"1 "_s);

    drag(90, 50);
    EXPECT_EQ(rows(), u"2 3 4 5 6"_s);
    // Let go in motion, the rows glide on. The next touch is spent on stopping them, and the one
    // after that selects.
    stage->pointerReleased({50, 50});
    letPass(Schedule::frameMs);
    tap(50, 50);
    EXPECT_EQ(selections, u"1 "_s) << "the touch stopped the rows";
    tap(50, 50);
    // How far the rows glided is left open, so the test asks for a further selection, not for a
    // certain item.
    EXPECT_NE(selections, u"1 "_s);

    list->setSelectable(false);
    selections.clear();
    tap(50, 10);
    EXPECT_EQ(selections, u""_s);
}

TEST_F(ListTest, hearsTheButtonsOfItsRows)
{
    QString clicked;
    list->addEventListener("buttonClick", [&](const Event& event) { clicked += event.value().toText(); });
    // Selecting scrolls no further than needed: row 50 comes in at the bottom, with 46 at the top.
    // Height 30 is then the second row, 47.
    list->setSelectedIndex(50);
    letPass(Schedule::frameMs);
    EXPECT_EQ(rows(), u"46 47 48 49 50:selected"_s);
    tap(90, 30);
    EXPECT_EQ(clicked, u"47"_s);
}

TEST_F(ListTest, followsItsItems)
{
    list->setSelectedIndex(2);
    list->removeItemAt(0);
    list->addItemsAt(Value::list({"a", "b"}), 1);
    // The second argument is the item to replace, not an index. After the steps above the list
    // reads 1, a, b, 2, 3, 4, so item 4 is found at index 5 and becomes c. The selection has moved
    // along with item 2, from index 2 to 3.
    list->replaceItem("c", 4);
    letPass(Schedule::frameMs);
    EXPECT_EQ(rows(), u"1 a b 2:selected 3"_s);
    EXPECT_EQ(list->getItemAt(5), Value("c"));
    // Also goes by item and not by index. It is the selected one, so no selection remains.
    list->removeItem(2);
    EXPECT_EQ(list->selectedIndex(), -1);

    Value changing = Value::list({7});
    list->addItemAt(changing, 0);
    letPass(Schedule::frameMs);
    // Changes the value behind the list's back; the row is brought up to date by updateItem().
    changing.set(0, 8);
    list->updateItem(changing);
    letPass(Schedule::frameMs);
    EXPECT_EQ(rows(), u"8 1 a b 3"_s);

    // Scrolls far down first, so that the two new items would lie out of sight if the old position
    // were kept.
    list->setSelectedIndex(80);
    letPass(Schedule::frameMs);
    list->setDataProvider(Value::list({"x", "y"}));
    letPass(Schedule::frameMs);
    EXPECT_EQ(rows(), u"x y"_s) << "back at the top, without rows that are gone";
    list->removeAll();
    letPass(Schedule::frameMs);
    EXPECT_EQ(rows(), u""_s);
}

}  // namespace
}  // namespace aulivo
