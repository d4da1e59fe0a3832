/*
 * Checks which protocols and ports are tried for a server, and which of them wins. The parser
 * tests compare lists of candidates as text. The race tests run the action against a server whose
 * links stay silent until a test lets one speak, so the test decides how long each attempt takes.
 * Attempts begin 2 s apart, and the shortest time to connect wins, not the earliest answer.
 */
#include "net/ProtocolCheckAction.h"

#include <gtest/gtest.h>

#include "SeminarNetwork.h"
#include "net/ProtocolListParser.h"
#include "runtime/platform/Device.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

// Gives for example "rtmp 1935, rtmpt 80", in the order of the candidates.
QString describe(const std::vector<ProtocolData>& candidates)
{
    QStringList texts;
    for (const ProtocolData& candidate : candidates)
        texts.append(candidate.protocol + u' ' + candidate.port);
    return texts.join(u", "_s);
}

// Turns "rtmp 8080" into a record with the protocol as text and the port as a number.
Value serverList(const QStringList& entries)
{
    Value list = Value::list();
    for (const QString& entry : entries)
        list.append(Value::record({{"protocol", entry.section(u' ', 0, 0)}, {"port", entry.section(u' ', 1).toInt()}}));
    return list;
}

TEST(ProtocolListParserTest, choosesFromWhatTheServerOffers)
{
    using namespace ProtocolListParser;
    const QString all = "rtmp 1935, rtmp 80, rtmp 8080, rtmpt 80, rtmpt 8080, rtmps 443";
    const QString few = "rtmp 1935, rtmp 80, rtmpt 80";
    EXPECT_EQ(describe(getProtocolTypeList()), all);
    // An empty list counts as no offer. The last argument, when false, takes rtmpe and rtmps away.
    EXPECT_EQ(describe(getProtocolTypeList(serverList({}), true)), few + u", rtmpe 443"_s);
    EXPECT_EQ(describe(getProtocolTypeList({}, true, false)), few);

    const Value offered = serverList({"rtmps 443", "rtmp 8080", "rtmp 1935"});
    // The server's order is kept. With the second argument rtmp 8080 is dropped, and if nothing is
    // left of the offer, the default list takes its place.
    EXPECT_EQ(describe(getProtocolTypeList(offered)), u"rtmps 443, rtmp 8080, rtmp 1935"_s);
    EXPECT_EQ(describe(getProtocolTypeList(offered, true)), u"rtmps 443, rtmp 1935"_s);
    EXPECT_EQ(describe(getProtocolTypeList(offered, true, false)), u"rtmp 1935"_s);
    EXPECT_EQ(describe(getProtocolTypeList(serverList({"rtmp 8080"}), true, false)), few);
    EXPECT_EQ(getOvpProtocolTypeList(offered).size(), 2);
}

class ProtocolCheckActionTest : public ::testing::Test {
protected:
    /// Begins a race whose servers stay silent until `answer`.
    void race(std::vector<ProtocolData> candidates, QStringList applications = ProtocolCheckAction::DEFAULT_APP_NAMES)
    {
        // Has to be in place before the action runs. The links are kept in the order in which they
        // were accepted, so the index is the number of the attempt.
        network.server.onAccept = [this](service::Link& link) {
            link.fallSilent();
            links.push_back(share(&link));
        };
        action = make<ProtocolCheckAction>(u"center.test"_s, u"s1"_s, std::move(candidates), applications);
        outcomes.listenTo<ProtocolCheckActionEvent>(
            *action, {ProtocolCheckActionEvent::PROTOCOL_FIX, ProtocolCheckActionEvent::PROTOCOL_ERROR},
            [](const ProtocolCheckActionEvent& event) {
                // A success reads "protocolFix rtmp 1935 300". A failure has neither protocol nor
                // port, which leaves three spaces before the -1.
                return u"%1 %2 %3 %4"_s.arg(event.type(), event.protocol(), event.port()).arg(event.connectTime());
            });
        action->run();
    }

