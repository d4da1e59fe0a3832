/*
 * Plays scripts in a local seminar and checks what a client in its room makes of them. Script
 * lines and calls to the center both end up as remote events, which the fixture listens for, while
 * the stream tests wait for decoded pictures. Settings of the seminar are changed between a
 * member's leaving and joining again, so that the new session starts with them.
 */
#include "service/seminar/Seminar.h"

#include <gtest/gtest.h>

#include "data/settings/AkamaiConfiguration.h"
#include "data/settings/LiveDefine.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "member/Member.h"
#include "net/LiveServerConnectionManager.h"
#include "net/video/IDynamicStream.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/encoding/Json.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/pictures/VideoPicture.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/object/Error.h"
#include "service/net/PlayedHosts.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;

class SeminarTest : public ::testing::Test {
protected:
    void join()
    {
        member.login();
        member.join("Maria");
        // A failed assertion returns from join() only, so a test goes on without a room and fails
        // at its next expectation.
        ASSERT_TRUE(waitFor([this] { return member.isInRoom(); }));
    }

    /// Whether a remote event comes of what the script says.
    bool hears(const QString& event, const QString& script)
    {
        const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
        bool heard = false;
        const EventHandler hear = [&] { heard = true; };
        // The listener is added before the script is played, so that an event that comes at once
        // isn't missed. It is removed whether or not the event came, because it refers to a local
        // variable. With an empty script this just waits for the effect of an earlier call.
        dispatcher->addEventListener(event, hear);
        seminar.play(script);
        const bool came = waitFor([&] { return heard; });
        dispatcher->removeEventListener(event, hear);
        return came;
    }

    static bool shows(const QString& streamName)
    {
        const auto stream = LiveStreamManager::getInstance()->createDownStream();
        stream->play(streamName);
        // A stream counts as shown when its first picture is there, not when play() returns.
        return waitFor([&] { return stream->pictures()->picture() != nullptr; });
    }

    service::Seminar seminar;
    // The member is given the seminar by reference, so the seminar has to be declared first and
    // outlive it.
    testing::Member member{seminar};
};

TEST_F(SeminarTest, tellsClientsWhatHappens)
{
    join();
    // The order matters, as later lines build on earlier ones: Ben must have joined to speak and
    // the poll must have asked before he can answer. His leaving is heard as removeSpeaker because
    // he has been speaking.
    const std::pair<const char*, const char*> happenings[] = {
        {"Anna presents", "setPresentationChairman"},
        {"Ben joins \n at 20 ms: Ben says \"Hello everybody\" # late", "addChatMessage"},
        {"Carla gets ready to present", "noticeCompleteReadyChangePresenterVideoSource"},
        {"Ben gets ready to speak", "readySpeaker"},
        {"Ben speaks", "addUser"},
        {"Ben mutes", "setMute"},
        {"Anna hides", "updateVideoOffModeOfPresenter"},
        {"the poll asks \"Do you hear me?\"", "setOpinionaireStatus"},
        {"Ben answers YES \n the poll shows the answers", "openOpinionData"},
        {"Ben is banned from the chat", "changeProhibitChatList"},
        {"Ben leaves", "removeSpeaker"},
        {"the layout is 2", "onChangeRoomStatus"},
        {"Anna shares a desktop", "changeActiveSharingClient"},
        {"the movie plays", "changeMovieStatus"},
        {"the board shows page 2", "receiveChangePage"},
        {"the board shows the line [[10, 10], [90, 90]]", "receiveDrawPoint"},
        {"the center calls setMeetingTime with 90000", "setMeetingTime"},
        {"the center calls removeHost with \"Carla\"", "removeHost"},
        {"the center broadcasts {\"method\": \"recNotice\", \"result\": true}", "recNotice"},
    };
    for (const auto& [script, event] : happenings)
        EXPECT_TRUE(hears(event, script)) << script;
    // The first line is valid and the second isn't. Had the first been carried out all the same,
    // Anna would be gone and the removeUser expected next would not come.
    EXPECT_THROW(seminar.play("Anna leaves \n Anna flies"), Error);
    EXPECT_TRUE(hears("removeUser", "Anna leaves")) << "a script with a wrong line does nothing";
    EXPECT_TRUE(hears("endSeminar", "the seminar ends"));
}

TEST_F(SeminarTest, saysWhatItWouldHaveUnderstood)
{
    // A try block instead of EXPECT_THROW, since the message has to be looked at too.
    try {
        seminar.play("Ben says Hello everybody");
        ADD_FAILURE() << "texts of several words stand in quotes";
    } catch (const Error& error) {
        EXPECT_TRUE(error.message().contains(u"It knows: WHO says TEXT"_s)) << error.message().toStdString();
    }
}

