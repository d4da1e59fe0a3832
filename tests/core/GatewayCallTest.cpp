/*
 * Runs AMF actions against the fixture's own HttpServer and checks the arguments they send and the
 * outcomes they report. argumentsOf registers a gateway method, starts an action, waits for its
 * result and returns the arguments the server received. The other tests drive an action
 * themselves: listen writes the type of each outcome into outcomes and keeps what came with the
 * latest one in data. They cover refusals, a failed connection, time-outs, a forced stop and a new
 * call from inside a result.
 */
#include <gtest/gtest.h>

#include "core/gateway/AMFDeleteCabinetFileAction.h"
#include "core/gateway/AMFGetChatLogAction.h"
#include "core/gateway/AMFGetCheckerInfoAction.h"
#include "core/gateway/AMFGetLogInfoAction.h"
#include "core/gateway/AMFGetMobileLiveUriByPassCodeAction.h"
#include "core/gateway/AMFGetMobileVersionAction.h"
#include "core/gateway/AMFGetQidInfoAction.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "core/gateway/AMFGetSessionKeyAction.h"
#include "core/gateway/AMFIsAuthAction.h"
#include "core/gateway/AMFServiceLoginAction.h"
#include "core/gateway/AMFSubmitResearchReplyAction.h"
#include "runtime/event/ErrorEvent.h"
#include "service/http/HttpServer.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

class GatewayCallTest : public ::testing::Test {
protected:
    /// Writes down each outcome of a call: its type and what came with it.
    void listen(AMFAction& action)
    {
        outcomes.listenTo<AMFGetResultEvent>(
            action, {AMFGetResultEvent::SUCCESS, AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT},
            [this](const AMFGetResultEvent& event) {
                // The member is read when the event arrives, so a test that calls another address
                // has to change url before doAMF.
                EXPECT_EQ(event.url(), url);
                data = event.data();
                return event.type();
            });
    }

    template <class Action, class... Arguments>
    std::vector<Value> argumentsOf(const char* method, Arguments&&... arguments)
    {
        // The action chooses the name it calls by itself; method has to match that name.
        const QString name = u"FlashGateway."_s + QString::fromLatin1(method);
        gateway.setMethod(name, [](const auto&) { return Value("done"); });
        // A test calls this many times, and an outcome left from the previous call would end the
        // wait below at once.
        outcomes.clear();
        auto action = make<Action>();
        listen(*action);
        action->doAMF(url, std::forward<Arguments>(arguments)...);
        action.reset();  // nobody needs to hold a call that is under way
        EXPECT_TRUE(waitFor([&] { return !outcomes.isEmpty(); })) << method;
        EXPECT_EQ(data.toText(), u"done"_s);
        return gateway.calls(name).at(0);
    }

    service::HttpServer gateway;
    // The escaped ampersand in the query has to come back unchanged in each event's url.
    QString url = gateway.url("/amf/live?session_key=a%26b");
    testing::Heard outcomes;
    Value data;
};

TEST_F(GatewayCallTest, sendsItsArgumentsInOrder)
{
    const Value answers = Value::record({{"name", "Ann"}});
    const auto text = [](const std::vector<Value>& arguments) { return Value::list(arguments).toText(); };

    EXPECT_EQ(text(argumentsOf<AMFGetMobileVersionAction>("getMobileVersion", "app")), u"app"_s);
    EXPECT_EQ(text(argumentsOf<AMFServiceLoginAction>("serviceLogin")), u""_s);
    EXPECT_EQ(text(argumentsOf<AMFGetLogInfoAction>("getLogInfo", AMFGetLogInfoAction::Type::Document)), u"2"_s);
    // The trailing comma shows a second argument with an empty text, though the caller gave only
    // the key.
    EXPECT_EQ(text(argumentsOf<AMFGetSessionKeyAction>("getSessionKey", "key")), u"key,"_s);
    EXPECT_EQ(argumentsOf<AMFIsAuthAction>("isAuth", "id", "pw").at(1)["password"].toText(), u"pw"_s);
    // Compared as a value, because in the joined text a single empty string looks the same as no
    // argument at all.
    EXPECT_EQ(argumentsOf<AMFGetCheckerInfoAction>("getCheckerInfo").at(0), Value(""));
    EXPECT_EQ(text(argumentsOf<AMFGetQidInfoAction>("getQidInfo")), u""_s);
    const auto reply = argumentsOf<AMFSubmitResearchReplyAction>("submitResearchReply", "key", answers, true,
                                                                 AMFSubmitResearchReplyAction::EnqueteType::After);
    EXPECT_EQ(reply.at(1)["name"].toText(), u"Ann"_s);
    // The enum goes out as a plain number, in fourth place after the key, the answers and the
    // flag.
    EXPECT_EQ(reply.at(3).toNumber(), 3);
    EXPECT_EQ(argumentsOf<AMFDeleteCabinetFileAction>("deleteCabinetFile", "key", FileCabinetData{"n", "p", "k"}, false)
                  .at(1)["key"]
                  .toText(),
              u"k"_s);
    EXPECT_EQ(text(argumentsOf<AMFGetMobileLiveUriByPassCodeAction>("getMobileLiveUriByPassCode", "12345678")),
              u"12345678"_s);
    EXPECT_EQ(text(argumentsOf<AMFGetChatLogAction>("getChatLog", "key", "user", false)), u"key,user,false"_s);
}