    void answer(std::size_t attempt)
    {
        ASSERT_GT(links.size(), attempt);
        links[attempt]->speakAgain();
        // Lets what was held back arrive without moving the time on.
        letPass(0);
    }

    testing::SeminarNetwork network;
    service::RtmpApplication& checks = network.server.application("p_Check");
    std::vector<std::shared_ptr<service::Link>> links;
    std::shared_ptr<ProtocolCheckAction> action;
    testing::Heard outcomes;
};

TEST_F(ProtocolCheckActionTest, stopsAtTheFirstSuccess)
{
    // Without candidates the default list is tried, beginning with rtmp 1935. It answers after 300
    // ms, before the second attempt is due, so no other is ever made.
    race({});
    letPass(300);
    answer(0);
    EXPECT_EQ(outcomes, QStringList("protocolFix rtmp 1935 300"));
    letPass(60'000);
    EXPECT_EQ(network.hosts.asked, QStringList("center.test:1935"));
    const auto& probe = *checks.clients().at(0);
    EXPECT_EQ(probe.path(), u"p_Check/s1"_s);
    ASSERT_EQ(probe.connectArguments().size(), 1);
    EXPECT_EQ(probe.connectArguments()[0], Value(500));

    EXPECT_TRUE(probe.isConnected()) << "it is up to the server to close it";
    // The connection outlives the action. It is still open 199 s after the success and closed 2 s
    // later.
    action.reset();
    letPass(139'000);
    EXPECT_TRUE(probe.isConnected());
    letPass(2'000);
    EXPECT_FALSE(probe.isConnected());
}

TEST_F(ProtocolCheckActionTest, takesTheFastestOfThoseThatHaveBegun)
{
    for (const bool isSecondFaster : {true, false}) {
        links.clear();
        outcomes.clear();
        race({});
        // The second attempt begins here. The first answers at 2.5 s and so took 2500 ms, which
        // the second can beat until 4.5 s. At 4.4 s it has taken 2400 ms and wins; 100 ms later
        // the first has won.
        letPass(2'000);
        letPass(500);
        answer(0);
        letPass(1'900);
        EXPECT_TRUE(outcomes.isEmpty()) << "the second may still be faster";
        if (isSecondFaster)
            answer(1);
        else
            letPass(100);
        EXPECT_EQ(outcomes, QStringList(isSecondFaster ? "protocolFix rtmp 80 2400" : "protocolFix rtmp 1935 2500"));
    }
}

TEST_F(ProtocolCheckActionTest, awaitsNobodyWhoCannotWinAnyMore)
{
    // The third begins at 4 s and answers after 100 ms. The other two have been waiting for 4100
    // and 2100 ms by then, so the outcome is known at once.
    race({});
    letPass(2'000);
    letPass(2'000);
    letPass(100);
    answer(2);
    letPass(1);
    EXPECT_EQ(outcomes, QStringList("protocolFix rtmp 8080 100"));
    letPass(60'000);
    EXPECT_EQ(outcomes.size(), 1);
    EXPECT_EQ(network.hosts.asked.size(), 3);
}

TEST_F(ProtocolCheckActionTest, failsWhenNobodyAnswers)
{
    network.hosts.unreachable = {":80"};
    // One candidate can't be reached, one has a port that isn't a number, and the others stay
    // silent. The last begins at 6 s and has 10 s, so the failure comes at 16 s and not before.
    race({{"rtmp", "80"}, {"rtmpe", "443"}, {"rtmp", "no port"}, {"rtmp", "1935"}});
    letPass(3 * 2'000);  // the next begins
    letPass(9'900);
    EXPECT_TRUE(outcomes.isEmpty());
    letPass(100);
    EXPECT_EQ(outcomes, QStringList("protocolError   -1"));

    outcomes.clear();
    // Even with nothing to try, the failure is told only after run() has returned.
    race({}, {});
    EXPECT_TRUE(outcomes.isEmpty());
    letPass(1);
    EXPECT_EQ(outcomes, QStringList("protocolError   -1")) << "nothing to try";
}

}  // namespace
}  // namespace aulivo
