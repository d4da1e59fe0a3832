/*
 * Places a video display on a 400 x 300 stage, feeds it pictures and reads back pixels, its
 * reported video size and the region to be repainted. The pictures are half black and half white,
 * so a few pixels tell where the display's box lies and whether it is mirrored. Taking the dirty
 * region also empties it, so tests take it once beforehand to see only what a later step causes.
 * The fixture attaches a stream; the last test replaces it with a camera.
 */
#include "runtime/media/pictures/VideoDisplay.h"

#include <gtest/gtest.h>

#include <QPainter>

#include "runtime/display/Stage.h"
#include "runtime/media/cameras/CameraDevice.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/media/streams/ScriptedChannel.h"
#include "support/PlayedPhone.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::ScriptedChannel;

/// Its left half dark, its right half bright.
std::shared_ptr<const VideoPicture> makePicture(int width, int height)
{
    auto frame = ffmpeg::makeFrame();
    frame->format = AV_PIX_FMT_YUV420P;
    frame->width = width;
    frame->height = height;
    av_frame_get_buffer(frame.get(), 0);
    for (int y = 0; y < height; ++y) {
        // 16 and 235 are black and white in the limited range of video.
        for (int x = 0; x < width; ++x)
            frame->data[0][y * frame->linesize[0] + x] = x < width / 2 ? 16 : 235;
    }
    // 128 means no colour. The two colour planes have half the lines, rounded up for an odd
    // height.
    for (const int plane : {1, 2})
        std::fill_n(frame->data[plane], frame->linesize[plane] * ((height + 1) / 2), 128);
    return std::make_shared<const VideoPicture>(std::move(frame));
}

/// Some processors miss black and white by a little.
QRgb roundedColour(const QImage& picture, int x, int y)
{
    constexpr int miss = 3;
    const QRgb colour = picture.pixel(x, y);
    // 3 becomes 0 and 252 becomes 255, while 4 to 251 stay as they are, so real greys are not
    // hidden. The mask drops the alpha part.
    const auto rounded = [](int part) { return part <= miss ? 0 : part >= 255 - miss ? 255 : part; };
    return qRgb(rounded(qRed(colour)), rounded(qGreen(colour)), rounded(qBlue(colour))) & 0xffffff;
}

class VideoDisplayTest : public ::testing::Test {
protected:
    // The box covers x from 50 to 249 and y from 20 to 120; its odd height doesn't fit the
    // picture's 48 lines evenly.
    VideoDisplayTest()
    {
        stage->addChild(display);
        display->setPosition(50, 20);
        display->setWidth(200);
        display->setHeight(101);
        display->setSmoothing(true);
        display->attachStream(stream);
    }

    [[nodiscard]] QRgb colourAt(int x, int y) const { return roundedColour(stage->picture(), x, y); }

    std::shared_ptr<Stage> stage = make<Stage>(400, 300);
    std::shared_ptr<PlayStream> stream = make<PlayStream>(make<ScriptedChannel>());
    std::shared_ptr<VideoDisplay> display = make<VideoDisplay>();
};

TEST_F(VideoDisplayTest, stretchesThePictureToItsBoxWhereverThatLies)
{
    // Taken before there is a picture, so this is the stage's own colour.
    const QRgb ground = colourAt(0, 0);
    EXPECT_EQ(display->videoWidth(), 0);
    stream->pictures()->show(makePicture(64, 48));
    EXPECT_EQ(display->videoWidth(), 64);
    EXPECT_EQ(display->videoHeight(), 48);
    EXPECT_EQ(display->width(), 200);

    // Right and bottom are the first pixels outside. The corners inside must be black or white and
    // their neighbours outside must be ground, so a box that is off by one pixel fails.
    const auto expectShownIn = [&](int left, int top, int right, int bottom) {
        for (const int y : {top, bottom - 1}) {
            EXPECT_EQ(colourAt(left, y), 0x000000U);
            EXPECT_EQ(colourAt(right - 1, y), 0xffffffU);
        }
        EXPECT_EQ(colourAt(left - 1, top), ground);
        EXPECT_EQ(colourAt(right, top), ground);
        EXPECT_EQ(colourAt(left, top - 1), ground);
        EXPECT_EQ(colourAt(left, bottom), ground);
    };
    expectShownIn(50, 20, 250, 121);
    display->setScaleX(0.5);
    expectShownIn(50, 20, 150, 121);
    display->setX(10);
    expectShownIn(10, 20, 110, 121);

    display->setPosition(300, 20);
    // From x = 300 the box now runs leftward to 100, so the dark half lies at the right.
    display->setScaleX(-1);
    EXPECT_EQ(colourAt(295, 60), 0x000000U) << "mirrored";
    EXPECT_EQ(colourAt(105, 60), 0xffffffU);
}

