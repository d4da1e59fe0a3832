/*
 * Checks a login from the request through its three steps, the live AMF call, the token and the
 * contracts, to the logout, and how it outlives a restart. The tests bend single answers, let time
 * pass or make the disk fail, and then look at the end that login() returns and at the account's
 * data. A failed step must leave nobody logged in and the manager ready for the next try. The
 * later tests follow the checks of the stored token and what the requests and the log contain.
 */
#include "account/AccountTest.h"
#include "account/login/QidAuthUtil.h"
#include "app/SeminarNotificationNames.h"
#include "core/DebugTrace.h"
#include "core/DebugTraceEvent.h"
#include "core/NotificationCenter.h"
#include "support/FaultyDisk.h"
#include "support/PlayedTime.h"
#include "support/waitFor.h"

namespace aulivo::testing {
namespace {

using News = QidAuthManagerEvent;

std::shared_ptr<QidDefine> account()
{
    // Fetched anew on each call, since restart() clears the singletons and a kept pointer would
    // show the old state.
    return QidDefine::getInstance();
}

class LoginTest : public AccountTest {
protected:
    /// How often the service was asked whether a token exists.
    [[nodiscard]] auto checks() const
    {
        return std::ranges::count_if(server.requests(),
                                     [](const auto& request) { return request.path.endsWith(u"/exist/token"); });
    }
    /// The log's lines from now on.
    static void readLog(Heard& lines)
    {
        DebugTrace::setEnabled(true);
        lines.listenTo(*DebugTrace::getInstance(), {DebugTraceEvent::SEND_LOG},
                       [](const Event& event) { return event.value().toText(); });
    }
    static void comeToForeground()
    {
        NotificationCenter::getDefaultCenter()->postNotificationByNameObject(
            SeminarNotificationNames::nApplicationActivate, {});
    }
};

TEST_F(LoginTest, lastsUntilTheUserLogsOut)
{
    EXPECT_FALSE(QidAuthManager::getInstance()->isLogined());
    EXPECT_EQ(login(withThreeContracts()), "didLogin");
    EXPECT_EQ(account()->contracts().size(), 3U);
    account()->setSelectedContractId("c21");

    restart();
    EXPECT_TRUE(QidAuthManager::getInstance()->isLogined());
    EXPECT_EQ(account()->contracts().back().contractLabel, withThreeContracts().contracts.back().name);
    // The choice of c21, at index 1, is stored too; otherwise the first contract, c20, would be
    // selected.
    EXPECT_EQ(account()->selectedContractDataIndex(), 1);
    EXPECT_EQ(account()->liveAmfUrl(), gateway.address() + "/amf/live");

    Heard heard(*QidAuthManager::getInstance(), {News::DID_LOGOUT});
    QidAuthManager::getInstance()->requestLogout();
    EXPECT_EQ(heard, QStringList(News::DID_LOGOUT));
    restart();
    EXPECT_FALSE(QidAuthManager::getInstance()->isLogined());
    EXPECT_TRUE(account()->contracts().empty());
    EXPECT_TRUE(account()->qidApiPassword().isNull());
    // A logout takes away the contracts and the password but leaves the id and the address for
    // changing the password.
    EXPECT_EQ(account()->quazelId(), withThreeContracts().id);
    EXPECT_EQ(account()->qidPwChangeUrl(), gateway.address() + "/account/passwordReset");
}

TEST_F(LoginTest, leavesNothingToTheNextAccount)
{
    const auto loginAfterLogout = [](const service::Account& next) {
        QidAuthManager::getInstance()->requestLogout();
        EXPECT_EQ(login(next), "didLogin");
    };
    // The accounts go from three contracts to one to none, so that leftovers of a larger one would
    // show.
    loginAfterLogout(withThreeContracts());
    EXPECT_EQ(account()->selectedContractId(), "c20");
    loginAfterLogout(withOneContract());
    EXPECT_EQ(account()->contracts(), std::vector({QidAccountData{"c10", "Evening school"}}));
    EXPECT_EQ(account()->selectedContractId(), "c10");
    loginAfterLogout(withoutContract());
    EXPECT_TRUE(account()->contracts().empty());
    EXPECT_TRUE(account()->selectedContractId().isEmpty());
}

TEST_F(LoginTest, refusesWrongAndMissingWords)
{
    Heard begun(*QidAuthManager::getInstance(), {News::WILL_LOGIN});
    EXPECT_EQ(login(withoutContract().id, ""), "rejectAuth");
    EXPECT_EQ(login("", "tea"), "rejectAuth");
    EXPECT_EQ(login(" ", "tea"), "rejectAuth");
    // Checked before the wrong password is tried: missing words are refused before a login begins,
    // whereas a wrong one has to be put to the service.
    EXPECT_TRUE(begun.isEmpty());
    EXPECT_EQ(login(withoutContract().id, "coffee"), "rejectAuth");
    EXPECT_FALSE(QidAuthManager::getInstance()->isLogined());
}

/// As phones and mails add them to what they copy.
TEST_F(LoginTest, countsNoBlanksAroundTheId)
{
    EXPECT_EQ(login(withOneContract().id, withOneContract().password + ' '), "rejectAuth") << "they may belong to it";
    EXPECT_EQ(login(' ' + withOneContract().id + " \n", withOneContract().password), "didLogin");
    EXPECT_EQ(account()->quazelId(), withOneContract().id);
}

TEST_F(LoginTest, oneAtATime)
{
    Heard begun(*QidAuthManager::getInstance(), {News::WILL_LOGIN});
    QidAuthManager::getInstance()->requestLogin(withOneContract().id, withOneContract().password);
    // This second request is ignored while the first runs, and login() hears the end of the first,
    // as the id below shows.
    EXPECT_EQ(login(withoutContract()), "didLogin");
    EXPECT_EQ(begun.size(), 1);
    EXPECT_EQ(account()->quazelId(), withOneContract().id);
}

// One case: the ending of the spoilt path, the body sent instead and the text that login() must
// return.
struct Trouble {
    const char* path;
    const char* answer;  ///< in place of the service's; none: there is none
    const char* end;
};

class LoginTrouble : public LoginTest, public ::testing::WithParamInterface<Trouble> {};

TEST_P(LoginTrouble, endsTheLoginAndTheNextOneWorks)
{
    // Only the body is replaced, so the answer still arrives whole. The same manager must then
    // accept another login.
    disturb(GetParam().path, [](service::HttpResponse& response) { response.body = GetParam().answer; });
    EXPECT_EQ(login(withOneContract()), GetParam().end);
    EXPECT_FALSE(QidAuthManager::getInstance()->isLogined());
    disturb({}, {});
    EXPECT_EQ(login(withOneContract()), "didLogin");
}

// Nonsense in the XML answers gives a code ending in 1, but in the AMF answer E112, the same as a
// failed request. An empty entry for the token counts as a refusal, while one that says true
// without bringing a token is the error E221.
INSTANTIATE_TEST_SUITE_P(
    Nonsense, LoginTrouble,
    ::testing::Values(Trouble{"/amf/live", "nonsense", "failedLogin(E112)"},
                      Trouble{"/token", "nonsense", "failedLogin(E221)"}, Trouble{"/token", "<entry/>", "rejectAuth"},
                      Trouble{"/token", "<entry xmlns='http://www.w3.org/2005/Atom'><result>true</result></entry>",
                              "failedLogin(E221)"},
                      Trouble{"/contract", "<entry", "failedLogin(E231)"}));

TEST_F(LoginTest, endsWhenARequestFails)
{
    const std::pair<QString, QString> steps[] = {{"/amf/live", "E11"}, {"/token", "E22"}, {"/contract", "E23"}};
    const auto expectEnd = [](const QString& end) {
        EXPECT_EQ(login(withOneContract()), "failedLogin(" + end + ")");
        EXPECT_FALSE(QidAuthManager::getInstance()->isLogined());
    };
    for (const auto& [path, code] : steps) {
        disturb(path, [](auto& response) { response = service::HttpResponse::error(500); });
        expectEnd(code + '2');
        // An answer that breaks off ends like the error status above: "E22" becomes "E222" both
        // times.
        disturb(path, [](auto& response) { response.cutAfter = 5; });
        expectEnd(code + '2');
    }
    disturb({}, {});
    EXPECT_EQ(login(withOneContract()), "didLogin");
}

TEST_F(LoginTest, waitsNotForEver)
{
    const std::tuple<QString, int, QString> steps[] = {
        {"/amf/live", 20'000, "(E114)"}, {"/token", 30'000, "(E224)"}, {"/contract", 30'000, "(E234)"}};
    for (const auto& [path, limitMs, code] : steps) {
        // Each step gets a fresh manager, since the listener below refers to this round's message.
        // restart() doesn't set the gateway's address, so that is repeated.
        restart();
        AmfUtil::setLastInputAMFUrl(gateway.address());
        const auto manager = QidAuthManager::getInstance();
        QString message;
        manager->addEventListener(News::FAILED_LOGIN, [&](const News& event) { message = event.errorMessage(); });
        bool hasArrived = false;
        disturb(path, [&](auto& response) { hasArrived = response.never = true; });
        manager->requestLogin(withOneContract().id, withOneContract().password);
        ASSERT_TRUE(waitFor([&] { return hasArrived; })) << qPrintable(path);
        // For "/amf/live" this is 15 s, when the login must still run; 5 s more reach the limit of
        // 20 s and end it with E114.
        letPass(limitMs - 5000);
        EXPECT_TRUE(manager->runningAuthProcess());
        letPass(5000);
        EXPECT_TRUE(message.endsWith(code)) << qPrintable(message);
        EXPECT_FALSE(manager->runningAuthProcess() || manager->isLogined());
    }
}

TEST_F(LoginTest, getsByWithoutADisk)
{
    Heard lines;
    readLog(lines);
    // With a disk that refuses, the login lives in memory for this run and the refusal is logged.
    const FaultyDisk disk([] { return false; });
    EXPECT_EQ(login(withThreeContracts()), "didLogin");
    EXPECT_EQ(account()->contracts().size(), 3U);
    EXPECT_FALSE(lines.filter("The database refuses").isEmpty());
}

TEST_F(LoginTest, isOverOnAFullDisk)
{
    ASSERT_EQ(login(withThreeContracts()), "didLogin");
    const auto yes = [] { return true; };
    // Only the last of the four operations fails, and only after the login was stored. The restart
    // meets the same disk, so the logout has to hold there as well.
    const FaultyDisk full(yes, yes, yes, [] { return false; });
    QidAuthManager::getInstance()->requestLogout();
    restart();
    EXPECT_FALSE(QidAuthManager::getInstance()->isLogined());
    EXPECT_TRUE(account()->contracts().empty() && account()->qidApiPassword().isNull());
}

TEST_F(LoginTest, isNoneWithoutItsContractsAndGoesOnAtTheNextStart)
{
    bool hasArrived = false;
    // The token has arrived and is stored, but the contracts never come. That isn't a login yet;
    // the next start goes on from the token without asking for the password.
    disturb("/contract", [&](auto& response) { hasArrived = response.never = true; });
    QidAuthManager::getInstance()->requestLogin(withThreeContracts().id, withThreeContracts().password);
    ASSERT_TRUE(waitFor([&] { return hasArrived; }));
    EXPECT_FALSE(QidAuthManager::getInstance()->isLogined());
    end();

    disturb({}, {});
    const auto startAndExpectContracts = [] {
        start();
        EXPECT_FALSE(QidAuthManager::getInstance()->isLogined());
        EXPECT_TRUE(waitFor([] { return QidAuthManager::getInstance()->isLogined(); }));
        EXPECT_EQ(account()->contracts().size(), 3U);
        EXPECT_EQ(account()->selectedContractId(), "c20");
    };
    startAndExpectContracts();
    LocalDataManager::getInstance()->registQidContracts("[{\"contractId\": ");
    end();
    // Set up after end(), which clears the singletons, and before the start whose lines are
    // wanted. That start must notice the broken text and ask for the contracts again.
    Heard lines;
    readLog(lines);
    startAndExpectContracts();
    EXPECT_FALSE(lines.filter("the stored contracts can't be read").isEmpty());
}

TEST_F(LoginTest, isNoneWithAnEmptyToken)
{
    ASSERT_EQ(login(withOneContract()), "didLogin");
    LocalDataManager::getInstance()->registQidAuthToken("");
    restart();
    EXPECT_FALSE(QidAuthManager::getInstance()->isLogined());
}

// The token's upkeep

TEST_F(LoginTest, endsWhenTheServiceNoLongerKnowsIt)
{
    ASSERT_EQ(login(withOneContract()), "didLogin");
    Heard heard(*QidAuthManager::getInstance(), {News::DID_LOGOUT});
    comeToForeground();
    ASSERT_TRUE(waitFor([&] { return checks() == 1; }));
    // A check that fails says nothing about the token, so the login stays; the 100 ms below give a
    // wrong logout time to show. Only once the account is closed does a check end the login.
    disturb("/exist/token", [](auto& response) { response = service::HttpResponse::error(500); });
    comeToForeground();
    ASSERT_TRUE(waitFor([&] { return checks() == 2; }));
    letPass(100);
    EXPECT_TRUE(heard.isEmpty());

    disturb({}, {});
    script->play("the account of \"omar@example.com\" is closed");
    comeToForeground();
    EXPECT_TRUE(waitFor([&] { return !heard.isEmpty(); }));
    EXPECT_FALSE(QidAuthManager::getInstance()->isLogined());
}

TEST_F(LoginTest, asksForTheTokenEveryTwoHours)
{
    ASSERT_EQ(login(withOneContract()), "didLogin");
    EXPECT_EQ(checks(), 0);
    end();
    start();
    letPass(0);
    EXPECT_EQ(checks(), 1) << "at the start";
    letPass(QidAuthUtil::CHECK_TOKEN_DURATION_MSEC);
    EXPECT_EQ(checks(), 2);
    letPass(QidAuthUtil::CHECK_TOKEN_DURATION_MSEC / 2);
    EXPECT_EQ(checks(), 2);
    comeToForeground();
    letPass(0);
    EXPECT_EQ(checks(), 3);
    // The return to the foreground half a period after the second check started the count anew.
    // Had the old count gone on, 0.5 + 0.9 = 1.4 periods would have brought a fourth check.
    letPass(QidAuthUtil::CHECK_TOKEN_DURATION_MSEC * 0.9);
    EXPECT_EQ(checks(), 3) << "counted from the return to the foreground";
}

TEST_F(LoginTest, outlivesALateAnswerAboutTheOneBefore)
{
    ASSERT_EQ(login(withOneContract()), "didLogin");
    bool hasAsked = false;
    disturb("/exist/token", [&](auto& response) {
        hasAsked = true;
        response = service::HttpResponse::xml("<a xmlns='http://www.w3.org/2005/Atom'><result>false</result></a>");
        // The answer is about the account before. It arrives after 500 ms, within the 700 ms
        // waited below, when another account is logged in, and must not end that login.
        response.delayMs = 500;
    });
    comeToForeground();
    ASSERT_TRUE(waitFor([&] { return hasAsked; }));
    QidAuthManager::getInstance()->requestLogout();
    ASSERT_EQ(login(withoutContract()), "didLogin");
    letPass(700);
    EXPECT_TRUE(QidAuthManager::getInstance()->isLogined());
}

// What goes over the wire

TEST_F(LoginTest, provesItselfWithADigestOfTheMoment)
{
    // The header depends on the time, so the clock is fixed. Created drops the final 123 ms and
    // pads no number with zeros: the hour is "3" and not "03".
    PlayedTime::current()->setWallClock(1'365'131'229'123);
    account()->setQidInfo(Value::record({{"ondemandAmfUrl", "a"},
                                         {"qidApiUrl", "b/"},
                                         {"qidPwChangeUrl", "c"},
                                         {"portalApiUrl", "d"},
                                         {"qidConsumerKey", "client"},
                                         {"qidApiPassword", "secret"}}),
                          "e");
    const auto [name, value] = QidAuthUtil::getUrlRequestWsseHeader();
    EXPECT_EQ(name, "X-WSSE");
    EXPECT_EQ(value,
              "UsernameToken Username=\"client\", Created=\"2013-4-5T3:7:9Z\", Nonce=\"MTM2NTEzMTIyOTEyMw==\", "
              "PasswordDigest=\"ZmVhYTQzMzlkMmIzMmFlZDRjODRkMDE1MmUyODkzZWJhOTQ4OTM2Yw==\"");
}

TEST_F(LoginTest, keepsSecretsOutOfTheLog)
{
    Heard lines;
    readLog(lines);
    ASSERT_EQ(login(withOneContract()), "didLogin");
    const QString log = lines.join(u'\n');
    // Shows that the request was logged at all, with the header's name; otherwise the absence of
    // the secrets would prove nothing. An empty secret would fail below, as every text contains
    // it.
    EXPECT_TRUE(log.contains("\tPOST\t" + gateway.address() + "/account/service/1.1/rest/token\tX-WSSE"))
        << qPrintable(log);
    for (const QString& secret : {u"PasswordDigest"_s, account()->qidAuthToken(), account()->qidApiPassword()})
        EXPECT_FALSE(log.contains(secret)) << qPrintable(secret);
}

}  // namespace
}  // namespace aulivo::testing
