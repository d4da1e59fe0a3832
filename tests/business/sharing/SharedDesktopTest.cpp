/*
 * Plays a seminar in which a desktop is shared and checks what a visitor's side shows and tells of
 * it. The fixture's join() brings the visitor into the room and lets heard collect the model's
 * events; the scenes played afterwards change what the server says. Since take() empties heard, an
 * expectation covers just the events since the one before, so the order of the steps matters. The
 * last test needs no visitor: it feeds the status manager by hand and dispatches the connection
 * event itself.
 */
#include <gtest/gtest.h>

#include "business/sharing/DesktopSharingVideoComponentModelEvent.h"
#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/sharing/LiveDesktopSharingVideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "data/ConnectLiveEvent.h"
#include "member/Member.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"
#include "service/net/PlayedHosts.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;
using Told = DesktopSharingVideoComponentModelEvent;

class SharedDesktopTest : public ::testing::Test {
protected:
    // The scene is played before the login, so the seminar is under way when the visitor enters.
    // The model is fetched and listened to once isInRoom() holds, and model is null until this has
    // run.
    void join()
    {
        seminar.play("Anna presents");
        member.login();
        member.join("Maria");
        ASSERT_TRUE(waitFor([this] { return member.isInRoom(); }));
        model = LiveDesktopSharingVideoComponentModel::getInstance();
        heard.listenTo(*model, {Told::DID_START_DESKTOP_SHARING, Told::DID_UPDATE_DESKTOP_SHARING_CHANGE_CAPTURE_SIZE,
                                Told::DID_TERMINATE_DESKTOP_SHARING, Told::DID_ERROR_VALIDATION_NOT_DESKTOP_SHARING});
    }

    [[nodiscard]] bool shows() const { return model->ns() && model->ns()->pictures()->picture(); }

    service::Seminar seminar;
    // Built from seminar, which therefore has to be declared first.
    testing::Member member{seminar};
    std::shared_ptr<LiveDesktopSharingVideoComponentModel> model;
    testing::Heard heard;
};

TEST_F(SharedDesktopTest, isSeenWhileSomebodySharesIt)
{
    join();
    // With nothing shared yet, this leads to the validation event alone. The sharing that begins
    // next is shown without a second play().
    model->play();
    EXPECT_EQ(heard.take(), QStringList(Told::DID_ERROR_VALIDATION_NOT_DESKTOP_SHARING));
    seminar.play("Anna shares a desktop");
    ASSERT_TRUE(waitFor([this] { return shows(); }));
    EXPECT_EQ(heard.take(), QStringList(Told::DID_START_DESKTOP_SHARING)) << "its size was announced";
    EXPECT_EQ(model->ns()->volume(), 0);
    VideoPlayModeManager::getInstance()->setAppReceiveVideo(false);
    EXPECT_FALSE(model->receiveVideo());
    VideoPlayModeManager::getInstance()->setAppReceiveVideo(true);

    const auto first = model->ns();
    // A height of 0 must not count as a new size. Were it announced, there would be two events, or
    // one while captureHeight is not 600 yet; the checks below accept neither.
    seminar.server().application("center").stream("desktop").send(
        {"onMetaData", Value::record({{"width", 800}, {"height", 0}})});
    seminar.server().application("center").stream("desktop").send(
        {"onMetaData", Value::record({{"width", 800}, {"height", 600}})});
    EXPECT_TRUE(waitFor([this] { return !heard.isEmpty(); }));
    EXPECT_EQ(heard.take(), QStringList(Told::DID_UPDATE_DESKTOP_SHARING_CHANGE_CAPTURE_SIZE));
    EXPECT_EQ(LiveDesktopSharingStatusDataManager::getInstance()->profile()->captureHeight, 600);
    // The old picture has to stay until its successor has one, so shows() must hold right after
    // the call. Comparing with first tells the new stream from the old.
    LiveCore::getInstance()->startRefreshStreams();
    EXPECT_TRUE(shows()) << "until the new stream does";
    EXPECT_TRUE(waitFor([&] { return model->ns() != first && shows(); }));

    seminar.play("the desktop closes");
    EXPECT_TRUE(waitFor([this] { return heard.contains(Told::DID_TERMINATE_DESKTOP_SHARING); }));
    EXPECT_FALSE(model->ns());
    // A refresh must not bring back a sharing that has ended.
    LiveCore::getInstance()->startRefreshStreams();
    EXPECT_FALSE(model->ns());
}

TEST_F(SharedDesktopTest, isSeenOverACdnToo)
{
    const service::PlayedHosts hosts(seminar.server().port());  // CDNs are looked for at the usual ports only
    // Played before join(), so that the visitor meets this setting on entering.
    seminar.play(R"(the setting relayServers is [{"type": 3}])");
    join();
    seminar.play("Anna shares a desktop");
    EXPECT_TRUE(waitFor([this] { return shows(); }));
    EXPECT_EQ(model->streamName(), u"sharing"_s);
}

TEST_F(SharedDesktopTest, isForgottenWithItsSeminar)
{
    const auto status = LiveDesktopSharingStatusDataManager::getInstance();
    testing::Heard news(*status, {DesktopSharingClientDataManagerEvent::DID_UPDATE_DESKTOP_SHARING_STATUS_DATA});
    status->reset();
    EXPECT_TRUE(news.isEmpty());
    const auto desktop = DesktopSharingStatusData::create(Value::record({{"activation", true}, {"sharingKey", "k"}}));
    status->setStatusData(desktop);
    // The same object once more: it isn't compared with the one in place, so two calls make two
    // events.
    status->setStatusData(desktop);
    EXPECT_EQ(news.take().size(), 2);
    EXPECT_EQ(status->key(), u"k"_s);
    // A completed connection to the center server drops the status of the seminar before: one
    // event, and activation() is false again.
    LiveCore::getInstance()->dispatchEvent(
        make<ConnectLiveEvent>(ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_CENTER_SERVER));
    EXPECT_EQ(news.take().size(), 1);
    EXPECT_FALSE(status->activation());
}

}  // namespace
}  // namespace aulivo