TEST_F(SeminarTest, givesClientsTheFloor)
{
    join();
    const auto center = LiveServerConnectionManager::center();
    const auto me = MyUserData::getInstance();
    // hears() adds its listener only after this call, which relies on the answer being dispatched
    // once the test waits.
    center->calling("requestRemark", {Value::list({me->pid})});
    EXPECT_TRUE(hears("requestRemark", ""));
    EXPECT_TRUE(hears("assignToBeSpeaker", "Maria is offered the floor"));
    center->calling("startRemark", {Value::list({me->pid})});
    EXPECT_TRUE(waitFor([&] { return me->isSpeaker(); }));
    center->calling("endRemark");
    EXPECT_TRUE(waitFor([&] { return me->isAudience(); }));
}

TEST_F(SeminarTest, doesWhatHostsOrder)
{
    // Ben is there before the member joins, and his publishId is what the orders name him by.
    seminar.play("Ben joins");
    join();
    const Value ben = seminar.center().person("Ben").publishId;
    const Value order = Value::record({{"pid", ben}, {"mode", true}});
    // The first two orders take a record with the person and a mode, the last one the bare id. The
    // second makes Ben a speaker, so that throwing him out is heard as removeSpeaker.
    const std::tuple<QString, Value, QString> orders[] = {
        {"changeProhibitChatList", order, "changeProhibitChatList"},
        {"coercionRemark", order, "addUser"},
        {"coercionExit", ben, "removeSpeaker"},
    };
    for (const auto& [method, argument, event] : orders) {
        LiveServerConnectionManager::center()->calling(method, {argument});
        EXPECT_TRUE(hears(event, "")) << method.toStdString();
    }
}

TEST_F(SeminarTest, showsThePresenterByRelayAndCdn)
{
    seminar.play("Anna presents");
    join();
    EXPECT_TRUE(shows(seminar.center().person("Anna").publishId));
    // Leaves first, so that the changed relay setting applies from the next login on.
    ASSERT_TRUE(testing::Member::leave());

    const service::PlayedHosts hosts(seminar.server().port());  // CDNs are looked for at the usual ports only
    seminar.play(R"(the setting relayServers is [{"type": 3}])");
    join();
    // Proves that the CDN's address was really asked for, so that the picture below can't have
    // come by the relay unnoticed.
    EXPECT_TRUE(hosts.asked.contains("127.0.0.1:1935"));
    EXPECT_TRUE(shows(AkamaiConfiguration::presenterStreamName()));
}

TEST_F(SeminarTest, sendsClientsOnToTheAddressThatItWasGiven)
{
    // Also an address of the loopback network, but different from thisMachine, so that what is
    // sent shows which of the two was used.
    const QString address = u"127.0.0.9"_s;
    service::Seminar elsewhere(0, address);
    testing::Member guest(elsewhere);
    guest.login();
    guest.join();
    EXPECT_TRUE(waitFor([&] { return guest.isInRoom(); }));
    EXPECT_TRUE(testing::Member::leave());
    // The login's answer, the settings of the network check and the invocation link each carry an
    // address, and none may fall back to the default one.
    for (const QString& sent :
         {json::write(elsewhere.server().web().method("FlashGateway.serviceLogin")({})),
          json::write(elsewhere.networkCheck().settings()), elsewhere.gateway().invocation("liveinfo")}) {
        EXPECT_TRUE(sent.contains(address) && !sent.contains(service::Listener::thisMachine)) << sent.toStdString();
    }
}

TEST_F(SeminarTest, showsAnEncodersPictureInTheBitrateThatTheLineCarries)
{
    const auto play = [] {
        auto stream = LiveStreamManager::getInstance()->createDynamicDownStream();
        stream->play("presenter");
        return stream;
    };
    const auto hasHeight = [](const std::shared_ptr<PlayStream>& stream, int height) {
        // There is no picture until the first one is decoded, so null is checked before the size
        // is read.
        const auto picture = stream->pictures()->picture();
        return picture && picture->size().height() == height;
    };
    seminar.play("Anna presents with an encoder");
    join();
    const auto stream = play();
    ASSERT_TRUE(waitFor([&] { return hasHeight(stream, 480); }));
    // At this rate the stream must fall from a height of 480 to 360 by itself.
    seminar.play("the relay slows down to 700 kbit/s");
    ASSERT_TRUE(waitFor([&] { return hasHeight(stream, 360); }));
    // Two more seconds of stream time show that it didn't stall after the switch, and the second
    // look at the height that it stayed at 360.
    const double begin = stream->time();
    EXPECT_TRUE(waitFor([&] { return stream->time() > begin + 2; })) << "it plays on";
    EXPECT_TRUE(hasHeight(stream, 360));
    ASSERT_TRUE(testing::Member::leave());

    const service::PlayedHosts hosts(seminar.server().port());
    seminar.play(R"(the setting relayServers is [{"type": 3}])");
    join();
    const auto fromCdn = play();
    EXPECT_TRUE(waitFor([&] { return hasHeight(fromCdn, 480); }));
    // Over the CDN the step down is ordered by hand. The cast to a reference throws if the stream
    // can't switch, so the test can't pass by skipping this.
    dynamic_cast<IDynamicStream&>(*fromCdn).switchDown();
    EXPECT_TRUE(waitFor([&] { return hasHeight(fromCdn, 360); }));
}

}  // namespace
}  // namespace aulivo