TEST_F(VideoDisplayTest, keepsTheLastPictureUntilItIsCleared)
{
    const QRgb ground = colourAt(0, 0);
    stream->pictures()->show(makePicture(64, 48));
    stream->close();
    display->attachStream(nullptr);
    EXPECT_EQ(colourAt(240, 100), 0xffffffU);
    display->clear();
    EXPECT_EQ(colourAt(240, 100), ground);
    EXPECT_EQ(display->videoWidth(), 0);
    // The stream was closed, yet its feed still has the picture, and attaching hands it over
    // without waiting for a new one.
    display->attachStream(stream);
    EXPECT_EQ(display->videoWidth(), 64) << "a display attached later shows the running stream";
}

TEST_F(VideoDisplayTest, paintsOnlyForNewPicturesAndOnlyItsBox)
{
    stream->pictures()->show(makePicture(64, 48));
    (void)stage->picture();
    (void)stage->takeDirtyRegion();
    // These repeat what is already set, so they must not cause any repainting.
    display->attachStream(stream);
    display->setSmoothing(true);
    display->setWidth(200);
    EXPECT_TRUE(stage->takeDirtyRegion().isEmpty());
    // The size stays the same, so exactly the display's box has to be painted again.
    stream->pictures()->show(makePicture(64, 48));
    EXPECT_EQ(stage->takeDirtyRegion(), QRegion(50, 20, 200, 101));
}

/// Counts how often it is painted.
class Ground final : public Node {
public:
    mutable int paintCount = 0;

protected:
    void paintContent(QPainter& painter) const override
    {
        ++paintCount;
        painter.fillRect(contentBounds(), Qt::blue);
    }
    [[nodiscard]] QRectF contentBounds() const override { return {0, 0, 400, 300}; }
};

TEST_F(VideoDisplayTest, paintsNothingThatItHides)
{
    const auto ground = make<Ground>();
    // Index 0 puts it below the display, and it fills the whole stage.
    stage->addChildAt(ground, 0);
    const auto panel = make<Node>();
    panel->graphics().beginFill(0xff0000);
    panel->graphics().drawRect(0, 0, 60, 60);
    stage->addChild(panel);
    stream->pictures()->show(makePicture(64, 48));
    (void)stage->takeDirtyRegion();

    QImage screen(400, 300, QImage::Format_RGB32);
    // The fill is a marker: pixels that keep it were not painted. Only what changed since the last
    // call is painted.
    const auto paint = [&] {
        screen.fill(0x123456);
        QPainter painter(&screen);
        stage->paint(painter, stage->takeDirtyRegion(), Qt::white);
    };
    stream->pictures()->show(makePicture(64, 48));
    paint();
    // The dirty region is the display's box, which the opaque picture covers completely, so the
    // ground below needn't be painted.
    EXPECT_EQ(ground->paintCount, 0);
    EXPECT_EQ(screen.pixel(55, 25), 0xffff0000U) << "what lies above is painted";
    EXPECT_EQ(roundedColour(screen, 245, 25), 0xffffffU);
    EXPECT_EQ(screen.pixel(49, 25), 0xff123456U) << "nothing outside is touched";

    // The steps build on each other: half transparent, then opaque but clipped to x below 140 and
    // y below 110 on the stage, then unclipped but hidden. After each, the ground must show at
    // (240, 100). Blue of 255 rules out the marker, and red below 255 rules out the plain white
    // picture.
    for (const auto& uncover : std::vector<std::function<void()>>{
             [&] { display->setAlpha(0.5); }, [&] { display->setAlpha(1), display->setClipRect(QRectF(0, 0, 90, 90)); },
             [&] { display->setClipRect({}), display->setVisible(false); }}) {
        uncover();
        paint();
        EXPECT_EQ(qBlue(roundedColour(screen, 240, 100)), 255);
        EXPECT_LT(qRed(screen.pixel(240, 100)), 255);
    }
}

TEST_F(VideoDisplayTest, showsTheCameraThatIsBeingPublished)
{
    // Stands in for the phone's camera, so it has to exist before the camera is fetched and for as
    // long as the test runs.
    const testing::PlayedPhone phone;
    const auto camera = CameraDevice::get();
    camera->setMode(320, 240, 10);
    display->attachCamera(camera);
    // At ten pictures a second, one is due every 100 ms, so this leaves time for the first.
    letPass(150);
    EXPECT_EQ(display->videoWidth(), 320);
    stream->pictures()->show(makePicture(64, 48));
    EXPECT_EQ(display->videoWidth(), 320) << "one or the other";
}

}  // namespace
}  // namespace aulivo
