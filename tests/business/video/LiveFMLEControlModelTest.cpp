/*
 * Checks how the host puts external encoders on the air through a separate server, the encoders'
 * manager. Orders come from the host's script or go straight to the model; the tests then compare
 * the events told by the model with the calls that reached the center and the manager. The center
 * learns of a publication before it begins and has it withdrawn if it fails. The last tests break
 * the line to the manager to check retries, waiting orders and the end of a seminar.
 */
#include "business/video/LiveFMLEControlModel.h"

#include <gtest/gtest.h>

#include "business/video/FMLECompletePublishEvent.h"
#include "business/video/FMLEControlModelEvent.h"
#include "business/video/FMLEProxyErrorEvent.h"
#include "business/video/FMLESetScreenNameResultEvent.h"
#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "host/Host.h"
#include "net/LiveServerConnectionManager.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

class LiveFMLEControlModelTest : public ::testing::Test {
protected:
    void SetUp() override
    {
        // Counts the announcements made before a connection to the manager is tried, which makes
        // retries visible. It is added here and not in join(), which a test may call twice and
        // which would then count double.
        NotificationCenter::getDefaultCenter()->addObserver(
            [this](const Notification&) { ++attempts; },
            SeminarSDKNotificationNames::nWillStartConnectLiveFMLEManagerServerAction);
        join();
    }

    // Enters with a host and listens to the model of this seminar. A second call, after leaving,
    // replaces model and adds its events to the same heard.
    void join()
    {
        ASSERT_TRUE(host.joins("Carl"));
        model = LiveFMLEControlModel::getInstance();
        using Failed = FMLEProxyErrorEvent;
        heard.listenTo(
            *model,
            {Failed::DID_FAILED_CONNECTION_TO_FMLE_MANAGER, Failed::DID_NOT_FOUND_CONNECTION_FROM_SPECIFIED_FMLE,
             Failed::DID_ERROR_ALREADY_PUBLISHING_FROM_SPECIFIED_FMLE,
             Failed::DID_FAILED_CONNECTION_FROM_SPECIFIED_FMLE, Failed::DID_FAILED_UNPUBLISH_SPECIFIED_FMLE,
             Failed::DID_ERROR_PUBLISHING_FROM_SPECIFIED_FMLE});
        // An encoder on the air has a star
        heard.listenTo<FMLEControlModelEvent>(*model, {FMLEControlModelEvent::DID_ACCEPT_FMLE_STATS},
                                              [](const FMLEControlModelEvent& event) {
                                                  QString list;
                                                  for (const auto& each : event.fmleProfiles())
                                                      list += each->fmleId + (each->activation ? u"* "_s : u" "_s);
                                                  return list.trimmed();
                                              });
        heard.listenTo<FMLECompletePublishEvent>(
            *model, {FMLECompletePublishEvent::DID_COMPLETE_PUBLISH_FMLE}, [](const FMLECompletePublishEvent& event) {
                // Without a profile for the encoder the event is noted as "published unknown",
                // which is the case as long as no list has been fetched.
                return u"published "_s + (event.fmleProfile() ? event.fmleProfile()->fmleId : u"unknown"_s);
            });
        using Named = FMLESetScreenNameResultEvent;
        heard.listenTo<Named>(
            *model, {Named::DID_SUCCESS_SET_FMLE_SCREEN_NAME, Named::DID_FAIL_SET_FMLE_SCREEN_NAME},
            [](const Named& event) { return event.type() + u' ' + event.fmleId() + u' ' + event.screenName(); });
    }

    // Waits until at least as many events have come as expected, then compares the whole list.
    // Surplus events that are there by then make it fail, later ones show up in the next check.
    [[nodiscard]] bool hears(const QStringList& expected)
    {
        const bool came = waitFor([&] { return heard.size() >= expected.size(); });
        EXPECT_EQ(heard.take(), expected);
        return came;
    }

    /// The arguments of each call, one after the other.
    [[nodiscard]] QStringList calls(const char* server, const char* method)
    {
        QStringList all;
        // The arguments of a call are joined by commas in the text, so "3,studio" stands for two
        // of them.
        for (const auto& arguments : seminar.server().application(server).calls(method))
            all.append(Value::list(arguments).toText());
        return all;
    }

    static void tell(const QString& type, const Value& value = {})
    {
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(make<RemoteEvent>(type, value));
    }

    [[nodiscard]] service::RtmpApplication& manager() { return seminar.server().application("encoders"); }

