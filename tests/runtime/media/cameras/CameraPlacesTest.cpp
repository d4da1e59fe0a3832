/*
 * Plays webcams that are pulled out, put back or used by another program, and checks what the
 * opened places show. CameraPlaces gets the webcams from PlayedMachine and opens them by their
 * node; the pictures of a synthetic camera then go through its receiver to a Viewer, which names
 * their colour. Where several webcams are in, each has its own hue, so the colour tells which one
 * was opened. The tests run in real time, as each sees() waits for two seconds.
 */
#include "runtime/media/cameras/CameraPlaces.h"

#include <gtest/gtest.h>

#include <numbers>

#include "runtime/media/capture/SyntheticCapture.h"
#include "runtime/media/pictures/VideoPicture.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

// Hues are angles, here those that sees() can tell apart by U and V.
constexpr double red = 0;
constexpr double blue = std::numbers::pi / 2;
constexpr double green = std::numbers::pi;

struct Webcam {
    QByteArray node;
    QString name;
    double hue;
    bool isBusy = false;  // in another program
};

/// Webcams that are pulled out and put in. Nobody is told: just the pictures end.
class PlayedMachine final : public CameraPlaces::Machine {
public:
    std::vector<CameraPlaces::Device> cameras() override
    {
        std::vector<CameraPlaces::Device> all;
        for (const auto& webcam : _webcams)
            all.push_back({webcam->node, {webcam->name, u"unknown"_s}});
        return all;
    }
    std::unique_ptr<CaptureDevices::Capture> open(const QByteArray& node, const CameraMode& mode,
                                                  CaptureDevices::PictureReceiver receiver) override
    {
        const auto& webcam = *std::ranges::find(_webcams, node, [](const auto& each) { return each->node; });
        // A busy webcam opens without an error, but no picture ever comes. This is asked only
        // here, so a change of isBusy counts from the next opening on.
        if (webcam->isBusy)
            return std::make_unique<CaptureDevices::Capture>();
        // Holds the webcam weakly, so that its pictures end once pullOut() has dropped the last
        // owner. A test that keeps the pointer from putIn() keeps them coming.
        const auto send = [webcam = std::weak_ptr(webcam), receiver = std::move(receiver)](auto picture) {
            if (!webcam.expired())
                receiver(std::move(picture));
        };
        return makeSyntheticCamera(mode, send, webcam->hue);
    }

    std::shared_ptr<Webcam> putIn(const Webcam& webcam)
    {
        return _webcams.emplace_back(std::make_shared<Webcam>(webcam));
    }
    void pullOut(const QByteArray& node)
    {
        std::erase_if(_webcams, [&](const auto& webcam) { return webcam->node == node; });
    }

private:
    std::vector<std::shared_ptr<Webcam>> _webcams;
};

/// Somebody who has opened the camera at that place.
class Viewer {
public:
    Viewer(CameraPlaces& places, int place)
        : _camera(places.open(place, {}, [this](auto picture) { _picture = std::move(picture); }))
    {
    }

    /// What comes in the next two seconds.
    QString sees()
    {
        // Without this, a camera that has stopped would still be seen in its last colour.
        _picture.reset();
        letPass(2000);
        if (!_picture)
            return u"nothing"_s;
        const int blueness = _picture->frame().data[1][0] - 128;
        const int redness = _picture->frame().data[2][0] - 128;
        // Neutral is 128. A picture whose U and V stay within 50 of it is black, which differs
        // from no picture at all.
        return blueness > 50 ? u"blue"_s : redness > 50 ? u"red"_s : redness < -50 ? u"green"_s : u"black"_s;
    }

private:
    std::shared_ptr<const VideoPicture> _picture;
    // Comes after the picture, so that it is destroyed first, while the picture that its receiver
    // writes to still exists.
    std::unique_ptr<CaptureDevices::Capture> _camera;
};

class CameraPlacesTest : public ::testing::Test {
protected:
    CameraPlacesTest()
    {
        auto owned = std::make_unique<PlayedMachine>();
        // Fetched before the ownership moves on, and valid only as long as the places keep the
        // machine.
        machine = owned.get();
        places = make<CameraPlaces>(std::move(owned));
    }

    PlayedMachine* machine;  // belongs to the places
    std::shared_ptr<CameraPlaces> places;
};

TEST_F(CameraPlacesTest, runAgainWhenTheirCamerasAreBack)
{
    const struct {
        const char* description;
        QByteArray node;
        QString name;
        bool isNoticed;
    } cases[] = {{"as before", "/dev/video0", u"Webcam"_s, true},
                 {"before anybody has looked", "/dev/video0", u"Webcam"_s, false},
                 {"elsewhere", "/dev/video1", u"Webcam"_s, true},
                 {"under another name", "/dev/video1", u"UVC Camera"_s, true}};
    QByteArray node = "/dev/video0";
    machine->putIn({node, u"Webcam"_s, red});
    ASSERT_EQ(places->cameras().size(), 1U);
    Viewer viewer(*places, 0);
    EXPECT_EQ(viewer.sees(), u"red"_s);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.description);
        machine->pullOut(node);
        if (c.isNoticed) {
            EXPECT_EQ(viewer.sees(), u"black"_s);
        }
        // The node is remembered for the next round, which has to pull out this webcam.
        machine->putIn({node = c.node, c.name, red});
        // No sees() has passed since the webcam was pulled out, so the time to notice that the
        // pictures ended is given here.
        if (!c.isNoticed)
            letPass(4000);
        EXPECT_EQ(viewer.sees(), u"red"_s);
        EXPECT_EQ(places->cameras().size(), 1U);
    }
}

TEST_F(CameraPlacesTest, areNeverTakenByACameraThatStandsBeside)
{
    machine->putIn({"/dev/video0", u"Webcam"_s, red});
    machine->putIn({"/dev/video2", u"Webcam"_s, blue});
    ASSERT_EQ(places->cameras().size(), 2U);
    Viewer first(*places, 0);
    EXPECT_EQ(first.sees(), u"red"_s);
    machine->pullOut("/dev/video0");
    EXPECT_EQ(first.sees(), u"black"_s);
    // Whoever opens the empty place now has never had a picture from it, so there is nothing,
    // where the first viewer sees black. The blue webcam has the same name but must stay at its
    // own place.
    EXPECT_EQ(Viewer(*places, 0).sees(), u"nothing"_s);
    EXPECT_EQ(Viewer(*places, 1).sees(), u"blue"_s);

    machine->putIn({"/dev/video4", u"New webcam"_s, green});
    EXPECT_EQ(first.sees(), u"green"_s) << "its user has put in another one";
    // Its former place now belongs to the green webcam, so it comes back at a third one.
    machine->putIn({"/dev/video0", u"Webcam"_s, red});
    EXPECT_EQ(Viewer(*places, 2).sees(), u"red"_s);
    EXPECT_EQ(first.sees(), u"green"_s);
}

TEST_F(CameraPlacesTest, runOnceNoOtherProgramHasTheCamera)
{
    const auto webcam = machine->putIn({"/dev/video0", u"Webcam"_s, red, true});
    ASSERT_EQ(places->cameras().size(), 1U);
    Viewer viewer(*places, 0);
    EXPECT_EQ(viewer.sees(), u"nothing"_s);
    webcam->isBusy = false;
    // The viewer stays open all the while: the places have to try again by themselves.
    letPass(4000);
    EXPECT_EQ(viewer.sees(), u"red"_s);
}

}  // namespace
}  // namespace aulivo
