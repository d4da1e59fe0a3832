#include "service/seminar/Seminar.h"

#include <gtest/gtest.h>

#include "core/AMFGetResultEvent.h"
#include "core/AMFServiceLoginAction.h"
#include "core/ConnectionManagerEvent.h"
#include "data/LiveDefine.h"
#include "data/LiveServerConnectionErrorReason.h"
#include "foundation/LiveCommunicationStreamListener.h"
#include "foundation/LiveLoginArgument.h"
#include "foundation/LiveNetConnectionEventListener.h"
#include "foundation/LiveRemoteEventDispatcher.h"
#include "foundation/MyUserData.h"
#include "net/ConnectLiveRelayServerAction.h"
#include "net/LiveCommunicationStream.h"
#include "net/LiveServerConnectionManager.h"
#include "net/LiveStreamManager.h"
#include "runtime/media/PictureFeed.h"
#include "runtime/media/PlayStream.h"
#include "runtime/object/Error.h"
#include "service/net/TestCertificate.h"
#include "support/ManualTime.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;
using Manager = LiveServerConnectionManager;

/// A client called Maria.
class SeminarTest : public ::testing::Test {
protected:
    void logIn()
    {
        const auto login = make<AMFServiceLoginAction>();
        login->addEventListener(AMFGetResultEvent::SUCCESS, [](AMFGetResultEvent& event) {
            LiveDefine::createWithObject(event.data());
            MyUserData::getInstance()->initData(event.data());
        });
        login->doAMF(seminar.gateway().address() + u"/amf/live?session_key=1"_qs);
        EXPECT_TRUE(waitFor([] { return LiveDefine::initialized(); }));
    }

    /// The outcome, with its reason if it has one.
    QString connectToCenter()
    {
        logIn();
        const auto define = LiveDefine::getInstance();
        const auto manager = Manager::center();
        const auto outcome = std::make_shared<QString>();
        for (const QString& type : {ConnectionManagerEvent::DID_CONNECT, ConnectionManagerEvent::CONNECTION_ERROR})
            manager->addEventListener(type, [outcome](const ConnectionManagerEvent& event) {
                *outcome = event.type() + u' ' + QString::number(event.reason());
            });
        manager->connect(seminar.server().uri(define->centerApplicationName() + u'/' + define->seminarId()),
                         {"MOBILE_AUDIENCE", LiveLoginArgument::createWith("Maria")});
        EXPECT_TRUE(waitFor([&] { return !outcome->isEmpty(); }));
        return *outcome;
    }

    /// Whether a remote event comes of what the script says.
    bool hears(const QString& event, const QString& script)
    {
        const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
        bool heard = false;
        const EventHandler hear = [&] { heard = true; };
        dispatcher->addEventListener(event, hear);
        seminar.play(script);
        const bool came = waitFor([&] { return heard; });
        dispatcher->removeEventListener(event, hear);
        return came;
    }

    service::Seminar seminar;
};

TEST_F(SeminarTest, tellsClientsWhatHappens)
{
    ASSERT_EQ(connectToCenter(), u"didConnect 0"_qs);
    LiveRemoteEventDispatcher::getInstance()->addNetConnectionEventListener(
        make<LiveNetConnectionEventListener>(Manager::center()));
    const auto& news = seminar.server().application("center").stream(service::Center::communicationStream);
    LiveCommunicationStream::getCommunicationStream(ConnectionType::CENTER, news.name())
        ->setClient(LiveCommunicationStreamListener::getInstance());
    ASSERT_TRUE(waitFor([&] { return !news.players().empty(); }));

    const std::pair<const char*, const char*> happenings[] = {
        {"Anna presents", "setPresentationChairman"},
        {"Ben joins \n at 20 ms: Ben says \"Hello everybody\" # late", "addChatMessage"},
        {"Ben speaks", "addUser"},
        {"Ben mutes", "setMute"},
        {"Anna hides", "updateVideoOffModeOfPresenter"},
        {"Ben leaves", "removeSpeaker"},
        {"the poll asks \"Do you hear me?\"", "setOpinionaireStatus"},
        {"the layout is 2", "onChangeRoomStatus"},
        {"Anna shares a desktop", "changeActiveSharingClient"},
        {"the movie plays", "changeMovieStatus"},
        {"the center calls setMeetingTime with 90000", "setMeetingTime"},
        {"the center broadcasts {\"method\": \"recNotice\", \"result\": true}", "recNotice"},
        {"Maria leaves", "coercionExit"},
    };
    for (const auto& [script, event] : happenings)
        EXPECT_TRUE(hears(event, script)) << script;
    EXPECT_THROW(seminar.play("Anna leaves \n Anna flies"), Error);
    EXPECT_TRUE(hears("removeUser", "Anna leaves")) << "a script with a wrong line does nothing";
}

TEST_F(SeminarTest, turnsClientsAway)
{
    seminar.play("the center refuses connect with FULL");
    EXPECT_EQ(connectToCenter(), u"connectionError %1"_qs.arg(LiveServerConnectionErrorReason::ERROR_REJECTED_FULL));
    seminar.play("the center recovers \n Maria joins");
    EXPECT_EQ(connectToCenter(),
              u"connectionError %1"_qs.arg(LiveServerConnectionErrorReason::ERROR_REJECTED_INVALID_USERNAME));
}

class SeminarProtocolTest : public SeminarTest, public ::testing::WithParamInterface<const char*> {};

TEST_P(SeminarProtocolTest, showsThePresenterOverTheRelay)
{
    service::TestCertificate::instance()->trust();
    seminar.play(u"Anna presents \n only %1 gets through"_qs.arg(GetParam()));
    logIn();
    {
        testing::ManualTime time;  // the race gives each closed port two seconds
        make<ConnectLiveRelayServerAction>()->run();
        ASSERT_TRUE(waitFor([&] { return time.advance(20), Manager::relay()->isConnected(); }));
    }
    EXPECT_TRUE(Manager::relay()->connectionProxy()->uri().startsWith(GetParam() + u"://"_qs));

    const auto& anna = seminar.center().person("Anna");
    const auto stream = LiveStreamManager::getInstance()->createDownStream();
    bool isShown = false;
    stream->pictures()->addEventListener(PictureFeed::pictureChanged, [&] { isShown = true; });
    stream->play(anna.publishId);
    EXPECT_TRUE(waitFor([&] { return isShown; }));
}

INSTANTIATE_TEST_SUITE_P(Ways, SeminarProtocolTest, ::testing::Values("rtmp", "rtmpt", "rtmps"));

}  // namespace
}  // namespace aulivo
