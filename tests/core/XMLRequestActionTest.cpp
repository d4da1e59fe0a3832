/*
 * Sends XML requests to a local HTTP server and checks that each outcome arrives as one finish
 * event with a document or a reason. The server's answers are set first, then the fixture runs one
 * action per path and waits for its event.
 */
#include "core/gateway/XMLRequestAction.h"

#include <gtest/gtest.h>

#include "core/gateway/XMLRequestActionEvent.h"
#include "core/gateway/XMLRequestReasonType.h"
#include "service/http/HttpServer.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

class XMLRequestActionTest : public ::testing::Test {
protected:
    /// The one event that a request ends in.
    std::shared_ptr<XMLRequestActionEvent> outcomeOf(const QString& path, int timeoutMs = -1)
    {
        // The listener writes to this local variable, so the wait has to end before the method
        // returns.
        std::shared_ptr<XMLRequestActionEvent> outcome;
        const auto action = make<XMLRequestAction>(timeoutMs);
        action->addEventListener(XMLRequestActionEvent::REQUEST_FINISH,
                                 [&](XMLRequestActionEvent& event) { outcome = share(&event); });
        action->run({.url = server.url(path), .headers = {{"X-WSSE", "token"}}, .variables = {{"a", "1 2"}}});
        EXPECT_TRUE(testing::waitFor([&] { return outcome != nullptr; }));
        return outcome;
    }

    service::HttpServer server;
};

TEST_F(XMLRequestActionTest, endsWithADocumentOrAReason)
{
    service::HttpResponse slow = service::HttpResponse::xml("<a/>");
    // This answer doesn't come, so only the action's own limit of 50 ms can end the request.
    slow.never = true;
    server.set("/good", service::HttpResponse::xml("<feed xmlns='urn:x'><result> true </result></feed>"));
    server.set("/bad", service::HttpResponse::text("<feed>"));
    server.set("/slow", slow);

    const auto good = outcomeOf("/good");
    EXPECT_EQ(good->reason(), XMLRequestReasonType::SUCCESS);
    // The element is found by its namespace, and the blanks around " true " are gone from its
    // text.
    EXPECT_EQ(good->xml().child("urn:x", "result").text(), u"true"_s);
    // Sent as X-WSSE and looked up in small letters.
    EXPECT_EQ(server.requests().at(0).headers["x-wsse"], "token");
    EXPECT_EQ(server.requests().at(0).query.queryItemValue("a", QUrl::FullyDecoded), u"1 2"_s);

    EXPECT_EQ(outcomeOf("/bad")->reason(), XMLRequestReasonType::XML_ERROR);
    // Nothing was set for this path, so the reason is the failed transfer and not unreadable XML.
    EXPECT_EQ(outcomeOf("/missing")->reason(), XMLRequestReasonType::IO_ERROR);
    EXPECT_EQ(outcomeOf("/slow", 50)->reason(), XMLRequestReasonType::TIMEOUT_ERROR);
}

}  // namespace
}  // namespace aulivo
