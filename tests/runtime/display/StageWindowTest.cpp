#include "runtime/display/StageWindow.h"

#include <gtest/gtest.h>

#include <QEvent>

#include "support/waitFor.h"

namespace aulivo {
namespace {

class PaintCounter final : public QObject {
public:
    bool eventFilter(QObject* /*watched*/, QEvent* event) override
    {
        paintings += event->type() == QEvent::Paint;
        return false;
    }
    int paintings = 0;
};

TEST(StageWindow, paintsTheChangesOfAStageThatWasFilledBefore)
{
    const auto stage = make<Stage>(100, 100);
    const auto node = make<Node>();
    node->graphics().beginFill(0xFF0000);
    node->graphics().drawRect(0, 0, 50, 50);
    stage->addChild(node);
    StageWindow window(stage);
    PaintCounter counter;
    window.installEventFilter(&counter);
    window.show();
    ASSERT_TRUE(testing::waitFor([&] { return counter.paintings > 0; }));
    testing::letPass(50);

    const int before = counter.paintings;
    node->setX(20);
    EXPECT_TRUE(testing::waitFor([&] { return counter.paintings > before; }, 1000));
}

}  // namespace
}  // namespace aulivo
