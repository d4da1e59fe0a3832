/*
 * Checks how log lines reach the center server. Submitted lines wait in a queue until a pass, due
 * after five seconds, hands them over in one call. The fixture logs in through LoggedSession, lets
 * time pass with letPass and then reads the calls that LoggedServers recorded. Relay logs and a
 * refresh that did not work skip the queue, so their test reads the last call without waiting.
 */
#include "clientAnalyzer/logs/ClientEventLogger.h"

#include <gtest/gtest.h>

#include <QDateTime>

#include "LoggedSession.h"
#include "clientAnalyzer/ClientAnalyzerManager.h"
#include "clientAnalyzer/logs/ErrorCollectedData.h"
#include "core/TimeAdjuster.h"
#include "data/ConnectLiveErrorEvent.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

class ClientEventLoggerTest : public ::testing::Test {
protected:
    void SetUp() override { session.login(); }

    /// The messages of the next pass, which must be one call.
    QStringList sentLines()
    {
        // Earlier calls are dropped first, so the result covers the coming five seconds alone. An
        // empty list means either no call or more than one.
        seminar->calls.clear();
        letPass(5000);
        QStringList messages;
        if (seminar->calls.size() == 1) {
            for (const Value& line : seminar->calls.front().second[2].items())
                messages.append(line["message"].toText());
        }
        return messages;
    }

    testing::LoggedSession session;
    std::shared_ptr<testing::LoggedServers> seminar = session.servers;
};

TEST_F(ClientEventLoggerTest, sendsWhatWasSubmittedWithTheNextPass)
{
    TimeAdjuster::setStandardTime(Date{static_cast<double>(QDateTime({2026, 7, 3}, {9, 5, 2}).toMSecsSinceEpoch())});
    // The second argument is written behind the text: 670 gives "670" and the list gives "(a,2)",
    // while the 0 two lines down adds nothing.
    ClientEventLogger::submit("CODE\t", 670);
    ClientEventLogger::submit("CODE\ttext ", Value::list({"a", 2}));
    ClientEventLogger::submit("CODE\t", 0);
    // The pass is due at exactly 5000 ms, so 4999 must bring no call and one more millisecond
    // must.
    letPass(4999);
    EXPECT_TRUE(seminar->calls.empty());
    letPass(1);

    ASSERT_EQ(seminar->calls.size(), 1);
    const auto& [method, arguments] = seminar->calls.front();
    EXPECT_EQ(method, u"submitErrorLog"_s);
    EXPECT_EQ(arguments[0], Value("Ann"));
    EXPECT_EQ(arguments[1], Value("user-1"));
    EXPECT_EQ(arguments[2][0]["time"], Value("2026/07/03\t09:05:02"));
    EXPECT_EQ(arguments[2][0]["message"], Value("CODE\t670"));
    EXPECT_EQ(arguments[2][1]["message"], Value("CODE\ttext (a,2)"));
    EXPECT_EQ(arguments[2][2]["message"], Value("CODE\t"));
    EXPECT_EQ(arguments[3], Value(false));
    EXPECT_TRUE(sentLines().isEmpty()) << "sent twice";

    // Operations go to a method of their own, with three arguments, as the flag that ends an error
    // log is missing.
    ClientEventLogger::submitOperation("REFRESH");
    EXPECT_EQ(sentLines(), QStringList{"REFRESH\t"});
    EXPECT_EQ(seminar->calls.front().first, u"submitOperationLog"_s);
    EXPECT_EQ(seminar->calls.front().second.size(), 3);
}

TEST_F(ClientEventLoggerTest, losesWhatCannotBeSent)
{
    seminar->isConnected = false;
    ClientEventLogger::submit("down");
    ClientEventLogger::noticeStreamingTrouble("stream", ClientEventLogger::STREAMING_DELAY);
    letPass(5000);
    seminar->isConnected = true;
    EXPECT_TRUE(sentLines().isEmpty());

    // A submitted line waits as ErrorCollectedData, so deleting that type before the pass removes
    // it although the connection is up.
    ClientEventLogger::submit("dropped by the leave");
    ClientAnalyzerManager::deleteData(typeid(ErrorCollectedData));
    EXPECT_TRUE(sentLines().isEmpty());
}

