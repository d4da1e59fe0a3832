/*
 * Checks that permission is requested only where it is still unknown, and that the result decides
 * whether a camera or microphone can be had. Each case sets the permissions and the user's answers
 * on the played devices before requestPermission(), then looks at the questions asked and at what
 * the two device classes return.
 */
#include "media/MediaDevicePermissionManager.h"

#include "PlayedDevices.h"
#include "media/LocalCamera.h"
#include "media/LocalMicrophone.h"
#include "support/Heard.h"

namespace aulivo {
namespace {

using Manager = MediaDevicePermissionManager;
using Kind = CaptureDevices::Kind;

// One course of the questions: the state before, the user's answers, and the questions and devices
// expected from them.
struct Dialogue {
    const char* camera;  // the permission before
    const char* microphone;
    const char* answerForCamera;  // empty: the question fails
    const char* answerForMicrophone;
    QStringList asked;
    bool isCameraOpened;
    bool isMicrophoneOpened;
};

class PermissionTest : public testing::DevicesTest, public ::testing::WithParamInterface<Dialogue> {};

TEST_P(PermissionTest, isAskedOnceForEachDeviceAndKept)
{
    const Dialogue& c = GetParam();
    devices->permissions = {{Kind::Camera, c.camera}, {Kind::Microphone, c.microphone}};
    devices->answers = {{Kind::Camera, c.answerForCamera}, {Kind::Microphone, c.answerForMicrophone}};
    const auto manager = Manager::getInstance();
    // The end must be told exactly once, also when a question fails with an exception.
    const testing::Heard heard(*manager, {Manager::complete});
    manager->requestPermission();
    EXPECT_EQ(heard, QStringList("complete"));
    EXPECT_EQ(devices->asked, c.asked);
    EXPECT_EQ(LocalCamera::getInstance()->getCamera() != nullptr, c.isCameraOpened);
    EXPECT_EQ(LocalMicrophone::getInstance()->getMicrophone() != nullptr, c.isMicrophoneOpened);
}

// Both "granted" and "denied" are final, so their answers stay unused. In the last case the
// camera's question fails, and the microphone is still asked for.
INSTANTIATE_TEST_SUITE_P(
    , PermissionTest,
    ::testing::Values(Dialogue{"granted", "granted", "", "", {}, true, true},
                      Dialogue{"unknown", "granted", "granted", "", {"camera"}, true, true},
                      Dialogue{"unknown", "unknown", "denied", "granted", {"camera", "microphone"}, false, true},
                      Dialogue{"denied", "unknown", "", "denied", {"microphone"}, false, false},
                      Dialogue{"unknown", "unknown", "", "", {"camera", "microphone"}, false, false}));

using MediaDevicePermissionManagerTest = testing::DevicesTest;

TEST_F(MediaDevicePermissionManagerTest, doesNotAskForWhatTheMachineLacks)
{
    // The microphone stays granted by default, so the empty list below shows that the question for
    // the camera was left out.
    devices->pluggedIn.clear();
    devices->permissions[Kind::Camera] = u"unknown"_s;
    Manager::getInstance()->requestPermission();
    EXPECT_EQ(devices->asked, QStringList());
    EXPECT_FALSE(Manager::isAcceptCamera());
}

}  // namespace
}  // namespace aulivo
