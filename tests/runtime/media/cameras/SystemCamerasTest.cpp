/*
 * Checks the list of cameras and the pictures they deliver against webcams played in a temporary
 * folder. A test puts a device file in, opens it, has a picture taken and lets events run; a
 * callback then stores what arrives in the fixture. The size asked of the device and the size
 * delivered are compared separately, since they may differ. Two tests draw their cases from
 * generators with fixed seeds, so a failing step comes back on the next run.
 */
#include "runtime/media/cameras/SystemCameras.h"

#include <gtest/gtest.h>

#include <random>

#include "runtime/media/cameraScene.h"
#include "runtime/media/cameras/PlayedWebcams.h"
#include "runtime/media/pictures/VideoPicture.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

namespace cameraScene = testing::cameraScene;
using testing::letPass;
using testing::PlayedWebcams;

// Unsorted on purpose of the cases below: the first entry is the middle size, so simply taking the
// first would fail where the smallest or the largest is expected.
const std::vector<QSize> someSizes{{640, 480}, {320, 240}, {1280, 720}};

// Has a range of sizes that ends at 720 x 576, and shows blue, which tells it from the red webcams
// with listed sizes.
PlayedWebcams::Webcam tvStick(const QString& name = u"TV stick"_s)
{
    return {.name = name, .sizes = {{720, 576}}, .namesRange = true};
}

class SystemCamerasTest : public ::testing::Test {
protected:
    using Capture = std::unique_ptr<CaptureDevices::Capture>;

    // The callback writes into the fixture, so the capture returned must not outlive it. Dropping
    // the capture ends it.
    Capture open(const QString& file, QSize size = {320, 240})
    {
        const CameraMode mode{size.width(), size.height(), PlayedWebcams::picturesPerSecond};
        return cameras.open(QFile::encodeName(webcams.folder() + u'/' + file), mode,
                            [this](auto received) { picture = std::move(received); });
    }

    QStringList names()
    {
        QStringList all;
        for (const auto& camera : cameras.cameras())
            all += camera.description.name;
        return all;
    }

    /// What the camera shows from now on.
    QString colour(const QString& file)
    {
        // Forget the previous picture first; otherwise a camera that has stopped would still seem
        // to show its old colour.
        picture.reset();
        webcams.takePicture(file);
        letPass(0);
        if (!picture)
            return u"none"_s;
        const AVFrame& frame = picture->frame();
        // The same offset serves each plane. In a 320 x 240 picture it is row 60, column 80, which
        // is the centre of a colour plane of 160 x 120.
        const auto at = [&](int plane) {
            return frame.data[plane][frame.height / 4 * frame.linesize[plane] + frame.width / 4];
        };
        const bool isWhite = at(0) >= 233 && at(0) <= 237;  // 255 would be for screens only
        return isWhite ? u"white"_s : at(1) > 180 ? u"blue"_s : at(2) > 180 ? u"red"_s : u"another"_s;
    }

    // Must stay before the cameras, which are built from its folder and are destroyed before it.
    PlayedWebcams webcams;
    SystemCameras cameras{webcams.folder()};
    std::shared_ptr<const VideoPicture> picture;
};

