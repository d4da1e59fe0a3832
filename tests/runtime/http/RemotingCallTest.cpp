/*
 * Sends remoting calls to an HTTP server within the test and checks which single event each of
 * them ends in. Methods registered on the server answer by name, and its disturb hook swaps the
 * response for a broken one. The fixture turns events into text, type first and then the value as
 * JSON, so that one comparison covers kind, content and number of outcomes. The packet tests at
 * the end need no server and compare or parse bytes directly.
 */
#include "runtime/http/RemotingCall.h"

#include <gtest/gtest.h>

#include "runtime/encoding/Json.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/http/RemotingPacket.h"
#include "runtime/object/Error.h"
#include "service/http/HttpServer.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using service::HttpRequest;
using service::HttpResponse;
using testing::waitFor;

class RemotingCallTest : public ::testing::Test {
protected:
    RemotingCallTest()
    {
        // All four ways a call can end go to one recorder, so an unexpected kind of outcome shows
        // up in the text instead of being missed.
        outcomes.listenTo(
            *call, {RemotingCall::result, RemotingCall::fault, ErrorEvent::ioError, ErrorEvent::securityError},
            [](const Event& event) -> QString { return event.type() + u' ' + json::write(event.value()); });
    }

    QString outcome()
    {
        // Called right after send(), this also proves that send() itself dispatches nothing;
        // listeners may rely on hearing the outcome later.
        EXPECT_TRUE(outcomes.isEmpty()) << "an outcome within the call";
        EXPECT_TRUE(waitFor([this] { return !outcomes.isEmpty(); }));
        // Leaves room for a surplus second event, which would join the text behind a bar and fail
        // the comparison.
        testing::letPass(0);
        // Taking empties the recorder, without which the check at the top would fail for the next
        // call of the same test.
        return outcomes.take().join(u'|');
    }

    service::HttpServer server;
    std::shared_ptr<RemotingCall> call = make<RemotingCall>();
    testing::Heard outcomes;
};

TEST_F(RemotingCallTest, passesArgumentsAndResult)
{
    server.setMethod("FlashGateway.echo", [](const std::vector<Value>& arguments) { return Value::list(arguments); });
    server.setMethod("FlashGateway.nothing", [](const auto&) { return nullptr; });
    // The escaped ampersand has to arrive still escaped, or the query would fall apart into
    // session_key=a and a second key b.
    const QString url = server.url("/amf?session_key=a%26b");
    // The record names z before a, and the expected text keeps that order: fields are not sorted
    // on the way there or back.
    call->send(url, "FlashGateway.echo", {"", 1, true, nullptr, Value::record({{"z", "ü"}, {"a", Value::list()}})});
    EXPECT_EQ(outcome(), uR"(result ["",1,true,null,{"z":"ü","a":[]}])"_s);
    EXPECT_EQ(server.requests().back().query.toString(QUrl::FullyEncoded), u"session_key=a%26b"_s);
    call->send(url, "FlashGateway.nothing", {});
    EXPECT_EQ(outcome(), u"result null"_s);
}

TEST_F(RemotingCallTest, tellsAFaultFromAFailure)
{
    server.setMethod("refuse",
                     [](const auto&) -> Value { throw service::Refusal{Value::record({{"faultCode", "E1"}})}; });
    call->send(server.url("/"), "refuse", {});
    EXPECT_EQ(outcome(), uR"(fault {"faultCode":"E1"})"_s);

    // A well-formed packet, but its message is addressed to /2/onResult. The call has to take it
    // as a failure and not as its own result.
    const RemotingPacket otherAnswer{{{"/2/onResult", "null", 1}}};
    const HttpResponse failures[] = {HttpResponse::error(500),
                                     HttpResponse::text("<html>"),
                                     HttpResponse::text(""),
                                     {.body = otherAnswer.toBytes()}};
    for (const HttpResponse& failure : failures) {
        // Set anew in each round, and it overrides what the method would have answered, so the
        // fault from above cannot come through.
        server.disturb = [&](const HttpRequest&, HttpResponse& response) { response = failure; };
        call->send(server.url("/"), "refuse", {});
        EXPECT_TRUE(outcome().startsWith(ErrorEvent::ioError));
    }
}

TEST_F(RemotingCallTest, findsWhatAFaultHasToSay)
{
    // The detailed text wins over the code, under either pair of field names. An empty detail
    // counts as none, so the code E1 stands in, and a null value gives an empty text.
    EXPECT_EQ(RemotingCall::reasonOf(Value::record({{"code", "E1"}, {"details", "closed"}})), u"closed"_s);
    EXPECT_EQ(RemotingCall::reasonOf(Value::record({{"faultCode", "E1"}, {"faultDetail", ""}})), u"E1"_s);
    EXPECT_EQ(RemotingCall::reasonOf(nullptr), u""_s);
}

TEST_F(RemotingCallTest, reportsOnlyTheLastOfTwoCallsYetSendsBoth)
{
    server.setMethod("first", [](const auto&) { return 1; });
    server.setMethod("second", [](const auto&) { return 2; });
    call->send(server.url("/"), "first", {});
    call->send(server.url("/"), "second", {});
    // An outcome of the first call would stand in the same text, as in "result 1|result 2".
    EXPECT_EQ(outcome(), u"result 2"_s);
    call->send(server.url("/"), "first", {});
    call->close();
    // The second entry for "first" is the closed call, and the other one is the call replaced at
    // the start: neither closing nor replacing keeps a request from being sent.
    EXPECT_TRUE(waitFor([&] { return server.calls("first").size() == 2; }));
    testing::letPass(0);
    EXPECT_TRUE(outcomes.isEmpty());
}

TEST(RemotingPacket, isThePublishedForm)
{
    const RemotingPacket packet{{{"a.b", "/1", Value::list({"x"})}}};
    // fromHex() skips the blanks, which merely group the digits. Comparing hex on both sides keeps
    // a mismatch readable.
    const QByteArray bytes = QByteArray::fromHex("0000 0000 0001 0003612e62 00022f31 00000009 0a00000001 02000178");
    EXPECT_EQ(packet.toBytes().toHex(), bytes.toHex());
}

TEST(RemotingPacket, readsWhatGatewaysSend)
{
    // Two headers, lengths left out or wrong, and a second message behind a value of unknown length.
    const QByteArray bytes = QByteArray::fromHex(
        "0000 0002 000168 00 ffffffff 0101 000168 01 00000000 05"
        "0002 000161 00046e756c6c ffffffff 02000178 000162 00046e756c6c 00000001 0100");
    const auto messages = RemotingPacket::fromBytes(bytes).messages;
    ASSERT_EQ(messages.size(), 2);
    EXPECT_EQ(messages[0].content, "x");
    EXPECT_EQ(messages[1].target, u"b"_s);
    EXPECT_EQ(messages[1].content, false);
    // Cuts the packet at each possible place, from nothing at all to one byte short. A reader that
    // ran past the end or returned half a packet would fail here, and the length in the message
    // tells where.
    for (int length = 0; length < bytes.size(); ++length)
        EXPECT_THROW((void)RemotingPacket::fromBytes(bytes.left(length)), Error) << length;
}

}  // namespace
}  // namespace aulivo