TEST_F(GatewayCallTest, reportsFaultsAndTransportErrors)
{
    // What the method throws as a Refusal arrives as an ERROR whose data is the given record.
    gateway.setMethod("FlashGateway.serviceLogin",
                      [](const auto&) -> Value { throw service::Refusal{Value::record({{"faultCode", "E"}})}; });
    const auto action = make<AMFServiceLoginAction>();
    listen(*action);
    action->doAMF(url);
    ASSERT_TRUE(waitFor([&] { return outcomes.size() == 1; }));
    EXPECT_EQ(outcomes[0], AMFGetResultEvent::ERROR);
    EXPECT_EQ(data["faultCode"].toText(), u"E"_s);

    // A failed connection is reported with the same ERROR type, but data then holds an ErrorEvent
    // instead of the gateway's record. The same action is used again, so an error doesn't use it
    // up.
    url = "http://127.0.0.1:1/amf/live";
    action->doAMF(url);
    ASSERT_TRUE(waitFor([&] { return outcomes.size() == 2; }));
    EXPECT_EQ(outcomes[1], AMFGetResultEvent::ERROR);
    EXPECT_NE(data.toObject<ErrorEvent>(), nullptr);
}

/// A call that does not wait for twenty seconds.
class ImpatientCall final : public AMFAction {
public:
    ImpatientCall() : AMFAction("slow", 50) {}
    void doAMF(const QString& amfURL) { run(amfURL); }
};

TEST_F(GatewayCallTest, countsOnlyTheFirstOutcome)
{
    gateway.setMethod("FlashGateway.slow", [](const auto&) { return Value(nullptr); });
    // The answer takes 100 ms and the call gives up after 50, so the time-out comes first. The 200
    // ms below leave time for the late answer, which must not add a second outcome.
    gateway.disturb = [](const service::HttpRequest&, service::HttpResponse& response) { response.delayMs = 100; };
    const auto action = make<ImpatientCall>();
    listen(*action);
    action->doAMF(url);
    letPass(200);
    EXPECT_EQ(outcomes, QStringList(AMFGetResultEvent::TIMEOUT));

    outcomes.clear();
    action->doAMF(url);
    // After a forced stop neither the answer nor the time-out is reported.
    action->forceStop();
    letPass(200);
    EXPECT_TRUE(outcomes.isEmpty());
}

TEST_F(GatewayCallTest, runsAgainFromInsideItsOwnResult)
{
    int calls = 0;
    gateway.setMethod("FlashGateway.serviceLogin", [&](const auto&) { return Value(++calls); });
    const auto action = make<AMFServiceLoginAction>();
    listen(*action);
    // The action owns this listener, so a shared pointer in it would keep the action alive for
    // good. listen was called earlier and has already written the outcome down: the size is 1
    // after the first success, which starts the second call, and 2 after the next, which ends the
    // chain.
    action->addEventListener(AMFGetResultEvent::SUCCESS, [&, weak = std::weak_ptr(action)] {
        if (outcomes.size() == 1)
            weak.lock()->doAMF(url);
    });
    action->doAMF(url);
    ASSERT_TRUE(waitFor([&] { return outcomes.size() == 2; }));
    EXPECT_EQ(data.toNumber(), 2);
}

}  // namespace
}  // namespace aulivo