TEST_F(SystemCamerasTest, showWhatTheyTakeWhateverTheyTellOfTheirSizes)
{
    const PlayedWebcams::Webcam webcam{.sizes = someSizes};
    const PlayedWebcams::Webcam packing{.sizes = someSizes, .form = V4L2_PIX_FMT_MJPEG};
    // This allows 4,608,000 pixels a second: 60 pictures of 320 x 240, but only 5 of 1280 x 720.
    // No size reaches the 1000 that are wanted, so the size has to decide.
    const PlayedWebcams::Webcam slow{.sizes = someSizes, .pixelsPerSecond = 640 * 480 * 15};
    // The third column is what the test wants to receive, the fourth what the device should be
    // asked for. From a list that is the smallest size covering the wanted one, or else the
    // largest: 480 x 360 needs 640 x 480. From the range, 1280 x 960 is reduced to 720 x 540,
    // which keeps 4:3 within the width of 720.
    const struct {
        const char* description;
        PlayedWebcams::Webcam webcam;
        QSize wanted;
        QSize asked;
        QString colour;
    } cases[] = {
        {"each size", webcam, {320, 240}, {320, 240}, u"red"_s},
        {"none that is the same", webcam, {480, 360}, {640, 480}, u"red"_s},
        {"none that is large enough", webcam, {1920, 1080}, {1280, 720}, u"red"_s},
        {"none that is fast enough", slow, {320, 240}, {320, 240}, u"red"_s},
        {"packed pictures", packing, {320, 180}, {320, 240}, u"white"_s},
        {"a range", tvStick(), {320, 240}, {320, 240}, u"blue"_s},
        {"a range, which would be stretched", tvStick(), {320, 180}, {320, 240}, u"blue"_s},
        {"a range that ends before", tvStick(), {1280, 960}, {720, 540}, u"blue"_s},
        {"nothing", {}, {320, 240}, {320, 240}, u"red"_s},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.description);
        webcams.putIn(u"video0"_s, c.webcam);
        EXPECT_EQ(names().size(), 1);
        const Capture camera = open(u"video0"_s, c.wanted);
        EXPECT_EQ(colour(u"video0"_s), c.colour);
        EXPECT_EQ(webcams.size(u"video0"_s), c.asked);
        ASSERT_TRUE(picture);
        // Whatever size the device was asked for, the picture arrives in the wanted one.
        EXPECT_EQ(picture->size(), c.wanted);
        webcams.pullOut(u"video0"_s);
    }
}

TEST_F(SystemCamerasTest, showTheMiddleUnstretchedInWhateverFormTheySendIt)
{
    std::mt19937 random(1);
    const auto anySide = [&] { return static_cast<int>(64 + random() % 200); };
    const auto& forms = cameraScene::forms();
    for (std::size_t round = 0; round < 5 * forms.size(); ++round) {
        const auto& form = forms[round % forms.size()];
        // The square sides are 64, 128 or 192. 64 x 64 gives 4096 samples, which at one byte each
        // fill a page of 4096 bytes exactly, so reading too far leaves the picture's memory.
        const bool fillsPages = random() % 2;  // nothing lies behind the picture then
        const QSize taken =
            fillsPages ? QSize(64, 64) * static_cast<int>(1 + random() % 3) : QSize(anySide(), anySide());
        // One round in four wants the very size that is taken, or its even part.
        const QSize anySize = random() % 4 ? QSize(anySide(), anySide()) : taken;
        const QSize wanted(anySize.width() / 2 * 2, anySize.height() / 2 * 2);
        const int alignment = random() % 2 ? 2 : 64;
        // Round the line up to the alignment: 262 bytes become 320 with 64 and stay 262 with 2.
        // The padding must not show up in the picture.
        const int line = (form.lineFor(taken.width()) + alignment - 1) / alignment * alignment;
        SCOPED_TRACE(::testing::Message()
                     << form.parts() << ", " << taken.width() << " x " << taken.height() << " in lines of " << line
                     << " bytes, shown as " << wanted.width() << " x " << wanted.height());
        const QString file = u"video%1"_s.arg(round);
        webcams.putIn(file, {.sizes = {taken},
                             .form = form.name,
                             .picture = cameraScene::take(form, taken, line),
                             .bytesPerLine = line});
        {
            // The capture ends and the device goes before the picture is looked at, so the picture
            // must not depend on the memory of either.
            const Capture camera = open(file, wanted);
            webcams.takePicture(file);
            letPass(0);
        }
        webcams.pullOut(file);
        ASSERT_TRUE(picture);
        ASSERT_EQ(picture->size(), wanted);
        EXPECT_TRUE(cameraScene::isMiddle(picture->frame(), taken, form));
        // Without this, a round that delivers nothing would pass the check for a picture with the
        // one from the round before.
        picture.reset();
    }
}

