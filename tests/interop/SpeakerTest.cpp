/*
 * A member who speaks in a played seminar publishes camera and microphone, and ffmpeg fetches that
 * stream as another player would. The fixture logs in, joins and waits for the room before the
 * seminar lets the member speak. The test then reads the average colour of one frame to tell which
 * camera is on air.
 */
#include <gtest/gtest.h>

#include <QImage>
#include <QTemporaryDir>

#include "foundation/users/MyUserData.h"
#include "media/LocalMobileCameraManager.h"
#include "media/LocalMobileMicrophoneManager.h"
#include "member/Member.h"
#include "support/MachineTime.h"
#include "support/PlayedPhone.h"
#include "support/Program.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::Member;
using testing::waitFor;

/// ffmpeg plays what a speaking member publishes.
class SpeakerTest : public ::testing::Test {
protected:
    SpeakerTest()
    {
        seminar.play("Anna presents");
        member.login();
        LocalMobileMicrophoneManager::prepareEnterToLive();
        LocalMobileCameraManager::prepareEnterToLive();
        member.join();
        EXPECT_TRUE(waitFor([this] { return member.isInRoom(); }));
        seminar.play("Me speaks");
    }
    // This body runs before the fields are destroyed, so the seminar's server is still there while
    // the member leaves.
    ~SpeakerTest() override { EXPECT_TRUE(Member::leave()); }

    /// How much redder than blue the picture of that camera is for another player, who must hear the speaker, too.
    int redness(const QString& camera)
    {
        const QString pid = MyUserData::getInstance()->pid;
        // Waiting for the camera's name in the publisher's query keeps the check after a switch
        // from measuring the stream of the camera before.
        EXPECT_TRUE(waitFor([&] {
            const auto publisher = seminar.server().application("center").stream(pid).publisher();
            return publisher && publisher->query().contains(camera) && publisher->media().size() > 10;
        }));
        const testing::MachineTime time;
        const QString file = folder.filePath(camera + ".png");
        // One run writes two outputs: a single frame as a picture, and half a second of sound that
        // is decoded and dropped. Mapping 0:a fails when there is no sound stream, so success also
        // proves that there is one.
        testing::Program player("ffmpeg", {"-hide_banner", "-nostdin", "-i", seminar.server().uri("center/" + pid),
                                           "-map", "0:v", "-frames:v", "1", file,  //
                                           "-map", "0:a", "-t", "0.5", "-f", "null", "-"});
        EXPECT_TRUE(player.succeeds()) << player.output().toStdString();
        // Smooth scaling to one pixel averages the frame: pure red gives 255, pure blue -255, and
        // any grey 0.
        const QRgb colour = QImage(file).scaled(1, 1, Qt::IgnoreAspectRatio, Qt::SmoothTransformation).pixel(0, 0);
        return qRed(colour) - qBlue(colour);
    }

    testing::PlayedPhone phone;
    QTemporaryDir folder;
    service::Seminar seminar;
    Member member{seminar};
};

TEST_F(SpeakerTest, isSeenAndHeardWithEitherCamera)
{
    EXPECT_GT(redness("front"), 50);
    LocalMobileCameraManager::backCamera();
    EXPECT_LT(redness("back"), -50);
}

}  // namespace
}  // namespace aulivo
