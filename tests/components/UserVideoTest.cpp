#include "components/video/UserVideo.h"

#include <gtest/gtest.h>

#include "mobile/MobileStage.h"
#include "mobile/controls.h"
#include "ui/QZLabel.h"

namespace aulivo {
namespace {

/// Beside the next seat's name, and below the room's buttons.
TEST(UserVideo, showsAsMuchOfANameAsThereIsRoomFor)
{
    struct Case {
        QString name;
        QSizeF buttons;
        double room;  // from the left edge
        QString end;
    };
    const Case cases[] = {
        {u"Maria"_s, {0, 0}, 200, u"Maria"_s},
        {u"Maria"_s, {90, 400}, 110, u"Maria"_s},
        {u"山田太郎左衛門クリスティーナ"_s, {0, 0}, 200, u"…"_s},
        {u"山田太郎左衛門"_s, {90, 400}, 110, u"…"_s},
        {u"山田太郎左衛門クリスティーナ"_s, {90, 100}, 200, u"…"_s},  // they end above it
    };
    const testing::MobileStage mobile;
    const auto video = make<UserVideo>();
    mobile.app->mainContainer()->addChild(video);
    video->setSize(200, 150);
    video->applySize(2);
    for (const Case& each : cases) {
        video->setButtonColumn(each.buttons);
        video->setName(each.name);
        const auto label = testing::findVisible<QZLabel>(*video);
        ASSERT_TRUE(label);
        EXPECT_TRUE(label->text().endsWith(each.end)) << label->text().toStdString();
        EXPECT_GT(label->x(), 0);
        EXPECT_LT(label->x() + label->width(), each.room);
        EXPECT_NEAR(label->x() + label->width() / 2, each.room / 2, 1);
    }
    video->destroy();
}

}  // namespace
}  // namespace aulivo
