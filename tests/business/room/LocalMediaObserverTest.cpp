/*
 * Lets a host join with a played phone, switch to the back camera, and checks what the center is
 * told about it. It runs once for each video codec, with the same expectations. The camera and
 * microphone are prepared between login and join, so the test does these steps by itself.
 */
#include "foundation/PlayedSeminarTest.h"
#include "foundation/users/MyUserData.h"
#include "media/LocalMobileCameraManager.h"
#include "media/LocalMobileMicrophoneManager.h"
#include "support/PlayedPhone.h"

namespace aulivo {
namespace {

using testing::waitFor;

/// A host at a device with two cameras.
class LocalMediaObserverTest : public testing::PlayedSeminarTest, public ::testing::WithParamInterface<const char*> {
protected:
    // Gives the first argument of the latest such call, or a missing value as long as there was
    // none, so it can be polled before the notice arrives.
    Value noticed(const QString& what)
    {
        const auto notices = server("center").calls(what);
        return notices.empty() ? Value() : notices.back().front();
    }
    std::shared_ptr<service::PeerStream> published()
    {
        return server("center").stream(MyUserData::getInstance()->pid).publisher();
    }

    testing::PlayedPhone phone;
};

TEST_P(LocalMediaObserverTest, tellsWhichCameraAHostUsesAndHow)
{
    // The codec is set before the login, so that the settings already carry it when the host
    // enters.
    seminar.settings().set("defaultVideoCodec", GetParam());
    member.login(Value::record({{"isAudience", "0"}}));
    LocalMobileMicrophoneManager::prepareEnterToLive();
    LocalMobileCameraManager::prepareEnterToLive();
    member.join("Me", ConnectionType::MODE_PRESENTER_ON_CENTER);
    ASSERT_TRUE(waitFor([this] { return member.isInRoom() && published(); }));
    EXPECT_TRUE(noticed("noticeChangeCamera").isMissing()) << "the one with which it began";

    LocalMobileCameraManager::backCamera();
    // The quality is waited for alone; the camera and mode are read right after it, so they must
    // have been told by then.
    EXPECT_TRUE(waitFor([this] { return !noticed("noticeUpdateCameraQuality").isMissing(); }));
    EXPECT_EQ(noticed("noticeChangeCamera")["cameraName"].toText(), u"Synthetic back camera"_s);
    const Value mode = noticed("noticeUpdateCameraMode");
    EXPECT_EQ(mode["captureSize"].toText(), u"640x480"_s);
    EXPECT_EQ(mode["fps"].toNumber(), 15);
    // Follows from the capture size: 640 to 480 is 4 to 3.
    EXPECT_EQ(mode["aspectRatio"].toText(), u"4_3"_s);
    EXPECT_EQ(noticed("noticeUpdateCameraQuality")["bitrate"].toNumber(), 500);
    EXPECT_TRUE(testing::Member::leave());
}

INSTANTIATE_TEST_SUITE_P(WithCodec, LocalMediaObserverTest, ::testing::Values("h264", "h263"));

}  // namespace
}  // namespace aulivo
