/*
 * Lets a member watch a presenter's stream and compares the quality line that the client logs at
 * the center with what the test has sent itself. The member must be in the room and the player
 * attached to the stream before the movie starts, so that the bytes counted here are also bytes
 * that the client could receive.
 */
#include <gtest/gtest.h>

#include <QRegularExpression>

#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "member/Member.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/streams/PlayStream.h"
#include "service/media/MovieLoop.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;

TEST(QualityLineTest, tellsTheCenterWhatItSent)
{
    service::Seminar seminar;
    testing::Member member(seminar);
    seminar.play("Anna hosts");
    member.login();
    member.join();
    ASSERT_TRUE(waitFor([&] { return member.isInRoom(); }));

    LiveServerConnectionManager::relay()->calling("quazelCdnAddOrigin",
                                                  {LiveRelayConfiguration::cdnOriginPath(), "film"});
    const auto presenter = make<VideoComponentModel>();
    VideoPlayModeManager::setPresenterVideoModel(presenter);
    const auto anna = make<UserData>();
    anna->pid = "film";
    presenter->setUserData(anna);
    presenter->setNs(LiveStreamManager::getInstance()->createDownStream());
    presenter->play();
    auto& stream = seminar.server().application("center").stream("film");
    ASSERT_TRUE(waitFor([&] { return !stream.players().empty(); }));

    seminar.play("Anna says \"Welcome\"");
    double audioBytes = 0;
    double videoBytes = 0;
    const auto film =
        make<service::MovieLoop>(service::TestMovie{.width = 320, .height = 240, .framesPerSecond = 15, .seconds = 2},
                                 [&](const RtmpMessage& message) {
                                     // Whatever isn't audio is counted as video, by the size of
                                     // its body alone.
                                     stream.send(message);
                                     (message.type == RtmpMessage::Type::Audio ? audioBytes : videoBytes) +=
                                         static_cast<double>(message.body.size());
                                 });
    const auto client = seminar.server().application("center").clients().back();
    const auto line = [&] {
        for (const auto& arguments : client->calls("submitErrorLog")) {
            // Only a log whose fourth argument is true holds the line. Until one comes the text is
            // empty, which is what the wait below tests.
            if (arguments[3].truth())
                return arguments[2][0]["message"].toText();
        }
        return QString();
    };
    // The line sums up a minute, so the wait has to be longer than that.
    ASSERT_TRUE(waitFor([&] { return !line().isEmpty(); }, 70'000));
    const auto told = [&](const QString& label) {
        // The line consists of tab-separated fields of the form LABEL:value. The leading tab keeps
        // a label from matching the end of another, and a missing field gives an empty text, which
        // counts as 0.
        return QRegularExpression(u"\t"_s + label + u":([^\t]*)"_s).match(line()).captured(1);
    };
    // An average over 60 seconds in units of 1,024 bits: 768,000 bytes give 100.
    const auto kilobitsPerSecond = [](double bytes) { return bytes * 8 / 1024 / 60; };
    const double audio = kilobitsPerSecond(audioBytes);
    const double video = kilobitsPerSecond(videoBytes);
    EXPECT_GT(audio, 10);
    EXPECT_GT(video, 10);
    EXPECT_NEAR(told("SPAA").toDouble(), audio, audio / 10);
    EXPECT_NEAR(told("SPVA").toDouble(), video, video / 10);
    EXPECT_GT(told("SCMO").toDouble(), 0);
    EXPECT_GT(told("PING").toInt(), 1);
    EXPECT_EQ(told("EDGE"), u"127.0.0.1"_s);
    EXPECT_EQ(told("CDN"), u"1"_s);
    EXPECT_EQ(told("UID"), u"Me"_s);
    EXPECT_TRUE(testing::Member::leave());
}

}  // namespace
}  // namespace aulivo
