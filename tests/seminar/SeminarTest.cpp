#include "service/seminar/Seminar.h"

#include <gtest/gtest.h>

#include "core/AMFGetResultEvent.h"
#include "core/AMFServiceLoginAction.h"
#include "data/ConnectLiveErrorEvent.h"
#include "data/LiveDefine.h"
#include "foundation/LiveCommunicationStreamListener.h"
#include "foundation/LiveLoginArgument.h"
#include "foundation/LiveNetConnectionEventListener.h"
#include "foundation/LiveRemoteEventDispatcher.h"
#include "foundation/MyUserData.h"
#include "foundation/RemoteEvent.h"
#include "net/ConnectLiveRelayServerAction.h"
#include "net/LiveCommunicationStream.h"
#include "net/LiveServerConnectionManager.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;
using Manager = LiveServerConnectionManager;

/// A client called Maria who has logged in.
class SeminarTest : public ::testing::Test {
protected:
    SeminarTest()
    {
        const auto login = make<AMFServiceLoginAction>();
        login->addEventListener(AMFGetResultEvent::SUCCESS, [](AMFGetResultEvent& event) {
            LiveDefine::createWithObject(event.data());
            MyUserData::getInstance()->initData(event.data());
        });
        login->doAMF(seminar.gateway().address() + u"/amf/live?session_key=1"_qs);
        EXPECT_TRUE(waitFor([] { return LiveDefine::initialized(); }));
    }

    void connectToCenter()
    {
        const auto define = LiveDefine::getInstance();
        Manager::center()->connect(seminar.server().uri(define->centerApplicationName() + u'/' + define->seminarId()),
                                   {"MOBILE_AUDIENCE", LiveLoginArgument::createWith("Maria")});
        ASSERT_TRUE(waitFor([] { return Manager::center()->isConnected(); }));
        LiveRemoteEventDispatcher::getInstance()->addNetConnectionEventListener(
            make<LiveNetConnectionEventListener>(Manager::center()));
        LiveCommunicationStream::getCommunicationStream(ConnectionType::CENTER, define->communicationstreamName())
            ->setClient(LiveCommunicationStreamListener::getInstance());
    }

    service::Seminar seminar;
};

TEST_F(SeminarTest, tellsClientsWhatHappens)
{
    connectToCenter();
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    const std::pair<const char*, const char*> happenings[] = {
        {"Anna presents", "setPresentationChairman"},
        {"Ben joins \n Ben says \"Hello everybody\"", "addChatMessage"},
        {"Ben speaks", "addUser"},
        {"Ben mutes", "setMute"},
        {"Anna hides", "updateVideoOffModeOfPresenter"},
        {"Ben leaves", "removeSpeaker"},
        {"the poll asks \"Do you hear me?\"", "setOpinionaireStatus"},
        {"the layout is 2", "onChangeRoomStatus"},
        {"Maria leaves", "coercionExit"},
    };
    for (const auto& [script, event] : happenings) {
        bool heard = false;
        const EventHandler hear = [&] { heard = true; };
        dispatcher->addEventListener(event, hear);
        ASSERT_TRUE(
            waitFor([&] { return !seminar.server().application("center").stream("communication").players().empty(); }));
        seminar.play(script);
        EXPECT_TRUE(waitFor([&] { return heard; }, 2'000)) << script;
        dispatcher->removeEventListener(event, hear);
    }
}

TEST_F(SeminarTest, letsTheAudienceInByItsRelay)
{
    connectToCenter();
    QString outcome;
    const auto relay = make<ConnectLiveRelayServerAction>();
    for (const QString& type : {ConnectionManagerEvent::DID_CONNECT, ConnectionManagerEvent::CONNECTION_ERROR,
                                ConnectLiveErrorEvent::DID_PROTOCOL_ERROR_ON_RELAY_SERVER})
        relay->addEventListener(type, [&](Event& event) { outcome = event.type(); });
    relay->run();
    EXPECT_TRUE(waitFor([&] { return !outcome.isEmpty(); }));
    EXPECT_EQ(outcome, ConnectionManagerEvent::DID_CONNECT);
}

}  // namespace
}  // namespace aulivo
