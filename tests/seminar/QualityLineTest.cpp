#include <gtest/gtest.h>

#include <QRegularExpression>
#include <QTemporaryFile>

#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "member/Member.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/PlayStream.h"
#include "service/media/FlvReader.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// Two seconds of a test movie, which the center sends again and again, as fast as the test lets time pass.
class Film {
public:
    explicit Film(service::LiveStream& stream) : _stream(stream)
    {
        QTemporaryFile file;
        if (!file.open())
            return;
        service::TestMovie{.width = 320, .height = 240, .framesPerSecond = 15, .seconds = 2}.save(file.fileName());
        service::FlvReader reader(file);
        while (const auto message = reader.next()) {
            if (message->type == RtmpMessage::Type::Audio || message->type == RtmpMessage::Type::Video)
                _messages.push_back(*message);
        }
    }

    void sendUntil(double ms)
    {
        for (; !_messages.empty(); ++_next) {
            RtmpMessage message = _messages[_next % _messages.size()];
            message.timestamp += static_cast<std::uint32_t>(_next / _messages.size() * 2000);
            if (message.timestamp > ms)
                return;
            _stream.send(message);
            (message.type == RtmpMessage::Type::Audio ? audioBytes : videoBytes) +=
                static_cast<double>(message.body.size());
        }
    }

    double audioBytes = 0;
    double videoBytes = 0;

private:
    service::LiveStream& _stream;
    std::vector<RtmpMessage> _messages;
    std::size_t _next = 0;
};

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
    Film film(stream);
    const auto client = seminar.server().application("center").clients().back();
    const auto line = [&] {
        for (const auto& arguments : client->calls("submitErrorLog")) {
            if (arguments[3].truth())
                return arguments[2][0]["message"].toText();
        }
        return QString();
    };
    for (double ms = 0; line().isEmpty() && ms < 70'000; ms += 200) {
        film.sendUntil(ms);
        testing::letPass(2);
        letPass(200);
    }
    const auto told = [&](const QString& label) {
        return QRegularExpression(u"\t"_s + label + u":([^\t]*)"_s).match(line()).captured(1);
    };
    const auto kilobitsPerSecond = [](double bytes) { return bytes * 8 / 1024 / 60; };
    const double audio = kilobitsPerSecond(film.audioBytes);
    const double video = kilobitsPerSecond(film.videoBytes);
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