TEST_F(ClientEventLoggerTest, sendsTenLinesAPassUnlessMoreMustBeSent)
{
    // Character i of the pattern decides about line i; an exclamation mark means that it must be
    // sent.
    const auto submit = [](const QString& mustSend) {
        for (int i = 0; i < 12; ++i)
            ClientEventLogger::submit(QString::number(i), {}, mustSend[i] == u'!');
    };
    submit("............");
    EXPECT_EQ(sentLines().join(u' '), u"0 1 2 3 4 5 6 7 8 9"_s);
    // Three marked lines leave seven of the ten places, which go to 1 to 7, so 8 and 9 are lost.
    // The 10 and 11 left over from the first round do not turn up before the 0 either: what a pass
    // leaves out is not kept for the next.
    submit("!.........!!");
    EXPECT_EQ(sentLines().join(u' '), u"0 1 2 3 4 5 6 7 10 11"_s);
    submit("!!!!!!!!!!!!");
    EXPECT_EQ(sentLines().size(), 12);
}

TEST_F(ClientEventLoggerTest, tellsWhichRelayBringsTheStreams)
{
    // The identified ip wins over the host in the uri, which is used when the ip is empty.
    // Protocol and port come from the uri, and a part that it lacks stays empty between its
    // commas.
    const struct {
        const char* ip;
        const char* uri;
        const char* sent;
    } cases[] = {
        {"10.0.0.1", "rtmps://relay.example:443/app/7", "Ann,user-1,1,10.0.0.1,rtmps,443"},
        {"", "rtmp://relay.example:1935/app/7", "Ann,user-1,1,relay.example,rtmp,1935"},
        {"", "rtmp://relay.example/app", "Ann,user-1,1,relay.example,rtmp,"},
        {"", "", "Ann,user-1,1,,,"},
    };
    for (const auto& [ip, uri, sent] : cases) {
        seminar->relayIp = ip;
        seminar->uri = uri;
        ClientEventLogger::sendRelayServerLog(1);
        EXPECT_EQ(seminar->calls.back().second.toText(), QString(sent));
    }
    ClientEventLogger::noticeStreamingTrouble("pid", ClientEventLogger::DONOT_WORK_REFRESH);
    EXPECT_EQ(seminar->calls.back().second.toText(), u"Ann,user-1,3,pid,"_s);
}

TEST_F(ClientEventLoggerTest, describesTroubleWithConnections)
{
    const auto describe = [](const std::shared_ptr<Event>& event) {
        return ClientEventLogger::getEventDescription(*event);
    };
    EXPECT_EQ(describe(make<ConnectLiveErrorEvent>("any", 19)),
              u"NetConnection.Connect.Rejected : This seminar is full."_s);
    EXPECT_EQ(describe(make<ConnectLiveErrorEvent>("any", 96)), QString());

    QStringList described;
    for (const QString& type : {ConnectionManagerEvent::PING_OUT, ConnectionManagerEvent::CLOSE}) {
        // The relay dispatches the event itself so that the event has a source, for which
        // LoggedServers gives connection id 4. A ping out then names the relay, a close gives an
        // empty text.
        seminar->relay->addEventListener(
            type, [&](const Event& event) { described.append(ClientEventLogger::getEventDescription(event)); });
        seminar->relay->dispatchEvent(make<ConnectionManagerEvent>(type));
    }
    EXPECT_EQ(described, (QStringList{" : Relay", ""}));
}

// Leaves out the login, so this fixture sets no settings, servers or user before the test begins.
class ClientEventLoggerBeforeLoginTest : public ClientEventLoggerTest {
    void SetUp() override {}
};

TEST_F(ClientEventLoggerBeforeLoginTest, doesWithoutSettings)
{
    ClientEventLogger::submit("early");
    ClientEventLogger::sendRelayServerLog(1);
    // This pass comes before the login and uses up the early line, so nothing is left to send
    // afterwards.
    letPass(5000);
    session.login();
    EXPECT_TRUE(sentLines().isEmpty());
}

}  // namespace
}  // namespace aulivo