TEST_F(SystemCamerasTest, goOnWhileOthersComeAndGo)
{
    webcams.putIn(u"video0"_s, {.name = u"Webcam"_s, .sizes = someSizes});
    const Capture webcam = open(u"video0"_s);
    EXPECT_EQ(colour(u"video0"_s), u"red"_s);
    webcams.putIn(u"video2"_s, tvStick());
    EXPECT_EQ(names(), QStringList({u"Webcam"_s, u"TV stick"_s}));
    {
        const Capture stick = open(u"video2"_s);
        EXPECT_EQ(colour(u"video2"_s), u"blue"_s);
        // The device goes while its capture is still open, and there is time to notice the loss
        // before the capture is dropped.
        webcams.pullOut(u"video2"_s);
        letPass(1000);
    }
    EXPECT_EQ(names(), QStringList(u"Webcam"_s));
    EXPECT_EQ(colour(u"video0"_s), u"red"_s);
}

TEST_F(SystemCamerasTest, areAllOfferedAndKeepTheirPlacesHoweverTheyComeAndGo)
{
    const auto places = make<CameraPlaces>(std::make_unique<SystemCameras>(webcams.folder()));
    // The map sorts file names as text, video10 before video2, and the list of cameras is expected
    // in that same order.
    std::map<QString, QString> pluggedIn;  // the names of cameras by their files, and nothing for other devices
    std::map<QString, std::size_t> placesBefore;
    std::size_t mostAtOnce = 0;
    std::mt19937 random(1);
    for (int step = 0; step < 400; ++step) {
        SCOPED_TRACE(step);
        const QString file = u"video%1"_s.arg(random() % 12);
        if (const auto present = pluggedIn.find(file); present != pluggedIn.end()) {
            webcams.pullOut(file);
            pluggedIn.erase(present);
        } else {
            // Half of the names are among five that can return later, the others are new at each
            // step.
            const QString name = u"Camera %1"_s.arg(random() % 2 ? random() % 5 : 100 + step);  // some come back
            using enum PlayedWebcams::Kind;
            using enum PlayedWebcams::Rates;
            const auto kind = std::array{Camera, Camera, Companion, BuiltIn}[random() % 4];
            const auto rates = std::array{OfEachSize, Present, Unknown}[random() % 3];
            const bool isUsable = kind == Camera || (kind == BuiltIn && rates != Unknown);
            // Places are looked up by name below, so two usable cameras must not share one.
            // Devices that are no cameras are kept with an empty name and don't block theirs.
            const bool isThere = std::ranges::any_of(pluggedIn, [&](const auto& each) { return each.second == name; });
            if (isThere)
                continue;
            auto webcam = random() % 2 ? tvStick(name) : PlayedWebcams::Webcam{.name = name, .sizes = someSizes};
            webcam.kind = kind;
            webcam.rates = rates;
            webcams.putIn(file, webcam);
            pluggedIn[file] = isUsable ? name : QString();
        }

        QStringList expected;
        for (const auto& [node, name] : pluggedIn)
            if (!name.isEmpty())
                expected += name;
        EXPECT_EQ(names(), expected);

        // The list offered doesn't shrink: after three cameras at once it has three places, even
        // when one is pulled out, and a newcomer takes a free place before a fourth is added.
        mostAtOnce = std::max<std::size_t>(mostAtOnce, expected.size());
        const auto offered = places->cameras();
        EXPECT_EQ(offered.size(), mostAtOnce);
        std::map<QString, std::size_t> placesNow;
        for (const QString& name : expected) {
            EXPECT_EQ(std::ranges::count(offered, name, &CaptureDevices::Camera::name), 1) << name.toStdString();
            const auto place = std::ranges::find(offered, name, &CaptureDevices::Camera::name) - offered.begin();
            placesNow[name] = static_cast<std::size_t>(place);
            // Only cameras that were there a step ago are held to their place; one that has been
            // away may return to another.
            if (const auto before = placesBefore.find(name); before != placesBefore.end()) {
                EXPECT_EQ(placesNow[name], before->second) << name.toStdString();
            }
        }
        placesBefore = std::move(placesNow);
    }
}

}  // namespace
}  // namespace aulivo
