/*
 * Checks on played devices which camera is chosen, what settings it gets and when it runs.
 * LocalCamera holds the current camera and tells of changes by events; LocalMobileCameraManager
 * chooses front or back on top of it and remembers that choice between seminars. The tests change
 * the list of plugged-in cameras, then compare the index, the recorded events and the camera that
 * the played devices report as running.
 */
#include "media/LocalCamera.h"

#include <QSize>
#include <random>

#include "PlayedDevices.h"
#include "media/CameraAspectType.h"
#include "media/LocalMobileCameraManager.h"
#include "net/LiveSession.h"
#include "runtime/encoding/Json.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "support/Heard.h"

namespace aulivo {
namespace {

using Told = LocalCameraEvent;
using Manager = LocalMobileCameraManager;

class LocalCameraTest : public testing::DevicesTest {
protected:
    std::shared_ptr<LocalCamera> local = LocalCamera::getInstance();
    testing::Heard heard;

    // Records each event as its type and the camera's name. The order of the texts matters when
    // they are compared.
    void listen()
    {
        heard.listenTo<Told>(
            *local, {Told::INITIALIZE, Told::WILL_CHANGE, Told::CHANGE, Told::UPDATE_MODE, Told::UPDATE_QUALITY},
            [](const Told& event) -> QString { return event.type() + u' ' + event.name(); });
    }
};

TEST_F(LocalCameraTest, givesTheNextCameraWhatTheLastOneWasSetTo)
{
    const auto first = local->getCamera(0);
    first->setMode(640, 360, 10);
    first->setQuality(5000, 70);
    first->keyFrameInterval = 30;
    // Listening begins only here, so that the events of the set-up above don't get into the lists.
    listen();
    EXPECT_EQ(local->getCamera(0), first);
    EXPECT_EQ(heard.take(), QStringList()) << "it is that one already";

    const auto second = local->getCamera(1);
    // The first event still names the old camera, the second already the new one.
    EXPECT_EQ(heard.take(), QStringList({"willChange Back", "change Front"}));
    EXPECT_EQ(second->width(), 640);
    EXPECT_EQ(second->framesPerSecond(), 10);
    EXPECT_EQ(second->bandwidth(), 5000);
    EXPECT_EQ(second->quality(), 70);
    EXPECT_EQ(second->keyFrameInterval, 30);

    EXPECT_EQ(local->getCamera(2), second) << "there is no such camera";
    // An index out of range is announced but not followed by a change: the current camera stays.
    EXPECT_EQ(heard.take(), QStringList("willChange Front"));

    // Initializing forgets the index, but not which camera was the last; the default camera is
    // still that one.
    local->initialize();
    EXPECT_EQ(local->index(), LocalCamera::NONE_INDEX);
    EXPECT_EQ(local->getDefaultCamera(), second) << "it was the last one";
}

// A random walk that toggles two views, changes the mode and switches cameras, and checks after
// each step that just the current camera runs if a view holds its film, and none otherwise.
TEST_F(LocalCameraTest, runsAtOnceThoughNoOtherMayRunBesideIt)
{
    devices->pluggedIn.push_back({u"Webcam"_s, u"unknown"_s});
    std::shared_ptr<PictureFeed> seat;    // hears of another camera
    std::shared_ptr<PictureFeed> window;  // is where it's chosen
    local->getCamera();
    // The seat takes the new film during the change, while the window still holds the old one
    // until getCamera() has returned. So the new camera is wanted before the old one is let go.
    local->addEventListener(Told::CHANGE, [&] { seat = seat ? local->camera()->film() : nullptr; });
    const auto toggle = [&](auto& view) { view = view ? nullptr : local->camera()->film(); };
    // The fixed seed gives the same steps in each run, so a step that fails can be repeated.
    std::mt19937 random(1);
    for (int step = 0; step < 1000; ++step) {
        SCOPED_TRACE(step);
        // Three of the five values have a case of their own; the other two switch cameras, which
        // makes that the most frequent step.
        switch (random() % 5) {
        case 0: toggle(seat); break;
        case 1: toggle(window); break;
        case 2: local->setMode(random() % 640, random() % 480, 15, CameraAspectType::ASPECT_4_3); break;
        default:
            local->getCamera(static_cast<int>(random() % 4), random() % 2);  // there is no fourth one
            window = window ? local->camera()->film() : nullptr;
        }
        // The pointer is weak: it is empty as soon as nobody holds the opened camera.
        const auto running = devices->running.lock();
        ASSERT_EQ(running ? *running : LocalCamera::NONE_INDEX,
                  seat || window ? local->index() : LocalCamera::NONE_INDEX);
    }
}

TEST_F(LocalCameraTest, takesThePictureThatTheSeminarWantsOfTheOwnRole)
{
    // The wide sizes come without a bandwidth, so the static one has to serve both shapes. One
    // bandwidth is given as text, which must be read as a number, too.
    LiveDefine::createWithObject(
        json::parse(uR"({
        "chairmanStaticCamWidth": 640, "chairmanStaticCamHeight": 480, "chairmanStaticBandwidth": 500,
        "chairmanWideCamWidth": 1280, "chairmanWideCamHeight": 720,
        "speakerStaticCamWidth": 320, "speakerStaticCamHeight": 240, "speakerStaticBandwidth": "300",
        "speakerWideCamWidth": 480, "speakerWideCamHeight": 270, "defaultCameraFps": 12, "videoQuality": 80
    })"_s));
    local->setPropertyForCamera(true);
    EXPECT_TRUE(LocalCamera::getDefaultCameraAspectWide()) << "remembered without a camera, too";
    // Only the wide choice is kept as long as there is no camera; the aspect isn't set yet.
    EXPECT_EQ(local->aspect, QString());

    const auto camera = local->getCamera();
    // The audience gets the speaker's values and the assistant the chairman's. Bandwidth turns
    // from kilobits of 1024 bits into bytes: 300 * 1024 / 8 = 38400 and 500 * 1024 / 8 = 64000.
    const struct {
        UserData::Role role;
        bool isWide;
        QSize size;
        int bytesPerSecond;
        QString aspect;
    } cases[] = {
        {UserData::ROLE_AUDIENCE, false, {320, 240}, 38400, CameraAspectType::ASPECT_4_3},
        {UserData::ROLE_SPEAKER, true, {480, 270}, 38400, CameraAspectType::ASPECT_16_9},
        {UserData::ROLE_PRESENTER, false, {640, 480}, 64000, CameraAspectType::ASPECT_4_3},
        {UserData::ROLE_ASSISTANT, true, {1280, 720}, 64000, CameraAspectType::ASPECT_16_9},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.role);
        // The role has to be set first, because the call below chooses the values by it.
        LiveSession::current()->myUser()->role.set(c.role);
        local->setPropertyForCamera(c.isWide);
        EXPECT_EQ(QSize(camera->width(), camera->height()), c.size);
        EXPECT_EQ(camera->bandwidth(), c.bytesPerSecond);
        EXPECT_EQ(camera->framesPerSecond(), 12);
        EXPECT_EQ(camera->quality(), 80);
        EXPECT_EQ(local->aspect, c.aspect);
        EXPECT_EQ(LocalCamera::getDefaultCameraAspectWide(), c.isWide);
    }
}

// The positions that the machine tells, and the indices expected for front and back; -1 if there
// is no camera.
struct Cameras {
    QStringList positions;
    int front;
    int back;
};

class FrontAndBackTest : public LocalCameraTest, public ::testing::WithParamInterface<Cameras> {};

TEST_P(FrontAndBackTest, areFoundWhateverTheMachineTells)
{
    devices->pluggedIn.clear();
    for (const QString& position : GetParam().positions)
        devices->pluggedIn.push_back({u"Camera %1"_s.arg(devices->pluggedIn.size()), position});
    Manager::prepareEnterToLive();
    EXPECT_EQ(local->index(), GetParam().front);
    EXPECT_EQ(Manager::currentCameraPosition(), u"front"_s);
    Manager::backCamera();
    EXPECT_EQ(local->index(), GetParam().back);
    EXPECT_EQ(Manager::currentCameraPosition(), u"back"_s);
}

// A told position wins, and the first of several: two fronts give 0. Where it isn't told, another
// camera fills in: two unknown ones become front 0 and back 1, and with a back at 0 the front is
// 1. A single camera serves as both. Without any the index is -1, yet the position still follows
// the call.
INSTANTIATE_TEST_SUITE_P(, FrontAndBackTest,
                         ::testing::Values(Cameras{{"back", "front"}, 1, 0}, Cameras{{"unknown", "unknown"}, 0, 1},
                                           Cameras{{"unknown"}, 0, 0}, Cameras{{"back", "unknown", "unknown"}, 1, 0},
                                           Cameras{{"front", "front", "back"}, 0, 2}, Cameras{{}, -1, -1}));

TEST_F(LocalCameraTest, canBeOneThatIsPluggedInBesideTheOnlyOne)
{
    devices->pluggedIn = {{u"Webcam"_s, u"unknown"_s}};
    Manager::prepareEnterToLive();
    EXPECT_EQ(Manager::backCamera()->name(), u"Webcam"_s);
    devices->pluggedIn.push_back({u"TV stick"_s, u"unknown"_s});
    // Asking for the side already in use doesn't look for a better camera. Going to the front and
    // back again does, and then finds the new one.
    EXPECT_EQ(Manager::backCamera()->name(), u"Webcam"_s) << "who speaks may look at the own camera, but not change it";
    EXPECT_EQ(Manager::frontCamera()->name(), u"Webcam"_s);
    EXPECT_EQ(Manager::backCamera()->name(), u"TV stick"_s);
}

TEST_F(LocalCameraTest, isTheUsersChoiceUntilTheNextSeminar)
{
    Manager::prepareEnterToLive();
    Manager::backCamera();
    // Releasing drops the camera but keeps the side the user chose; only init() goes back to the
    // front.
    Manager::release();
    EXPECT_FALSE(local->camera());
    Manager::prepareEnterToLive();
    EXPECT_EQ(local->name(), u"Back"_s);
    Manager::init();
    Manager::prepareEnterToLive();
    EXPECT_EQ(local->name(), u"Front"_s);
}

TEST_F(LocalCameraTest, aCameraThatIsGoneIsNotTakenForTheLastOne)
{
    const auto all =
        devices->pluggedIn = {{u"Some"_s, u"unknown"_s}, {u"Other"_s, u"unknown"_s}, {u"Front"_s, u"front"_s}};
    // Kept in a variable because the same handler has to be named when it is removed. It unplugs
    // all but the first camera while the change to the front one is still being told.
    const EventHandler unplug = [this](const Told& event) {
        if (event.index() == 2)
            devices->pluggedIn.resize(1);
    };
    local->addEventListener(Told::CHANGE, unplug);
    Manager::frontCamera();
    local->removeEventListener(Told::CHANGE, unplug);
    // With the cameras back, the front one must be found anew, though its index is the one chosen
    // before.
    devices->pluggedIn = all;
    EXPECT_EQ(Manager::frontCamera()->name(), u"Front"_s);
}

TEST_F(LocalCameraTest, ordersEachChangeOfTheVideoOffModeOnce)
{
    // The first call repeats the initial state and the third the one before it, so five calls give
    // three orders. The init() below ends the mode without an order of its own.
    for (const bool off : {false, true, true, false, true})
        Manager::changeVideoOffMode(off);
    Manager::init();
    EXPECT_FALSE(Manager::isVideoOffMode());
    EXPECT_EQ(orders, QStringList({"changeVideoOffMode true", "changeVideoOffMode false", "changeVideoOffMode true"}));
}

}  // namespace
}  // namespace aulivo
