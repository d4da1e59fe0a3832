/*
 * Feeds pictures of known size and colour to a UserVideo and checks its shape, how well it covers
 * its ground, and how its name label fits. The pictures go straight into the feed of a PlayStream
 * over a scripted channel, so no network takes part. A video is attached to a stream before its
 * pictures are shown, and destroyed at the end of its test.
 */
#include "components/video/UserVideo.h"

#include <gtest/gtest.h>

#include <QPainter>

#include "components/video/VideoSizeChangeEvent.h"
#include "mobile/MobileStage.h"
#include "mobile/controls.h"
#include "runtime/media/pictures/PictureConverter.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/pictures/VideoDisplay.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/media/streams/ScriptedChannel.h"
#include "support/Heard.h"
#include "support/waitFor.h"
#include "ui/QZLabel.h"

namespace aulivo {
namespace {

// Makes a black YUV picture: 16 is black in the brightness plane, and 128 in the two colour planes
// means no colour. Those planes have half the lines, rounded up, so a height of 225 needs 113.
// Whole lines are filled by linesize, which may be wider than the picture.
std::shared_ptr<const VideoPicture> blackPicture(QSize size)
{
    auto frame = PictureConverter::makeFrame(size, AV_PIX_FMT_YUV420P);
    std::fill_n(frame->data[0], frame->linesize[0] * size.height(), 16);
    for (const int plane : {1, 2})
        std::fill_n(frame->data[plane], frame->linesize[plane] * ((size.height() + 1) / 2), 128);
    return std::make_shared<const VideoPicture>(std::move(frame));
}

TEST(UserVideo, hasTheShapeOfItsPictureFromTheFirstOneOn)
{
    const testing::MobileStage mobile;
    const auto video = make<UserVideo>();
    mobile.app->mainContainer()->addChild(video);
    video->setSize(400, 400);
    testing::Heard changes(*video, {VideoSizeChangeEvent::CHANGE});
    const auto stream = make<PlayStream>(make<testing::ScriptedChannel>());
    video->attachNetStream(stream);
    const auto display = testing::findVisible<VideoDisplay>(*video);
    const auto shape = [&] { return QSizeF(display->width(), display->height()); };
    // Without a picture the display is 4:3, so a width of 400 gives a height of 300. A picture of
    // 640 by 360 then makes it 400 * 360 / 640 = 225.
    EXPECT_EQ(shape(), QSizeF(400, 300));
    stream->pictures()->show(blackPicture({640, 360}));
    EXPECT_EQ(shape(), QSizeF(400, 225));
    // The display takes its new shape at once, but the event comes later. After 500 ms there has
    // been exactly one.
    EXPECT_TRUE(changes.isEmpty());
    testing::letPass(500);
    EXPECT_EQ(changes.size(), 1);
    stream->pictures()->show(blackPicture({300, 300}));
    EXPECT_EQ(shape(), QSizeF(400, 400));
    video->clear();
    EXPECT_EQ(shape(), QSizeF(400, 300));
    video->destroy();
}

/// Its ground has a light blue, all else here is black or white.
TEST(UserVideo, hidesItsGroundBehindThePictureAtAnyScale)
{
    const testing::MobileStage mobile;
    const auto video = make<UserVideo>();
    mobile.app->mainContainer()->addChild(video);
    const auto stream = make<PlayStream>(make<testing::ScriptedChannel>());
    video->attachNetStream(stream);
    stream->pictures()->show(blackPicture({64, 36}));
    // Counts the pixels in which blue exceeds red by more than 3, which black, white and the greys
    // between them do not. The screen of 700 holds the stage's 400 even at the largest scale,
    // 1.75.
    const auto countBlue = [&](double scale) {
        QImage screen(700, 700, QImage::Format_RGB32);
        screen.fill(Qt::white);
        QPainter painter(&screen);
        painter.scale(scale, scale);
        mobile.stage->paint(painter, QRect(0, 0, 400, 400), Qt::white);
        int count = 0;
        for (int y = 0; y < screen.height(); ++y) {
            for (int x = 0; x < screen.width(); ++x)
                count += qBlue(screen.pixel(x, y)) > qRed(screen.pixel(x, y)) + 3 ? 1 : 0;
        }
        return count;
    };
    // Broken scales put edges between two pixels, where the ground could show as a thin line. A
    // side of 201 at 1.25, for example, ends at 251.25. The changing positions shift the edges as
    // well.
    for (const double scale : {1.0, 1.25, 1.5, 1.75}) {
        for (int side = 200; side < 210; ++side) {
            video->setSize(side, side);
            video->setPosition(side % 7, side % 5);
            EXPECT_EQ(countBlue(scale), 0) << side << " at " << scale;
        }
    }
    // The counter-check: with the picture hidden the ground must be seen, or the zeros above would
    // prove nothing.
    video->setVideoVisible(false);
    EXPECT_GT(countBlue(1), 10'000);
    video->destroy();
}

/// Beside the next seat's name, and below the room's buttons.
TEST(UserVideo, showsAsMuchOfANameAsThereIsRoomFor)
{
    struct Case {
        QString name;
        QSizeF buttons;
        // The label has to end before this and be centred in it. A button column of 90 leaves 110
        // of the 200, so the middle lies at 55. A column only 100 high takes nothing away, as in
        // the last case.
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
        // One video serves all cases, so each must fully undo the column and the name of the one
        // before.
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
