/*
 * Compares the texts that the manager composes with the state they are drawn from: login settings,
 * connection and user name for the seminar info, the presenter's stream for the presenter info.
 * That state sits in singletons and static setters, and a text is composed anew at each call. So
 * the tests change one thing at a time, ask again and expect just the matching lines to differ.
 */
#include <QClipboard>
#include <QGuiApplication>

#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "net/video/AdaptiveBitrateDynamicStream.h"
#include "ondemand/PlayedRecordingTest.h"
#include "ondemand/join/OndemandViewingLogger.h"
#include "qstaff/OndemandQstaffManager.h"

namespace aulivo {
namespace {

class OndemandQstaffTest : public PlayedRecordingTest {
protected:
    static std::shared_ptr<OndemandQstaffManager> manager() { return OndemandQstaffManager::getInstance(); }
};

TEST_F(OndemandQstaffTest, tellsWhereTheRecordingComesFrom)
{
    service.settings().set("ondemandId", "recording7");
    service.settings().set("publicKey", "public7");
    service.settings().set("password", "hidden7");
    ASSERT_TRUE(logsIn());
    OndemandViewingLogger::getInstance()->myUserName = "Maria";
    const QString info =
        uR"(Ondemand ID :
    recording7
Public Key :
    public7
Center Server :
    %1
CDN Server :
    %2
User Name : Maria)"_s;
    EXPECT_EQ(manager()->seminarInfo(), info.arg(u"---"_s, u"Non CDN Mode"_s)) << "before it is connected";
    ASSERT_EQ(entering(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
    const QString server = u"rtmp://127.0.0.1:%1"_s.arg(service.server().port());
    EXPECT_EQ(manager()->seminarInfo(), info.arg(server, u"Non CDN Mode"_s));
    // Only the CDN line turns to dashes; the server line stays as it was.
    OndemandDefine::getInstance()->streamServerProtocol = "rtmp";
    EXPECT_EQ(manager()->seminarInfo(), info.arg(server, u"---"_s));

    manager()->requestCopyAppDebugInfo();
    const QString copied = QGuiApplication::clipboard()->text();
    EXPECT_TRUE(copied.contains(u"recording7"_s));
    // The copied text may hold the ID but must not give away the password.
    EXPECT_FALSE(copied.contains(u"hidden7"_s));
    EXPECT_TRUE(leaves());
}

TEST_F(OndemandQstaffTest, leavesOutWhatAnAdaptiveStreamDoesNotKnowYet)
{
    // Fixed, empty statistics make the buffer length exactly 0.00. The source is static, so the
    // last line of the test has to set it back for the tests that follow.
    PlayStream::setStatisticsSource([](const PlayStream&) { return StreamStatistics{}; });
    const auto model = make<VideoComponentModel>();
    const auto stream = make<AdaptiveBitrateDynamicStream>(make<RtmpConnection>());
    model->setNs(stream);
    VideoPlayModeManager::setPresenterVideoModel(model);
    stream->setBufferTime(4);
    const QString idle = manager()->presenterInfo();
    EXPECT_TRUE(idle.endsWith(u"Time Stamp : 0.00[sec]\nBuffer Length(length/time) :\n    0.00/4.00[sec]"_s))
        << idle.toStdString();

    AdaptiveBitrateDynamicStreamItem item;
    item.addStream("low", 300, 360);
    stream->startPlay(item);
    EXPECT_TRUE(manager()->presenterInfo().endsWith(u"\nSelected Bitrate : 300[kbps]\nResolution : 360[p]"_s));
    model->destroy();
    PlayStream::setStatisticsSource({});
}

}  // namespace
}  // namespace aulivo