    service::Seminar seminar;
    // Needs the address of seminar's gateway, so it has to be declared after seminar.
    testing::Host host{seminar.gateway().address()};
    std::shared_ptr<LiveFMLEControlModel> model;
    testing::Heard heard;
    int attempts = 0;  // to reach the encoders' manager
};

TEST_F(LiveFMLEControlModelTest, putsAnEncoderOnTheAirAndTakesItOff)
{
    // Joining alone must not open the line; the first order does.
    EXPECT_TRUE(manager().clients().empty()) << "connected before it is needed";
    host.script().play("list the encoders");
    ASSERT_TRUE(hears({"stage studio"}));
    EXPECT_EQ(manager().clients().front()->path(), u"encoders/room1"_s);
    EXPECT_EQ(manager().clients().front()->connectArguments(), (std::vector<Value>{nullptr, true}));

    host.script().play("publish studio");
    ASSERT_TRUE(hears({"published studio"}));
    // The center is given the length 3 ahead of the publication. A length of 0 withdraws it, as
    // the failing cases below show.
    EXPECT_EQ(calls("center", "noticeFmleStreamLength"), QStringList("3,studio"));
    EXPECT_EQ(calls("encoders", "publishFMLE"), QStringList("rtmp://127.0.0.1:1935/center/seminar1,studio,seminar1"));
    // After the manager's success the model reports the activation to the center. The key in the
    // room data follows from the center's side, so it has to be waited for.
    EXPECT_TRUE(waitFor([this] { return calls("center", "completeActivationFromFmle") == QStringList("studio"); }));
    const auto room = LiveRoomDataManager::getInstance();
    EXPECT_TRUE(waitFor([&] { return room->fmleOriginKey() == u"studio"; }));
    host.script().play("list the encoders");
    ASSERT_TRUE(hears({"stage studio*"}));

    // Taking the encoder off goes by way of the center, which empties the key; the next list then
    // has no star.
    host.script().play("unpublish studio");
    EXPECT_TRUE(waitFor([&] { return room->fmleOriginKey().isEmpty(); }));
    EXPECT_EQ(calls("center", "requestUnpublishFmle"), QStringList("studio"));
    host.script().play("list the encoders");
    EXPECT_TRUE(hears({"stage studio"}));
}

TEST_F(LiveFMLEControlModelTest, ordersOnlyTheLastOfTwo)
{
    host.script().play("publish stage\npublish studio");
    ASSERT_TRUE(hears({"published unknown"})) << "without a list";
    letPass(0);
    // Both orders are announced to the center, but a single one goes on to the manager. The
    // letPass() above gives a second one time to appear.
    EXPECT_EQ(calls("center", "noticeFmleStreamLength"), QStringList({"3,stage", "3,studio"}));
    EXPECT_EQ(calls("encoders", "publishFMLE").size(), 1);
}

TEST_F(LiveFMLEControlModelTest, withdrawsWhatFails)
{
    host.script().play("publish attic");
    ASSERT_TRUE(hears({"didNotFoundConnectionFromSpecifiedFMLE"}));
    // "attic" is unknown to the manager. The notice sent beforehand is therefore followed by one
    // with the length 0.
    EXPECT_TRUE(
        waitFor([this] { return calls("center", "noticeFmleStreamLength") == QStringList({"3,attic", "0,attic"}); }));

    host.script().play("unpublish attic");
    ASSERT_TRUE(hears({"didFailedUnpublishSpecifiedFMLE"}));
    // The manager's own messages are each turned into one event of the model. No order is open at
    // this point, so the two notices from before must remain the only ones.
    for (const auto& [call, event] :
         {std::pair("alreadyPublishingFromFmle", "didErrorAlreadyPublishingFromSpecifiedFMLE"),
          {"failedConnectingFromFmle", "didFailedConnectionFromSpecifiedFMLE"},
          {"dispatchFMLEEvent", "didErrorPublishingFromSpecifiedFMLE"}}) {
        manager().callAll(call, {Value::record()});
        EXPECT_TRUE(hears({event}));
    }
    EXPECT_EQ(calls("center", "noticeFmleStreamLength").size(), 2) << "there is nothing to withdraw";

    // Now an order is open when the failure is told, and so the center gets "0,stage" in addition
    // to the event.
    model->publish("stage");
    tell(RemoteEvent::FAILED_PUBLISHING_FROM_FMLE);
    EXPECT_TRUE(hears({"didErrorPublishingFromSpecifiedFMLE"}));
    EXPECT_TRUE(waitFor([this] { return calls("center", "noticeFmleStreamLength").endsWith("0,stage"); }));
}

TEST_F(LiveFMLEControlModelTest, namesEncoders)
{
    host.script().play("call studio \"The old studio\"\ncall attic Attic");
    // Success and failure both carry the id and the name asked for, which tells the two answers
    // apart.
    EXPECT_TRUE(hears({"didSuccessSetFmleScreenName studio The old studio", "didFailSetFmleScreenName attic Attic"}));
}

TEST_F(LiveFMLEControlModelTest, knowsWhoIsOnTheAirFromTheCenterAlone)
{
    model->requestFMLEStats();
    ASSERT_TRUE(hears({"stage studio"}));
    // Names the encoder that is on the air; the key set below decides whether it gets the star.
    tell(RemoteEvent::COMPLETE_PUBLISHING_FROM_FMLE, "stage");
    const auto changesTo = [this](const QString& key, const QString& list) {
        LiveRoomDataManager::getInstance()->fmleOriginKey.set(key);
        model->requestFMLEStats();
        EXPECT_TRUE(hears({list})) << key.toStdString();
    };
    changesTo("stage", "stage* studio");
    // Another key doesn't move the star: it stays with "stage", which was reported as published.
    // An empty key takes it away.
    changesTo("studio", "stage* studio");
    changesTo("stage", "stage* studio");
    changesTo("", "stage studio");
}

// The line to the encoders' manager

TEST_F(LiveFMLEControlModelTest, keepsOrdersUntilTheManagerAnswers)
{
    seminar.play("the encoders refuses connect with FULL");
    model->requestFMLEStats();
    // The second order finds no connection either. Both are kept, while the failure is told once.
    model->unpublish("studio");
    ASSERT_TRUE(hears({"didFailedConnectionToFMLEManager"}));
    letPass(10'000);
    // One first attempt and three retries make 4. Ten more seconds add neither an attempt nor an
    // event.
    EXPECT_EQ(attempts, 4) << "gives up after three retries";
    EXPECT_TRUE(heard.isEmpty());

    seminar.play("the encoders recovers");
    model->requestFMLEStats();
    // The kept orders are carried out in their order, followed by the new one: the first list, the
    // failed unpublish of an encoder that is not on the air, and the second list.
    EXPECT_TRUE(hears({"stage studio", "didFailedUnpublishSpecifiedFMLE", "stage studio"}));
    EXPECT_EQ(attempts, 5);
}

TEST_F(LiveFMLEControlModelTest, connectsALostManagerAgain)
{
    model->requestFMLEStats();
    ASSERT_TRUE(hears({"stage studio"}));
    seminar.play("the encoders hangs up");
    const auto server = LiveServerConnectionManager::getInstanceOf(ConnectionType::FMLE_MANAGER);
    // The request has to come after the loss was noticed, or it would still go out over the old
    // connection.
    ASSERT_TRUE(waitFor([&] { return !server->isConnected(); }));
    model->requestFMLEStats();
    EXPECT_TRUE(hears({"stage studio"})) << "asked while there was no connection";

    seminar.play("the encoders refuses connect with FULL\nthe encoders hangs up");
    EXPECT_TRUE(hears({"didFailedConnectionToFMLEManager"}));
    // The first connection and the one made after the first loss count 2. The refused line adds
    // one attempt and three retries: 2 + 4 = 6. The last loss is followed up without a new
    // request.
    EXPECT_EQ(attempts, 6);
}

TEST_F(LiveFMLEControlModelTest, endsWithItsSeminar)
{
    model->requestFMLEStats();
    ASSERT_TRUE(hears({"stage studio"}));
    // Left open on purpose: the order must not reach into the next seminar.
    model->publish("attic");
    ASSERT_TRUE(testing::Member::leave());
    EXPECT_TRUE(waitFor([this] { return !manager().clients().front()->isConnected(); }));

    // Changed between the two seminars, so that the path of the new connection shows which room it
    // belongs to.
    seminar.settings().set("roomId", "room2");
    const auto former = model;
    join();
    EXPECT_NE(model, former);
    // Drops what the former model may have told while ending, so that the next check concerns the
    // new seminar alone.
    heard.clear();
    tell(RemoteEvent::COMPLETE_PUBLISHING_FROM_FMLE, "attic");
    EXPECT_TRUE(heard.isEmpty()) << "the last seminar's order";
    model->requestFMLEStats();
    ASSERT_TRUE(hears({"stage studio"}));
    // back() is the newest connection; front() would be the one of the first seminar.
    EXPECT_EQ(manager().clients().back()->path(), u"encoders/room2"_s);
}

}  // namespace
}  // namespace aulivo
